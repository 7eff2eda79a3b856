#include "game/rules/SponsoredMissions.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::SponsoredMissions {

namespace {

TimeSpan Left(const MissionSponsoredData& mission) {
    return mission.Started + TimeSpan::FromSeconds(mission.duration) - GameDateTime::UtcNow();
}

// Another one than the last; the same again when there is no other.
void Replace(ProfileData& profile, const std::string& kind, const Ptr<MissionSponsoredData>& old) {
    List<Ptr<MissionSponsoredConfig>> all, others;
    for (auto& config : GlobalData::Configurations->MissionsSponsored) {
        if (config->raceType != kind) continue;
        all.push_back(config);
        if (!old || config->id != old->id) others.push_back(config);
    }
    if (old) std::erase(profile.MissionsSponsored, old);
    if (others.empty()) others = all;
    if (others.empty()) return;

    auto config = others[Random::Range(0, others.Count())];
    auto mission = New<MissionSponsoredData>();
    mission->id = config->id;
    mission->raceType = kind;
    mission->action = config->action;
    mission->option = Random::Range(0, config->duration.Count());
    mission->maxProgress = static_cast<float>(config->counterMax[mission->option]);
    mission->duration = config->duration[mission->option];
    mission->Started = GameDateTime::UtcNow();
    profile.MissionsSponsored.push_back(mission);
    SaveGame();
}

}  // namespace

void Refresh(ProfileData& profile) {
    for (const RaceKind& kind : RaceKinds::All()) {
        if (!*kind.mission) continue;
        auto mission = First(profile.MissionsSponsored, [&](auto& entry) { return entry.raceType == kind.mission; });
        if (!mission || (Left(*mission) < TimeSpan() && !IsDone(*mission))) Replace(profile, kind.mission, mission);
    }
}

Ptr<MissionSponsoredConfig> ConfigOf(const MissionSponsoredData& mission) {
    return First(GlobalData::Configurations->MissionsSponsored, [&](auto& config) { return config.id == mission.id; });
}

ResourceItem PrizeOf(const MissionSponsoredData& mission) {
    List<std::string> parts = Split(ConfigOf(mission)->prize[mission.option], ':');
    return {parts[0], ParseInt(parts[1])};
}

bool IsDone(const MissionSponsoredData& mission) { return mission.progress >= mission.maxProgress; }
TimeSpan TimeLeft(const MissionSponsoredData& mission) { return std::max(Left(mission), TimeSpan()); }

void Claim(UserData& user, MissionSponsoredData& mission) {
    if (!IsDone(mission)) return;
    UserProfileExtensions::AddResource(user, PrizeOf(mission));
    // Over and not done: the next refresh brings another one.
    mission.progress = 0;
    mission.duration = 0;
    SaveGame();
    EventManager::DispatchEvent(EventTypeConstants::RACE_SPONSORED_MISSIONS_UPDATE);
}

}  // namespace Game::SponsoredMissions
