#include <algorithm>
#include <cstdio>

#include "engine/core/Random.h"
#include "game/data/GlobalData.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/CarUtils.h"
#include "game/rules/ClaimRules.h"
#include "game/rules/CrateSlotsUtils.h"
#include "game/rules/RaceBooking.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/ReservedPrizes.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/figures/Figures.h"
#include "tests/figures/NewPlayer.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

UserData& User() { return *GlobalData::UserProfile; }
ProfileData& Profile() { return *User().UserProfileData; }

// Opens what is ready, and starts the next one.
void TendCrates() {
    List<Ptr<CrateSlotData>> slots = Profile().CrateSlots;
    for (auto& slot : slots) {
        int seconds = CrateSlotsUtils::GetUnlockTime(*CrateSlotsUtils::GetConfig(*slot));
        if (slot->IsProcess && CrateSlotsUtils::GetRemaining(*slot, seconds).TotalSeconds() <= 0) {
            slot->SetIsOpen(true);
            CrateSlotsUtils::Open(slot);
        }
    }
    if (Profile().CrateSlots.empty() || !UserProfileExtensions::CheckCanStartOpeningCrateSlot(Profile())) return;
    Profile().CrateSlots.front()->IsProcess = true;
    Profile().CrateSlots.front()->StartTime = GameDateTime::UtcNow();
}

// The best cards into their slots, every level that can be paid, stars, new cars; then the best car.
void Improve() {
    for (auto& config : GlobalData::Configurations->Cars)
        if (CarUtils::GetCanClaimCar(config->blueprintId)) ClaimRules::Claim(config->id);
    auto best =
        std::ranges::max_element(User().Cars, {}, [](auto& car) { return CarDataExtensions::GetCog(*car, true); });
    CarData& car = **best;
    UpgradeRules::Choose(car.Model);
    UpgradeRules::AddStar(car);
    for (int slot = 0; slot < static_cast<int>(car.UpgradeCards.size()); ++slot) {
        for (auto& card : UpgradeRules::GetCardsBestFirst(slot))
            if (UpgradeRules::Fits(car, *card)) {
                UpgradeRules::Install(car, card->Id);
                break;
            }
        if (Ptr<CarCardData> card = UpgradeRules::GetCard(car.UpgradeCards[static_cast<size_t>(slot)]))
            while (UpgradeRules::RaiseCard(*card)) continue;
    }
    CarDataExtensions::ClearCogCache(car);
}

struct Stand {
    float rating = 0, silver = 0, cars = 0, level = 0, league = 0;
};

}  // namespace

// Street races of three minutes each, seven of ten won; no quests, contracts, market.
void PrintEconomy(int players) {
    constexpr int Races = 40, Shown[] = {1, 5, 10, 15, 20, 25, 30, 40};
    constexpr double Minutes = 3;
    if (!players) players = 12;
    std::vector<Stand> stands(Races + 1);
    int won = 0, placed = 0;
    for (int i = 0; i < players; ++i) {
        NewPlayer player;
        Random::Seed(static_cast<unsigned>(100 + i));
        for (int race = 1; race <= Races; ++race) {
            Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
            SeriesUtils::GenerateSeriesRivals(car, RaceOrigin::CrowdRaces);
            auto description = RaceGenerators::GenerateRaceCrowdRaces(car, SeriesUtils::botsSeries);
            bool isWon = race == 1 || Random::Range(0.f, 1.f) < 0.7f;
            RaceBooking::Book(*description, {.isWon = isWon, .isFinished = true, .seconds = 45, .driftMetres = 150});
            ReservedPrizes::Payout payout = ReservedPrizes::Pay(User());
            won += payout.crates.Count() + payout.cratesWithoutPlace.Count();
            placed += payout.crates.Count();
            GameDateTime::Initialize(GameDateTime::UtcNow() + TimeSpan::FromSeconds(Minutes * 60));
            TendCrates();
            Improve();
            Stand& stand = stands[static_cast<size_t>(race)];
            stand.rating += static_cast<float>(CarDataExtensions::GetCog(UserProfileExtensions::GetActiveCar(User())));
            stand.silver += static_cast<float>(UserProfileExtensions::GetResource(User(), "silver"));
            stand.cars += static_cast<float>(User().Cars.Count());
            stand.league += static_cast<float>(UserProfileExtensions::GetResource(User(), "league_rating_points"));
        }
    }
    auto n = static_cast<float>(players);
    for (int race : Shown) {
        const Stand& stand = stands[static_cast<size_t>(race)];
        std::printf("  after %2d races: rating %3.0f, %5.0f silver idle, %.1f cars, %4.0f league points\n", race,
                    stand.rating / n, stand.silver / n, stand.cars / n, stand.league / n);
    }
    std::printf("  %d of %d crates found a place\n", placed, won);
}

}  // namespace Figures
