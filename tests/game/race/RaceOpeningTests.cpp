#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/sound/AudioSource.h"
#include "game/camera/CameraBlackOut.h"
#include "game/camera/RaceCamera.h"
#include "game/camera/StartCameraModules.h"
#include "game/car/StartCarModifiers.h"
#include "game/presentation/ScreenOverlay2.h"
#include "game/race/RaceLooseController.h"
#include "game/ui/SplashScreenController.h"
#include "tests/game/race/RaceScreenFixture.h"
#include "tests/support/Heard.h"

using namespace Engine;
using namespace Game;

namespace {

// From the card before a race to GO.
class RaceOpeningTest : public RaceScreenFixture {
protected:
    static Ptr<RaceData> DescribeDrag(bool hasTyres = true) {  // that are to be warmed first
        auto race = Describe(1);
        race->Type = RaceType::Drag;
        race->StartMinigame = hasTyres;
        return race;
    }
};

// Sent to the background or paused by key before it began, and left there.
TEST_F(RaceOpeningTest, WhatWasLeftNeverStarts) {
    for (RacePhase moment : {RacePhase::StartMinigame, RacePhase::Steady}) {
        Open(DescribeDrag(moment == RacePhase::StartMinigame));
        ASSERT_TRUE(GameRun::Until([&] {
            if (Phase() != moment) Player::Press(Key::Space);
            return Phase() == moment;
        }));
        if (moment == RacePhase::Steady) {
            Player::Press(Key::Escape);
        } else {
            GameRun::Wait(0.5f);
            Player::Press("RaceTyreMinigame/Start");
            GameRun::Wait(1);
            Loop::Pause(true);
            Loop::Pause(false);
        }
        GameRun::Wait(0.5f);
        Player::Press("Pause/Leave");
        ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Next"); }));
        GameRun::Wait(6);  // longer than the lights would need
        for (const char* dialog : {"RaceTyreMinigame", "RaceStartLights", "BlackStripes"})
            EXPECT_FALSE(Player::Sees(dialog)) << dialog;
        EXPECT_FALSE(RaceController::Instance()->PlayerCar()->controlComp->IsRunning());
        for (auto* sound : RaceController::Instance()->PlayerCar()->sceneObject->FindAll<AudioSource>())
            EXPECT_FALSE(sound->IsPlaying() && sound->volume > 0) << sound->clip->name;
        Player::Press("RaceLoose/Next");
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    }
}

// Also when he presses while it comes, and a picture takes long.
TEST_F(RaceOpeningTest, TheOfferToWarmTyresIsGoneOnceThePlayerDoes) {
    Open(DescribeDrag());
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceTyreMinigame/Offer"); }));
    Player::Press(Key::Return);
    for (int i = 0; i < 4; ++i) Loop::Advance(0.3f);
    EXPECT_TRUE(Player::Sees("RaceTyreMinigame/Game"));
    EXPECT_FALSE(Player::Sees("RaceTyreMinigame/Offer"));
}

TEST_F(RaceOpeningTest, AFingerThatRubsToAndFroWarmsTheTyres) {
    Open(DescribeDrag());
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceTyreMinigame/Offer"); }));
    Player::Press(Key::Return);
    GameRun::Wait(1);
    auto tyres = RaceController::Instance()->PlayerCar()->controlComp->GetCarModifier<StartDragPlayerCarModifier>();
    const float before = tyres->WheelRPM();
    const Vector2 middle(640, 360);
    Player::Down(middle);
    for (Vector2 way : {Vector2(200, 0), Vector2(0, 200)})  // one of them is asked for
        for (int i = 0; i < 10; ++i) Player::Move(middle + (i % 2 ? way : -way));
    EXPECT_GT(tyres->WheelRPM(), before + 30) << "one swipe brings 20";
    Player::Up();
}

TEST_F(RaceOpeningTest, LeftWhileItFadesToBlackItIsSeenAgain) {
    Open(DescribeDrag());
    GameRun::Wait(0.5f);
    Player::Press(Key::Space);
    ASSERT_TRUE(Reaches(RacePhase::StartMinigame));
    GameRun::Wait(0.5f);
    const auto& cover = CameraBlackOut::Find()->Object().Get<ScreenOverlay2>();
    Player::Press("RaceTyreMinigame/Skip");
    ASSERT_TRUE(GameRun::Until([&] { return cover.intensity > 0.5f; }));
    Player::Press(Key::Escape);
    Player::Press("Pause/Leave");
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Next"); }));
    EXPECT_EQ(cover.intensity, 0);
}

TEST_F(RaceOpeningTest, ARestartDuringTheOpeningShowsItAgain) {
    Open(DescribeDrag());
    GameRun::Wait(1);
    Player::Press(Key::Backspace);
    GameRun::Wait(1);
    EXPECT_EQ(Phase(), RacePhase::StartAnimation);
    ASSERT_TRUE(Reaches(RacePhase::StartMinigame));
    EXPECT_TRUE(Player::Sees("RaceTyreMinigame/Start"));
}

// The key that answers the pause is also that of the GO button below it.
TEST_F(RaceOpeningTest, KeysOfAPauseSkipNothingAndBeginNothing) {
    auto pause = [] {
        for (Key resume : {Key::Escape, Key::Return, Key::PadStart}) {
            Player::Press(resume == Key::PadStart ? resume : Key::Escape);
            EXPECT_EQ(Time::Scale(), 0);
            Player::Press(Key::Backspace);  // else it restarts
            Player::Press(resume);
            EXPECT_EQ(Time::Scale(), 1);
        }
    };
    Open(Describe(3));
    pause();
    EXPECT_FALSE(Player::Sees("RaceStartLights"));
    Player::Press(Key::Space);
    EXPECT_TRUE(Player::Sees("RaceStartLights"));
    ASSERT_TRUE(Reaches(RacePhase::Ready));
    GameRun::Wait(0.1f);
    pause();
    EXPECT_EQ(Phase(), RacePhase::Ready);
    for (auto kind : {InputEvent::Kind::KeyDown, InputEvent::Kind::KeyUp})  // a tap shorter than a picture
        Input::Inject({.kind = kind, .key = Key::Space});
    GameRun::Wait(0.1f);
    EXPECT_EQ(Phase(), RacePhase::Steady);
}

// He who steers already, or keeps a thumb where he will.
TEST_F(RaceOpeningTest, WhatIsHeldSinceBeforeSkipsNothingAndHoldsNothingUp) {
    struct Opening {
        Ptr<RaceData> race;
        const char* first;  // what comes by itself
    };
    for (auto& [race, first] : {Opening{Describe(1), "RaceStartLights"},
                                {DescribeDrag(false), "RaceStartLights"},
                                {DescribeDrag(), "RaceTyreMinigame"}}) {
        Input::Inject({.kind = InputEvent::Kind::KeyDown, .key = Key::Left});
        Open(race);
        if (race->Type == RaceType::Regular || race->StartMinigame)
            EXPECT_FALSE(Player::Sees(first)) << "it skips nothing";
        ASSERT_TRUE(GameRun::Until([&] { return Player::Sees(first); }));
        GameRun::Wait(5);
        if (race->StartMinigame) Player::Press("RaceTyreMinigame/Skip");
        ASSERT_TRUE(Reaches(RacePhase::Ready));
        GameRun::Wait(5);
        EXPECT_EQ(Phase(), RacePhase::Ready) << "it begins nothing";
        Player::Press(Key::Space);
        EXPECT_EQ(Phase(), RacePhase::Steady) << "another one does";
        Input::Inject({.kind = InputEvent::Kind::KeyUp, .key = Key::Left});
        Abandon();
    }
}

TEST_F(RaceOpeningTest, WhoEndsTheRollToHisPlaceIsAskedThereWhetherHeIsReady) {
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"a key", [] { Player::Press(Key::Return); }},
        {"a gamepad", [] { Player::Press(Key::PadA); }},
        {"a finger", [] { Player::Down(Player::PlaceOf("RaceStartLights")), Player::Wait(0.1f), Player::Up(); }}};
    auto isAsked = [] { return Player::Sees("RaceStartLights/Begin"); };
    Open(Describe(1));
    for (auto& [what, press] : ways) {
        ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceStartLights"); })) << what;
        for (int i = 0; i < 2; ++i) Player::Press(Key::Escape);  // a pause says nothing
        ASSERT_EQ(Phase(), RacePhase::StartAnimation) << what;
        for (RacePhase phase : {RacePhase::Ready, RacePhase::Steady}) {
            EXPECT_EQ(isAsked(), phase == RacePhase::Steady) << what;
            press();
            GameRun::Wait(0.1f);
            EXPECT_EQ(Phase(), phase) << what;
        }
        EXPECT_FALSE(isAsked()) << what;
        RaceController::Instance()->Restart();
    }
    Abandon();
    Open(DescribeDrag(false));
    ASSERT_TRUE(GameRun::Until(isAsked));
    Player::Press(Key::Return);
    EXPECT_EQ(Phase(), RacePhase::Steady) << "one press is enough there, also while the camera is on its way";
}

// Also in the very picture in which the camera arrives.
TEST_F(RaceOpeningTest, NoPressIsLostWhileHeIsAskedWhetherHeIsReady) {
    auto isOnItsWay = [] {
        return Scenes::FindFirst<RaceCamera>()->GetModule<RaceCameraModuleDragReady>()->IsActive();
    };
    Open(DescribeDrag(false));
    ASSERT_TRUE(GameRun::Until(isOnItsWay));
    int pictures = 0;
    for (; isOnItsWay(); ++pictures) Loop::Advance(0.02f);
    for (int early = 0; early < 4; ++early) {
        RaceController::Instance()->Restart();
        ASSERT_TRUE(GameRun::Until(isOnItsWay));
        for (int i = early; i < pictures; ++i) Loop::Advance(0.02f);
        ASSERT_EQ(Phase(), RacePhase::Ready);
        Player::Press(Key::Space);
        EXPECT_EQ(Phase(), RacePhase::Steady) << early << " pictures before";
    }
}

TEST_F(RaceOpeningTest, ADoubleTapOnTheCardSkipsNothingBehindIt) {
    for (auto first : {RacePhase::Ready, RacePhase::StartAnimation}) {
        SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
        UiController::Instance()->ShowScreen(ScreenType::Race, DescribeDrag(first == RacePhase::StartAnimation));
        ASSERT_TRUE(GameRun::Until([&] { return RaceController::Instance() && Phase() == first; }));
        ASSERT_TRUE(SplashScreenController::Instance()->IsActive()) << "it fades";
        Player::Press(Key::Return);
        GameRun::Wait(1);
        EXPECT_EQ(Phase(), first);
        EXPECT_FALSE(Player::Sees("RaceTyreMinigame"));
        Abandon();
    }
}

// "Ready" is where "Go!" appears, and the same keys mean both.
TEST_F(RaceOpeningTest, ADoublePressBeginsTheCountdownAndTheNextIsAFalseStart) {
    Vector2 place{0};
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"a key", [] { Player::Press(Key::Return); }},
        {"a gamepad", [] { Player::Press(Key::PadA); }},
        {"a finger", [&] { Player::Down(place), Player::Wait(0.1f), Player::Up(); }}};
    Open(Describe(1));
    const CarControl& player = *RaceController::Instance()->PlayerCar()->controlComp;
    for (auto& [what, press] : ways) {
        ASSERT_TRUE(GameRun::Until([] { return Phase() == RacePhase::Ready; })) << what;
        GameRun::Wait(0.2f);
        place = Player::PlaceOf("RaceStartLights/Begin");
        press();
        GameRun::Wait(0.1f);
        EXPECT_EQ(Phase(), RacePhase::Steady) << what;
        press();
        GameRun::Wait(0.5f);
        EXPECT_FALSE(player.IsRunning()) << what;
        press();
        EXPECT_TRUE(player.IsRunning()) << what;
        Player::Press(Key::Backspace);
        EXPECT_FALSE(player.IsRunning()) << "it begins anew";
    }
    ASSERT_TRUE(GameRun::Until([] { return Phase() == RacePhase::Ready; }));
    Player::Press(Key::Return);
    EXPECT_TRUE(Reaches(RacePhase::Go, 10)) << "the false start is forgotten";
}

TEST_F(RaceOpeningTest, ResumingByKeyUnderRedLightsIsNoFalseStart) {
    Open(Describe(1));
    ASSERT_TRUE(GameRun::Until([] {
        if (Phase() < RacePhase::Steady) Player::Press(Key::Space);
        return Phase() == RacePhase::Steady;
    }));
    GameRun::Wait(0.5f);
    Player::Press(Key::Escape);
    ASSERT_TRUE(Player::Sees("Pause/Resume"));
    Player::Press(Key::Return);
    GameRun::Wait(0.5f);
    EXPECT_EQ(Time::Scale(), 1);
    ASSERT_TRUE(Reaches(RacePhase::Go)) << "a false start would have ended it";
    Player::Press(Key::Return);
    EXPECT_TRUE(RaceController::Instance()->PlayerCar()->controlComp->IsRunning());
    EXPECT_TRUE(IsHeard("launch_start")) << "to its end, though the lights are gone";
}

TEST_F(RaceOpeningTest, WhoSleepsAtTheGreenLightReadsIt) {
    Open(Describe(1));
    ASSERT_TRUE(GameRun::Until([] {
        if (Phase() < RacePhase::Steady) Player::Press(Key::Space);
        return Phase() == RacePhase::Go;
    }));
    GameRun::Wait(0.6f);
    CarControl& rival = *RaceController::Instance()->BotCars()[0]->controlComp;
    rival.SetPositionAndRotation(rival.finishTime - 0.01f);
    GameRun::Wait(2.4f);
    Player::Down("RaceStartLights/Go");
    EXPECT_TRUE(RaceController::Instance()->PlayerCar()->controlComp->IsRunning()) << "a thumb stays, as on a pedal";
    Player::Up();
    GoNearFinish();
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Next"); }));
    GameRun::Wait(2);
    EXPECT_TRUE(Player::Reads("s after the green light"));
    Save("lost_at_the_start");
}

TEST_F(RaceOpeningTest, AFalseStartIsLost) {
    Open(Describe(1));
    ASSERT_TRUE(GameRun::Until([] {
        if (Phase() < RacePhase::Steady) Player::Press(Key::Space);
        return Phase() == RacePhase::Steady;
    }));
    GameRun::Wait(1);
    Player::Press("RaceStartLights/Go");
    GameRun::Wait(1);
    Save("false_start");
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Next"); }));
    GameRun::Wait(2);
    EXPECT_TRUE(ContextOf<RaceResultContext>(Player::Find("RaceLoose"))->Items[1]->IsPlayer) << "he led nobody";
    Save("lost");
}

}  // namespace
