#include <algorithm>
#include <cmath>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/TelemetryResourceEvent.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/ProfileDialogs.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/UserProfileExtensions.h"

// Quests, achievements, levels, promo codes and sponsored missions.
namespace Game::UserProfileExtensions {

void UpdateQuestDeltaProgress(ProfileData& profile, const std::string& action, const List<std::string>& subject,
                              float delta) {
    std::string joined;
    for (const std::string& part : subject) joined += (joined.empty() ? "" : ":") + part;
    bool changed = false;
    for (const auto& quest : profile.CrateQuest.Quests) {
        auto config = ConfigurationsExtensions::GetQuest(quest->Id);
        if (!config || config->action != action || config->subject != joined) continue;
        quest->Progress += delta;
        changed = true;
    }
    if (!changed) return;
    EventManager::DispatchEvent(EventTypeConstants::QUESTS_UPDATED);
    SaveGame();
}

// The player's record; made when it is missing, none for an achievement that the game doesn't have.
static Ptr<AchievementItem> FindAchievement(ProfileData& profile, const std::string& id) {
    Ptr<AchievementItem> item = First(profile.Achievements, [&](auto& entry) { return entry.Id == id; });
    if (item || !First(GlobalData::Configurations->Achievements, [&](auto& entry) { return entry.id == id; }))
        return item;
    profile.Achievements.push_back(New<AchievementItem>());
    profile.Achievements.back()->Id = id;
    return profile.Achievements.back();
}

static void SetProgress(AchievementItem& item, float progress) {
    item.Progress = progress;
    EventManager::DispatchEvent(EventTypeConstants::ACHIEVEMENT_UPDATED);
    SaveGame();
}

void UpdateAchievementsDeltaProgress(ProfileData& profile, const std::string& id, float deltaProgress) {
    if (!(deltaProgress > 0)) return;
    if (Ptr<AchievementItem> item = FindAchievement(profile, id)) SetProgress(*item, item->Progress + deltaProgress);
}

void UpdateAchievementsFinalProgress(ProfileData& profile, const std::string& id, float progress) {
    Ptr<AchievementItem> item = FindAchievement(profile, id);
    if (item && item->Progress != progress) SetProgress(*item, progress);
}

void TellGoldReceived(const List<ResourceItem>& prizes, const char* origin) {
    for (const ResourceItem& prize : prizes)
        if (prize.Id == ResourceIdConstants::GOLD)
            EventManager::DispatchEvent(
                TelemetryResourceEvent({prize.Id, prize.Amount, origin, GameDateTime::UtcNow()}));
}

List<ResourceItem> GetPrizesOnNewLevel(int newUserLevel, int oldUserLevel, bool addResToPlayer) {
    List<ResourceItem> prizes;
    for (int position = newUserLevel - 1; position >= oldUserLevel; --position)
        for (const std::string& reward : GlobalData::Configurations->Levels[position]->reward)
            prizes.push_back(ConfigurationsUtils::ParseResource(reward));
    if (addResToPlayer) {
        TellGoldReceived(prizes, "levelup");
        AddResources(User(), prizes);
        SaveGame();
    }
    return prizes;
}

static int NumberOf(const std::string& code) {
    try {
        return ParseInt(Trim(code));  // pasted with a blank
    } catch (const FormatError&) {
        return 0;
    }
}

bool CheckCode(UserData& user, const std::string& code) {
    ProfileData& profile = *user.UserProfileData;
    auto refuse = [](const char* why) { return Log::Warning(why), false; };
    Log::Info("Code: " + code);
    int number = NumberOf(code);
    auto config = First(GlobalData::Configurations->Codes, [&](auto& entry) { return entry.code == number; });
    if (!config) return refuse("Code not found!");
    if (std::ranges::count(profile.Codes, config->id)) return refuse("Code already used!");
    if (GameDateTime::UtcNow() > ParseCodeDate(config->expireDate)) return refuse("Code activation date expired!");

    List<ResourceItem> prizes = ConfigurationsUtils::ParseResources(config->prize);
    AddResources(user, prizes);
    profile.Codes.push_back(config->id);
    SaveGame();
    if (Dialogs.ShowRewards) Dialogs.ShowRewards(prizes, "");
    Log::Warning("The code is applied!");
    return true;
}

DateTime ParseCodeDate(const std::string& date) {
    if (date.empty()) return DateTime(9999, 12, 31, 23, 59, 59);
    List<std::string> parts = Split(date, '-');
    if (parts.size() != 3) throw FormatError("\"" + date + "\" is no date");
    return DateTime(ParseInt(parts[2]), ParseInt(parts[1]), ParseInt(parts[0]));
}

const char* GetMissionType(RaceOrigin origin) { return RaceKinds::Of(origin).mission; }

Ptr<MissionSponsoredData> GetMissionSponsoredData(const ProfileData& profile, RaceOrigin origin) {
    return First(profile.MissionsSponsored, [&](auto& mission) { return mission.raceType == GetMissionType(origin); });
}

void UpdateMissionSponsoredDeltaProgress(const ProfileData& profile, RaceOrigin origin, bool raceResult,
                                         const std::string& action, float delta) {
    using namespace MissionSponsoredAction;
    Ptr<MissionSponsoredData> mission = GetMissionSponsoredData(profile, origin);
    if (!mission || mission->action != action) return;
    if (action == FINISH || action == DRIFT || action == NITRO)
        mission->progress += delta;
    else if (action == NO_COLLISION)
        mission->progress += std::trunc(delta) == 0;
    else if (action == WIN)
        mission->progress += raceResult;
    else if (action == WIN_IN_A_ROW && raceResult)
        ++mission->progress;
    else if (action == WIN_IN_A_ROW && mission->progress < mission->maxProgress)
        mission->progress = 0;  // once it is done, its prize is sure
    SaveGame();
}

}  // namespace Game::UserProfileExtensions
