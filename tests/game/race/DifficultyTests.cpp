#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Random.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/PlayerCarControl.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileFiles.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/Championships.h"
#include "game/rules/EntryRules.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/figures/NewPlayer.h"
#include "tests/figures/Races.h"

using namespace Game;

// `figures series` tells all margins; here are the races that tell the most in the shortest time.
TEST(Difficulty, AStreakIsLostByWhoTouchesNothingAndAtStakeForWhoDrivesWell) {
    constexpr int Streak = 6, Races = 3;  // one rival is some seconds quicker than the next
    Random::Seed(7);
    Figures::NewPlayer player;
    auto margin = [](bool drives) {
        float sum = 0;
        for (int i = 0; i < Races; ++i)
            sum += Figures::Drive(Figures::SeriesRace(RaceOrigin::GhostRaces, Streak),
                                  drives ? Figures::GoodDriver() : Figures::Idle)
                       .margin;
        return sum / Races;
    };
    const float idle = margin(false), good = margin(true);
    EXPECT_LT(idle, -1.5f);
    EXPECT_NEAR(good, 0, 4);
    EXPECT_GT(good, idle + 2);
}

// Else no margin of these tests would say anything: an effect, a name or a slower disk would change it.
TEST(Difficulty, ASeedMakesTheSameRaceWhateverWasDrivenBefore) {
    Figures::NewPlayer player;
    const std::string profile = ProfileFiles::ToText(User());
    auto drive = [&](RaceOrigin series) {
        std::string faults;
        ProfileFiles::Write(profile, ProfileFiles::NextNumber());
        GlobalData::UserProfile = ProfileFiles::Read(faults);  // who has won meets others
        Random::Seed(7);
        return Figures::Drive(Figures::SeriesRace(series, 2), Figures::GoodDriver());
    };
    const Figures::Result first = drive(RaceOrigin::GhostRaces);
    drive(RaceOrigin::DragNRace);
    auto slowed = RaceGenerators::GenerateRaceTutorial(UserProfileExtensions::GetActiveCar(User()));
    Figures::Drive(slowed, Figures::ObeyHints);
    const Figures::Result again = drive(RaceOrigin::GhostRaces);
    EXPECT_EQ(again.seconds, first.seconds);
    EXPECT_EQ(again.margin, first.margin);
}

TEST(Difficulty, WhoObeysTheHintsUsesNitroAndWinsTheFirstRaceWithoutACrash) {
    constexpr float OwnTopSpeed = 44;
    Figures::NewPlayer player;
    auto race = RaceGenerators::GenerateRaceTutorial(UserProfileExtensions::GetActiveCar(User()));
    Figures::Result run = Figures::Drive(race, Figures::ObeyHints);
    EXPECT_TRUE(run.isWon);
    EXPECT_GT(run.margin, 0.5f);
    EXPECT_LT(run.hits, 3);
    EXPECT_GT(run.topSpeed, OwnTopSpeed + 3);
}

// `figures duels` tells how many the others win.
TEST(Difficulty, WhoTouchesNothingLosesHisDuels) {
    Figures::NewPlayer player;
    auto car = UserProfileExtensions::GetActiveCar(User());
    PvpSlot slot;
    slot.carData = New<CarData>(*car);
    Profile().PvpLastSlot = New<PvpSlot>(slot);
    for (const char* kind : {"GhostRaces", "DragNRace"}) {
        slot.raceType = kind;
        EXPECT_LT(Figures::Drive(RaceGenerators::GeneratePvpRace(slot, car), Figures::Idle).margin, -0.5f) << kind;
    }
}

// The board's times follow the best that the player could bring.
TEST(Championship, IsNoHarderWithBetterCards) {
    Figures::NewPlayer player;
    auto drag = First(GlobalData::Configurations->Championship, [](auto& one) { return one.raceType == "drag"; });
    auto car = UserProfileExtensions::GetActiveCar(User());
    float before = 1000;
    for (const char* cards : {"", "common", "epic"}) {
        for (int slot = 0; slot < Entry::Slots && *cards; ++slot) {
            auto card = New<CarCardData>();
            card->Id = CarUpgradeCardsConfig::GetSlotType(slot) + "_VOVAZ_" + cards;
            Profile().CarUpgradeCards.push_back(card);
        }
        auto worn = New<CarData>(*car);
        worn->UpgradeCards = Entry::BestCards({}, *car);
        CarDataExtensions::ClearCogCache(*worn);
        const float par = Championships::ParTime(*drag, CarDataExtensions::GetCog(*worn));
        const float share = Figures::Drive(Championships::MakeRace(*drag, worn), Figures::ShiftWell()).seconds / par;
        EXPECT_LT(share, 1.01f * before) << cards;  // some places
        before = share;
    }
}

// No card makes a car so fast: its gears are twice as long as any, and its nitro never ends.
TEST(Bends, HoldEveryCarBetweenTheirWalls) {
    constexpr float Longer = 2, HalfABody = 0.5f;
    Figures::NewPlayer player;
    auto car = CarBuilding::ToCarData(*GlobalData::Configurations->Cars.back());
    for (auto& track : GlobalData::Configurations->Tracks) {
        if (track->race == 0) continue;  // hardly a bend
        auto race = RaceGenerators::GenerateDebugRace(track->id, car, {});
        race->StartType = RaceStartType::Moving;
        RaceMemberParameters& figures = *race->PlayerMember()->Parameters;
        figures.MainGear /= Longer, figures.SpeedMax *= Longer, figures.Power *= Longer * Longer;
        float beyond = -100;
        auto topSpeed = Figures::Drive(race, [&](RaceController& run) {
                            CarControl& me = *run.PlayerCar()->controlComp;
                            me.GetCarModifier<NitroCarModifier>()->RestoreFull();
                            me.ActivateNitro();
                            Figures::Steer(std::fmod(run.TrackTime(), 4.f) < 2 ? 1 : -1);
                            auto lane = me.Trajectory->GetTransformByTime(me.trajectoryTime);
                            float side = Dot(me.MainPosition() - lane.position, lane.rotation * Right);
                            beyond = std::max({beyond, side - me.offsetRight, -side - me.offsetLeft});
                        }).topSpeed;
        EXPECT_GT(topSpeed, 150);
        EXPECT_LT(beyond, -HalfABody) << track->id;
    }
}
