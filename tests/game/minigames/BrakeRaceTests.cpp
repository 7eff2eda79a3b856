#include <gtest/gtest.h>

#include <set>

#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/sound/AudioListener.h"
#include "engine/sound/AudioSource.h"
#include "game/car/Car.h"
#include "game/car/Trajectory.h"
#include "game/data/GlobalData.h"
#include "game/debug/DebugTrackScreenController.h"
#include "game/minigames/BrakeRaceCarControl.h"
#include "game/minigames/BrakeRaceController.h"
#include "game/rules/MinigameData.h"
#include "tests/support/GameRun.h"
#include "tests/support/Looks.h"
#include "tests/support/Player.h"

using namespace Engine;
using namespace Game;

namespace {

class BrakeRaceTest : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    }
    static void Open(const ScreenData& data = {}) {
        UiController::Instance()->ShowScreen(ScreenType::BrakeMinigame, data);
        ASSERT_TRUE(GameRun::Until([] { return Run().Phase() == RacePhase::Ready; }));
    }
    // Revs into the green, waits for the lights, and gives gas for so long.
    static void Launch(float gas, const std::string& picture = "") {
        auto save = [&](const char* moment) {
            if (!picture.empty()) Looks::Save("minigames/" + picture + moment);
        };
        save("_ready");
        Player::Down("Gas");
        ASSERT_TRUE(GameRun::Until([] { return Run().PlayerControl()->startRevs > 0.55f; }));
        save("_lights");
        bool isHeld = true;
        ASSERT_TRUE(GameRun::Until([&] {
            bool wanted = Run().PlayerControl()->startRevs < 0.55f;
            if (wanted != isHeld) (isHeld = wanted) ? Player::Down("Gas") : Player::Up();
            return Run().PlayerControl()->isStarted;
        }));
        if (!isHeld) Player::Down("Gas");
        GameRun::Wait(gas);
        save("_drives");
        Player::Up();
        Player::Down("Stop");
    }
    static BrakeRaceController& Run() { return *BrakeRaceController::Instance(); }
    static bool IsReady() {
        return GameRun::IsOn(ScreenType::BrakeMinigame) && Run().Phase() == RacePhase::Ready &&
               !Player::Sees("RaceLoose");
    }
    GameRun run;
};

TEST_F(BrakeRaceTest, IsWonByWhoStopsInTheZoneInTimeAndPaysItsChallengeOnce) {
    auto challenge =
        First(GlobalData::Configurations->Challenge, [](auto& entry) { return entry.challengeType == "startstop:5"; });
    Open(New<BrakeRacesData>(BrakeRacesData{.id = challenge->id, .toWin = 5, .isChallenge = true}));
    EXPECT_FALSE(Profile().SeriesBrakeRaces.ResetWins) << "it puts no wins at stake";
    Launch(1.75f, "brake");
    ASSERT_TRUE(GameRun::Until([] { return Run().Phase() == RacePhase::FinishEndedWin; }, 10));
    Player::Up();
    GameRun::Wait(0.5f);
    Looks::Save("minigames/brake_stands");
    for (auto* sound : Run().Player()->sceneObject->FindAll<AudioSource>())
        EXPECT_FALSE(sound->loop && sound->IsPlaying() && sound->volume > 0) << sound->clip->name << " of a parked car";
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceWin/Next"); }));
    Player::Press(Key::Space);  // the brake
    GameRun::Wait(1);
    Looks::Save("minigames/brake_won");
    EXPECT_TRUE(Player::Sees("ResultRow/Name"));
    EXPECT_FALSE(Player::Sees("ResultRow/Place") || Player::Reads("Place")) << "alone everybody is first";
    EXPECT_EQ(Profile().SeriesBrakeRaces.Wins, 1);
    EXPECT_TRUE(Profile().ChallengesComplete == List<int>{challenge->id});
    Player::Press("RaceWin/Next");
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("LeagueCrateOpeningDialog"); }));
    GameRun::Wait(1.5f);
    Looks::Save("minigames/brake_crate");
}

TEST_F(BrakeRaceTest, IsLostBehindTheZoneAndCanBeTriedAgain) {
    const SeriesProgressData& series = Profile().SeriesBrakeRaces;
    Profile().SeriesBrakeRaces.Wins = 2;
    Player::Press("Choose");
    GameRun::Wait(0.5f);
    Player::Press("SelectRace/Brake");
    ASSERT_TRUE(GameRun::Until(IsReady));
    EXPECT_TRUE(series.ResetWins);
    Launch(2.9f);  // he passes the zone well before his time is up
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Retry"); }, 10));
    Player::Up();
    Player::Press(Key::Space);  // the brake
    GameRun::Wait(1);
    Looks::Save("minigames/brake_lost");
    EXPECT_TRUE(Player::Reads("Too far"));
    Player::Press("RaceLoose/Retry");
    ASSERT_TRUE(GameRun::Until(IsReady));
    EXPECT_FALSE(User().RetryCurrentRace);
    EXPECT_EQ(series.Wins, 2) << "the next try may still keep them";
    EXPECT_EQ(Run().PlayerControl()->Speed(), 0);
    Run().SetPhase(RacePhase::Go);
    Run().PlayerControl()->isInFinishCollider = true;
    Run().Finish(*Run().Player());
    EXPECT_EQ(series.Wins, 3);
    EXPECT_FALSE(series.ResetWins);
}

TEST_F(BrakeRaceTest, ALostChallengeIsTriedAgainAsAPlainRun) {
    Profile().SeriesBrakeRaces.Wins = 2;
    Open(New<BrakeRacesData>(BrakeRacesData{.id = 3, .toWin = 5, .isChallenge = true}));
    Run().SetPhase(RacePhase::Go);
    Run().Cancel();
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Retry"); }));
    GameRun::Wait(1);
    Looks::Save("minigames/brake_challenge_lost");
    EXPECT_TRUE(Player::Reads("a plain run"));
    Player::Press("RaceLoose/Retry");
    ASSERT_TRUE(GameRun::Until(IsReady));
    EXPECT_FALSE(Profile().SeriesBrakeRaces.ResetWins) << "it puts no wins at stake";
    Run().SetPhase(RacePhase::Go);
    EXPECT_NEAR(Run().timer(), 3, 0.1f);
    Run().PlayerControl()->isInFinishCollider = true;
    Run().Finish(*Run().Player());
    EXPECT_EQ(Profile().SeriesBrakeRaces.Wins, 3);
    EXPECT_TRUE(Profile().ChallengesComplete.empty());
}

// On each of the tracks.
TEST_F(BrakeRaceTest, WhoBrakesFarTooLateStandsStraightWhereTheRoadEnds) {
    constexpr float Half = 0.5f, Fast = 30, Jolt = 2, Step = 0.02f;  // of the way; m/s; m/s at once; seconds
    std::set<float> tracks;
    while (tracks.size() < 3) {
        Open(New<BrakeRacesData>(BrakeRacesData{.toWin = 5}));
        BrakeRaceCarControl& car = *Run().PlayerControl();
        if (tracks.insert(car.Trajectory->Distance()).second) {
            Launch(0.5f);
            car.SetPositionAndRotation(Half);
            car.SetSpeed(Fast);
            Player::Wait(0.1f);
            for (float before = car.Speed(), now = before; now > 0; before = now) {
                const Vector3 place = car.MainPosition();
                Player::Wait(Step);
                now = Distance(car.MainPosition(), place) / Step;
                ASSERT_LT(before - now, Jolt) << "it brakes, and isn't stopped";
            }
            Player::Wait(0.5f);
            const Vector3 way = car.Trajectory->GetTransformByTime(0.95f).rotation * Forward;
            EXPECT_LT(Angle(way, car.MainRotation() * Forward), 10);
            Player::Up();
        }
        UiController::Instance()->ShowScreen(ScreenType::Map);
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    }
}

// Set up by hand, as any race can be, and back to that.
TEST_F(BrakeRaceTest, IsLostByWhoLeavesAndNothingStartsAfterwards) {
    auto& setUp = UiController::Instance()->ShowScreen(ScreenType::DebugTrack);
    GameRun::Wait(0.5f);
    auto& kinds = *dynamic_cast<DebugTrackScreenController&>(setUp).raceTypeDropdown;
    kinds.Select(static_cast<int>(RaceType::Brake));
    Player::Press("DebugTrack/Start");
    GameRun::Wait(0.5f);
    Player::Press("RaceCarSelection/Run");
    ASSERT_TRUE(
        GameRun::Until([] { return GameRun::IsOn(ScreenType::BrakeMinigame) && Run().Phase() == RacePhase::Ready; }));
    Player::Down("Gas");
    ASSERT_TRUE(GameRun::Until([] { return Run().Phase() == RacePhase::Steady; }));
    Player::Up();
    Player::Press("PauseButton");
    GameRun::Wait(0.3f);
    Player::Press("Pause/Leave");
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Next"); }));
    GameRun::Wait(6);  // longer than the lights would need
    EXPECT_FALSE(Player::Sees("BrakeStartLights"));
    EXPECT_FALSE(Run().PlayerControl()->isStarted);
    EXPECT_FALSE(Run().IsWon());
    EXPECT_TRUE(Player::Reads("You left the race"));
    EXPECT_FALSE(Player::Reads("00.000")) << "no time of a race that never began";
    Player::Press("RaceLoose/Next");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::DebugTrack); }));
}

// The moment that ends a run judges it, whatever follows.
TEST_F(BrakeRaceTest, IsJudgedOnceByZoneAndClock) {
    struct Way {
        const char* what;
        bool isInside;
        float secondsLeft;
        bool isLeft, isWon;
    };
    for (const Way& way : {Way{"in the last hundredth", true, 0.01f, false, true},
                           {"time is up while it rolls inside", true, 0, false, false},
                           {"outside", false, 1, false, false},
                           {"left through the pause", true, 1, true, false}}) {
        SCOPED_TRACE(way.what);
        UiController::Instance()->ShowScreen(ScreenType::Map);
        Open(New<BrakeRacesData>(BrakeRacesData{.toWin = way.secondsLeft}));
        Run().SetPhase(RacePhase::Go);
        Run().PlayerControl()->isInFinishCollider = way.isInside;
        if (way.isLeft)
            Run().Cancel();
        else
            Run().Finish(*Run().Player());
        Run().PlayerControl()->isInFinishCollider = !way.isInside;
        EXPECT_EQ(Run().IsWon(), way.isWon);
        EXPECT_EQ(Run().PlayerControl()->finishElapsedTime == CarControl::NotFinished, way.isLeft);
    }
}

// Time is up, and then the car rolls on until it stands.
TEST_F(BrakeRaceTest, TellsWhatWasWrongWhenTimeWasUp) {
    struct End {
        float speed, spin;
        bool isInside;
        const char* told;
    };
    for (const End& end : {End{5, 1, false, "the tyres spun"}, End{0, 1, false, "hold the gas until the zone"},
                           End{5, 0, false, "hold the gas until the zone"}, End{5, 1, true, "Still rolling"}}) {
        SCOPED_TRACE(end.told);
        UiController::Instance()->ShowScreen(ScreenType::Map);
        Open(New<BrakeRacesData>(BrakeRacesData{.toWin = 0}));
        BrakeRaceCarControl& car = *Run().PlayerControl();
        car.isCalcPhysics = true;
        car.SetSpeed(end.speed);
        car.controlCoeff = end.spin;
        car.isInFinishCollider = end.isInside;
        Run().SetPhase(RacePhase::Go);
        Player::Wait(0.1f);
        car.isInFinishCollider = !end.isInside;
        ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Next"); }));
        EXPECT_TRUE(Player::Reads(end.told));
    }
}

TEST_F(BrakeRaceTest, KeysOfAPauseAreNoPedals) {
    Input::Reset();  // no finger was ever seen
    Open();
    EXPECT_TRUE(Player::Reads("Up is gas"));
    Player::Press("PauseButton");
    Player::Press(Key::Down);
    EXPECT_EQ(Run().Phase(), RacePhase::Ready);
    Player::Press("Pause/Resume");
    Player::Press(Key::Down);
    EXPECT_EQ(Run().Phase(), RacePhase::Steady);
}

TEST_F(BrakeRaceTest, PedalsAnswerTheKeyboardAndAGamepad) {
    Open();
    struct Pedal {
        Key key;
        bool isGas;
    };
    for (const Pedal& pedal : {Pedal{Key::Up, true}, Pedal{Key::PadUp, true}, Pedal{Key::PadA, true},
                               Pedal{Key::Down, false}, Pedal{Key::PadDown, false}, Pedal{Key::PadB, false}}) {
        SCOPED_TRACE(static_cast<int>(pedal.key));
        Input::Inject({.kind = InputEvent::Kind::KeyDown, .key = pedal.key});
        Player::Wait(0.1f);
        EXPECT_EQ(Run().PlayerControl()->requestedAccelerate, pedal.isGas);
        EXPECT_EQ(Run().PlayerControl()->requestedBrake, !pedal.isGas);
        Input::Inject({.kind = InputEvent::Kind::KeyUp, .key = pedal.key});
        Player::Wait(0.1f);
    }
    EXPECT_GE(Run().Phase(), RacePhase::Steady) << "the first press starts the lights";
}

TEST_F(BrakeRaceTest, ReplacedWhileItIsPausedItLeavesNothingSilent) {
    Open();
    Run().Pause();
    UiController::Instance()->ShowScreen(ScreenType::Map);
    GameRun::Wait(0.5f);
    EXPECT_FALSE(AudioListener::IsPaused());
    EXPECT_EQ(Time::Scale(), 1);
}

}  // namespace
