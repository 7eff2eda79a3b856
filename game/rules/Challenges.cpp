#include "game/rules/Challenges.h"

#include <algorithm>

#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/DayRotation.h"
#include "game/rules/Goods.h"
#include "game/rules/ProgressionRules.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::Challenges {

namespace {

void UpdateChallengesData() {
    if (Profile().LastChallengeUpdate < GameDateTime::GetLastDayResetTime()) Profile().ChallengesComplete.clear();
    Profile().LastChallengeUpdate = GameDateTime::UtcNow();
    SaveGame();
}

}  // namespace

Terms GetTerms(const ChallengeConfig& challenge) {
    List<std::string> words = Split(challenge.challengeType, ':');
    RaceOrigin origin = words[0] == "donuts"      ? RaceOrigin::Donuts
                        : words[0] == "eight"     ? RaceOrigin::Eight
                        : words[0] == "startstop" ? RaceOrigin::BrakeRaces
                                                  : RaceOrigin::Random;
    return {origin, words.Count() > 1 ? ParseFloatOr(words[1], 0) : 0};
}

List<Ptr<ChallengeConfig>> GetToday() {
    UpdateChallengesData();
    return DayRotation::GetChallengesAtDeltaDay(GlobalData::Configurations->Challenge, 0);
}

bool IsUnlocked(const ChallengeConfig& challenge) {
    return ConfigurationsExtensions::GetLevelCurrent(User())->index >= DayRotation::GetChallengeUnlockLevel(challenge);
}
bool IsComplete(const ChallengeConfig& challenge) {
    return Extensions::Contains(Profile().ChallengesComplete, challenge.id);
}

int CountWaiting() {
    auto isWaiting = [](auto& challenge) { return IsUnlocked(*challenge) && !IsComplete(*challenge); };
    return static_cast<int>(std::ranges::count_if(GetToday(), isWaiting)) + (CanClaimCrate() ? 1 : 0);
}

// ------------------------------------------------------------------------------------------------------------- prizes

Prizes Win(int id) {
    Prizes won;
    auto challenge = First(GlobalData::Configurations->Challenge, [&](auto& entry) { return entry.id == id; });
    if (!challenge || IsComplete(*challenge)) return won;
    Profile().ChallengesComplete.push_back(id);
    ++Profile().ChallengesProgress;
    for (const ResourceItem& prize : ProgressionRules::GetPrizes(*challenge)) {
        auto crate = ConfigurationsExtensions::GetCrate(prize.Id);
        if (crate) {
            won.crates.push_back({crate, CratesUtils::Open(*crate)});
            continue;
        }
        UserProfileExtensions::AddResource(User(), prize);
        won.others.push_back(prize);
    }
    SaveGame();
    return won;
}

int GetWinsNeeded() {
    constexpr int Usual = 10;
    std::string text = ConfigurationsExtensions::GetConstantConfiguration("challenge_wins_for_prize");
    return text.empty() ? Usual : ParseInt(text);
}
bool CanClaimCrate() { return Profile().ChallengesProgress >= GetWinsNeeded(); }

Ptr<LeagueCratesConfig> GetCrate() {
    std::string prize = ConfigurationsExtensions::GetConstantConfiguration("challenge_prize");  // "crate_gold"
    return CratesUtils::GetLeagueCrate(prize.substr(prize.find('_') + 1));
}

bool ClaimCrate() {
    if (!CanClaimCrate() || !Goods(GetCrate()).Give([] { Profile().ChallengesProgress = 0; })) return false;
    EventManager::DispatchEvent(CRATE_CLAIMED);
    return true;
}

}  // namespace Game::Challenges
