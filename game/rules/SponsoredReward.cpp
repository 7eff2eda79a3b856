#include "game/rules/SponsoredReward.h"

#include <algorithm>
#include <cmath>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::SponsoredReward {

static constexpr int MostHours = 12;

static DateTime& Timer() { return Profile().PassiveCarRewardTimer; }
static int ElapsedHours() {
    return static_cast<int>(std::floor((GameDateTime::UtcNow() - Timer()).TotalSeconds() / 3600));
}

int GetRank(const CarData& car) {
    int rank = 0;
    for (const auto& step : GlobalData::Configurations->CarRacingRewards)
        if (step->racingPointsMin <= car.FinishCount) rank = step->index;
    return rank;
}

bool IsWaiting() { return ElapsedHours() > 0; }
TimeSpan GetWaitingTime() { return Timer() + TimeSpan::FromHours(ElapsedHours() + 1) - GameDateTime::UtcNow(); }

Payout Pay() {
    int elapsed = ElapsedHours();
    Payout payout{.hours = std::clamp(elapsed, 0, MostHours)};
    float rate = ConfigurationsExtensions::GetConstantFloat("sponsoredRewardPerHour");
    for (const auto& car : User().Cars) {
        Share share{.car = car, .rank = GetRank(*car)};
        share.reward = static_cast<int>(std::ceil(rate * static_cast<float>(share.rank * payout.hours)));
        payout.total += share.reward;
        payout.shares.push_back(share);
    }
    std::ranges::stable_sort(payout.shares, std::greater(), &Share::reward);
    UserProfileExtensions::AddResource(User(), ResourceIdConstants::SILVER, payout.total);
    Timer() = Timer() + TimeSpan::FromHours(elapsed);
    SaveGame();
    return payout;
}

}  // namespace Game::SponsoredReward
