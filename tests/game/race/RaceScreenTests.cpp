#include "engine/core/TextTools.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "game/car/CarInput.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/NitroExaust.h"
#include "game/car/PlayerCarControl.h"
#include "game/car/PlayerCarDamageEvent.h"
#include "game/car/RoadTriggers.h"
#include "game/car/StartCarModifiers.h"
#include "game/car/TrajectoryController.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/SettingsManager.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/Skidsmoke.h"
#include "game/race/RaceLooseController.h"
#include "game/race/RaceScreenController.h"
#include "game/rules/EntryRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/game/race/RaceScreenFixture.h"

using namespace Engine;
using namespace Game;

namespace {

class RaceScreenTest : public RaceScreenFixture {
protected:
    static void OpenTutorial() {
        auto race = Describe(1);
        race->IsTutorialEnabled = true;
        race->StartType = RaceStartType::CameraOnTail;
        race->PlayerMember()->TrajectoryId = "lane_3";
        race->PlayerMember()->Replay = "lane_3_tutorial";
        Open(race);
    }
    // A hint waits below the pause, and speaks as the settings say afterwards.
    static void LooksThroughThePause(const char* hint) {
        const auto& seen = Player::Find(hint).Get<CanvasGroup>();
        Player::Press(Key::Escape);
        GameRun::Wait(0.1f);
        EXPECT_EQ(seen.alpha, 0);
        for (int language : {LocalizationManager::Russian, LocalizationManager::English}) {
            SettingsManager::Change([&](GameSettings& settings) { settings.Language = language; });
            EXPECT_EQ(Player::Reads("Hold the left arrow"), language == LocalizationManager::English);
        }
        Player::Press(Key::Escape);
        GameRun::Wait(0.1f);
        EXPECT_EQ(seen.alpha, 1);
        EXPECT_EQ(Time::Scale(), 0);
    }
    // From the grid: whatever is shown is skipped, and the start is a good one.
    static void Start() {
        ASSERT_TRUE(GameRun::Until([] {
            if (Phase() < RacePhase::Steady) Player::Press(Key::Space);
            return Phase() == RacePhase::Go;
        }));
        Player::Press(Key::Return);
    }
};

TEST_F(RaceScreenTest, LeadsFromTheGridToTheResultAndBackToTheHub) {
    auto isHeard = [](const char* loop) { return AudioController::Instance()->IsPlaying(loop); };
    auto race = Describe(3);
    race->Origin = RaceOrigin::CrowdRaces;
    auto mission = New<MissionSponsoredData>(MissionSponsoredData{
        .raceType = MissionSponsoredType::CROWD_RACE, .action = MissionSponsoredAction::NITRO, .maxProgress = 100});
    Profile().MissionsSponsored = {mission};
    Open(race);
    GameRun::Wait(1.5f);
    Save("rival");
    EXPECT_TRUE(isHeard("surround1")) << "who stands around the grid";
    ASSERT_TRUE(Reaches(RacePhase::Ready));
    GameRun::Wait(1);
    Save("ready");
    EXPECT_TRUE(Player::Reads("Press Enter when you are ready"));
    Player::Press(Key::Space);
    ASSERT_TRUE(Reaches(RacePhase::Steady));
    GameRun::Wait(1.5f);
    Save("lights");
    ASSERT_TRUE(Reaches(RacePhase::Go));
    Player::Press("RaceStartLights/Go");
    GameRun::Wait(5);
    Save("race");
    EXPECT_TRUE(isHeard("wind") && !isHeard("surround1"));
    EXPECT_TRUE(Player::Reads("Saltmere Shore"));
    EXPECT_EQ(Player::Find("Way/Rivals").ChildCount(), 3) << "each rival has his tick on the way";
    const bool isFirst = RaceController::Instance()->PlayerPlace == 1;
    EXPECT_TRUE(Player::Reads(isFirst ? "Second" : "Leader")) << "how far away he is";
    RaceController::Instance()->PlayerCar()->controlComp->ActivateNitro();
    GameRun::Wait(0.6f);
    Save("nitro");
    Player::Press("PauseButton");
    EXPECT_EQ(Time::Scale(), 0);
    GameRun::Wait(0.5f);
    Save("pause");
    Player::Press("Pause/Resume");
    for (const char* prize : {RaceBonusPrize::GOLD, RaceBonusPrize::CHIP})
        EventManager::DispatchEvent(PrizeObtainedEvent(New<RaceBonusPrize>(prize, 2.f)));
    GoNearFinish();
    ASSERT_TRUE(Reaches(RacePhase::FinishStarted));
    for (const char* prize : {"gold", "lucky_chip"})
        EXPECT_EQ(Profile().ReservedPrizes[prize], 2) << prize << " from the road";
    EXPECT_NEAR(mission->progress, 2, 2) << "seconds of nitro for the sponsor";
    GameRun::Wait(1);
    Save("finish");
    EXPECT_FALSE(Player::Sees("RaceRegular/Place")) << "the panels go before the cutscene";
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceWin/Next"); }));
    Player::Press(Key::Space);  // he hasn't read it yet
    GameRun::Wait(2);
    Save("result");
    Player::Press("RaceWin/Next");
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceRewardsLeague"); }));
    GameRun::Wait(1);
    Save("prizes");
    Player::Press("RaceRewardsLeague/Next");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    GameRun::Wait(3);
    EXPECT_TRUE(Player::Sees("CrateSlots/Place0/Closed")) << "the first crate";
    Save("hub");
}

TEST_F(RaceScreenTest, AJoystickFollowsTheThumbThatCameDownThereUntilTheLine) {
    GlobalData::GameSettings->InputMode = CarInputMode::JoystickSteer_ButtonsND;
    Open(Describe(0));
    Player::Down(Vector2(80, 90));
    Start();
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("Joystick"); }));
    const CarInput& input = *RaceController::Instance()->PlayerCar()->inputComp;
    auto slide = [](std::initializer_list<float> way) {
        for (float x : way) Player::Move({x, 90});
    };
    slide({100, 150});
    EXPECT_EQ(input.steering, 1) << "the thumb was there before it";
    Player::Up();
    Player::Down(Vector2(240, 90)), slide({150, 100, 50});
    EXPECT_EQ(input.steering, 0) << "he wipes across the screen";
    Player::Up();
    Player::Down(Vector2(80, 90)), slide({100, 150});
    ASSERT_EQ(input.steering, 1);
    RaceController::Instance()->PlayerCar()->Dispatch(EventTypeConstants::DRIFT_FINISHED);
    GameRun::Wait(0.1f);
    EXPECT_EQ(input.steering, 1) << "a thumb that rests steers on after a drift";
    GoNearFinish();
    ASSERT_TRUE(Reaches(RacePhase::FinishStarted));
    GameRun::Wait(1);
    EXPECT_EQ(input.steering, 0);
    Player::Up();
}

TEST_F(RaceScreenTest, ASecondThumbOnTheButtonsDoesNotBringBackADriftThatEnds) {
    GlobalData::GameSettings->InputMode = CarInputMode::ButtonsFull;
    auto race = Describe(0);
    race->StartType = RaceStartType::Moving;
    Open(race);
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("Steer/Left"); }));
    Car& car = *RaceController::Instance()->PlayerCar();
    auto left = [](InputEvent::Kind kind) {
        Input::Inject({.kind = kind, .finger = 2, .position = Player::PlaceOf("Steer/Left")});
        GameRun::Wait(0.1f);
    };
    Player::Down("Steer/Right");
    EXPECT_EQ(car.inputComp->steering, 1);
    car.Dispatch(EventTypeConstants::RESET_INPUT);  // the drift has gone out far enough
    left(InputEvent::Kind::FingerDown);
    EXPECT_EQ(car.inputComp->steering, 0);
    Player::Up();
    GameRun::Wait(0.1f);
    EXPECT_EQ(car.inputComp->steering, -1);
    left(InputEvent::Kind::FingerUp);
}

// Some races are off at once.
TEST_F(RaceScreenTest, ARaceWaitsForWhoWentAwayWhileItWasLoaded) {
    auto race = Describe(1);
    race->StartType = RaceStartType::Moving;
    UiController::Instance()->ShowScreen(ScreenType::Race, race);
    Input::Inject({.kind = InputEvent::Kind::Hide});
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("Pause/Resume"); }));
    EXPECT_EQ(Time::Scale(), 0);
    Input::Inject({.kind = InputEvent::Kind::Show});
    Player::Press("Pause/Resume");
    EXPECT_TRUE(Reaches(RacePhase::Go));
    // As a device does that a key woke up. The system may tell of that key a little later.
    const float driven = RaceController::Instance()->TrackTime();
    for (Key key : {Key::Return, Key::Return, Key::Escape}) {  // it is paused from the first one on
        for (auto kind : {InputEvent::Kind::Hide, InputEvent::Kind::Show}) Input::Inject({.kind = kind});
        Input::Inject({.kind = InputEvent::Kind::KeyDown, .key = Key::Space});
        Loop::Advance(3600);
        GameRun::Wait(0.5f);
        Player::Press(key);
        GameRun::Wait(1);
        EXPECT_TRUE(Player::Sees("Pause/Resume"));
        EXPECT_EQ(RaceController::Instance()->TrackTime(), driven) << "without its driver";
    }
}

TEST_F(RaceScreenTest, EachKindHasItsPanel) {
    struct Kind {
        const char* panel;
        RaceType type;
        RaceOrigin origin;
        RaceGoalType goal;
        CarInputMode input;
        int rivals;
        TimesOfDayTypes time;
    };
    for (auto& kind : {Kind{"RaceDrag", RaceType::Drag, RaceOrigin::DragRacers, RaceGoalType::FinishFirst,
                            CarInputMode::ButtonsFull, 1, TimesOfDayTypes::Day},
                       {"RaceDrift", RaceType::Drift, RaceOrigin::DriftTrains, RaceGoalType::DriftPoints,
                        CarInputMode::ButtonsFull, 0, TimesOfDayTypes::Evening},
                       {"RaceTimeTrial", RaceType::Regular, RaceOrigin::TimeTrials, RaceGoalType::TimeLimit,
                        CarInputMode::ButtonsFull2, 0, TimesOfDayTypes::Night}}) {
        SCOPED_TRACE(kind.panel);
        GlobalData::GameSettings->InputMode = kind.input;
        GlobalData::GameSettings->CarLightMode = CarLightSettingsMode::High;
        auto race = Describe(kind.rivals);
        race->Type = kind.type;
        race->Track->TimesOfDay = kind.time;
        race->Origin = kind.origin;
        race->Goal.Type = kind.goal;
        if (kind.goal != RaceGoalType::FinishFirst) race->Goal.AddParameter(0, 60);
        race->StartMinigame = kind.type == RaceType::Drag;
        Open(race);
        if (race->StartMinigame) {
            GameRun::Wait(1.5f);
            Save("RaceDrag_intro");
            Player::Press(Key::Space);
            ASSERT_TRUE(Reaches(RacePhase::StartMinigame));
            Player::Press(Key::PadA);  // as it presses GO
            GameRun::Wait(1);
            Save("RaceDrag_tyres");
            CarControl& car = *RaceController::Instance()->PlayerCar()->controlComp;
            const float cold = car.carParams->grip;
            auto spin = car.GetCarModifier<StartDragPlayerCarModifier>();
            float before = spin->WheelRPM();
            for (Key arrow : {Key::Left, Key::Right, Key::Up, Key::Down}) Player::Press(arrow);
            EXPECT_GT(spin->WheelRPM(), before + 10) << "one of them is the arrow that is shown";
            before = spin->WheelRPM();
            for (Key arrow : {Key::PadLeft, Key::PadRight, Key::PadUp, Key::PadDown}) Player::Press(arrow);
            EXPECT_GT(spin->WheelRPM(), before) << "a gamepad has such arrows, too";
            Player::Press(Key::Escape);
            before = spin->WheelRPM();
            for (Key arrow : {Key::Left, Key::Right, Key::Up, Key::Down}) Player::Press(arrow);
            EXPECT_EQ(spin->WheelRPM(), before) << "in a pause";
            Player::Press("Pause/Resume");
            ASSERT_TRUE(GameRun::Until([] { return !Player::Sees("RaceTyreMinigame/Hint"); }));
            EXPECT_FALSE(Player::Sees("RaceTyreMinigame/Way")) << "who still wipes begins the countdown";
            ASSERT_TRUE(Reaches(RacePhase::Ready));
            EXPECT_GT(car.carParams->grip, cold) << "warm tyres hold";
        }
        Start();
        GameRun::Wait(4);
        EXPECT_TRUE(Player::Sees(kind.panel));
        Save(kind.panel);
        if (kind.type == RaceType::Drag) {
            EXPECT_TRUE(Player::Reads("Enter: shift up!"));
            Player::Press(Key::Return);
            CarControl& car = *RaceController::Instance()->PlayerCar()->controlComp;
            EXPECT_EQ(car.currentGearIndex, 1);
            GameRun::Wait(1);
            Player::Press(Key::PadRightShoulder);
            EXPECT_EQ(car.currentGearIndex, 2) << "by a gamepad, too";
            Player::Press(Key::Up);
            EXPECT_TRUE(car.isNitro);
            EXPECT_FALSE(Player::Find("NitroButton").Get<Button>().IsInteractable()) << "nitro comes once";
            while (car.isNitro) GameRun::Wait(0.5f);
            Player::Press(Key::Up);
            EXPECT_FALSE(car.isNitro);
            Player::Press(Key::Down);
            EXPECT_EQ(car.currentGearIndex, 1) << "each of both buttons has a key";
            ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceDrag/Shift"); }));
            Player::Press("RaceDrag/Shift");
            EXPECT_EQ(car.currentGearIndex, 2) << "the sign that asks for it does it, too";
        }
        Player::Press(Key::PadStart);  // presses the pause button
        Player::Press("Pause/Leave");
        ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Next"); }));
        GameRun::Wait(1);
        EXPECT_TRUE(Player::Reads("You left the race"));
        EXPECT_FALSE(Player::Reads("Time is up"));
        Player::Press("RaceLoose/Next");
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    }
}

TEST_F(RaceScreenTest, APanelTellsHowFarTheGoalIs) {
    auto open = [](RaceType type, RaceGoalType goal, float asked) {
        auto race = Describe(0);
        race->Type = type;
        race->Goal.Type = goal;
        race->Goal.AddParameter(0, asked);
        Open(race);
        RaceController::Instance()->SetPhase(RacePhase::Go);
        EventManager::DispatchEvent(EventTypeConstants::RACE_UI_SHOW);
        return RaceController::Instance()->PlayerCar()->controlComp;
    };
    auto shown = [](const char* label) {
        Loop::Advance(0.02f);
        return Player::Find(label).Get<Label>().GetText();
    };
    open(RaceType::Regular, RaceGoalType::LimitDamage, 3);
    EventManager::DispatchEvent(PlayerCarDamageEvent(0));
    EXPECT_EQ(shown("RaceRegular/Goal/Value"), "2") << "hits are left";

    Abandon();
    Ref<CarControl> car = open(RaceType::Drift, RaceGoalType::DriftZigZag, 4);
    for (auto& [count, text] : std::map<int, std::string>{{3, "3"}, {4, "4"}, {6, "6"}}) {
        car->zigZagCount = count;
        Loop::Advance(0.02f);
        EXPECT_EQ(Player::Sees("RaceDrift/Reached"), count >= 4);
        EXPECT_TRUE(Player::Reads(text)) << "the one with the most comes first";
    }

    Abandon();
    car = open(RaceType::Drift, RaceGoalType::DriftMetersContinuous, 5);
    car->drifMetersContinuousMax = 37;
    Loop::Advance(0.02f);
    EXPECT_FALSE(Player::Reads("37")) << "the next drift begins at 0";
    car->drifMetersContinuousMax = 137;
    Loop::Advance(0.02f);
    EXPECT_TRUE(Player::Reads("137") && Player::Reads("Longest drift"));
}

// With every frame there is a new one; prizes come in between, and a lane of nitro gives its own all the time.
TEST_F(RaceScreenTest, ACounterTellsWhatIsNow) {
    Open(Describe(1));
    EventManager::DispatchEvent(RaceMessageEvent(RaceEventMessageType::Money, {"Prize", "10"}));
    auto lane = New<RaceBonusPrize>();
    lane->id = RaceBonusPrize::NITRO_LANE;
    lane->amount = 1;
    for (int metres = 1; metres <= 50; ++metres) {
        EventManager::DispatchEvent(RaceMessageEvent(RaceEventMessageType::Counter, {"Drift", std::to_string(metres)}));
        EventManager::DispatchEvent(PrizeObtainedEvent(lane));
        Loop::Advance(0.04f);
    }
    EXPECT_TRUE(Player::Reads(">50<"));
    EXPECT_TRUE(Player::Reads("NITRO +1%")) << "the lane has a line of its own";

    RaceGoal& goal = RaceController::Instance()->RaceData()->Goal;
    goal = {RaceGoalType::TimeLimit, {{0, 60}}};
    EventManager::DispatchEvent(PrizeObtainedEvent(New<RaceBonusPrize>(RaceBonusPrize::TIME, 5.f)));
    EXPECT_EQ(goal.GetParameterAsFloat(0), 65) << "a clock on the road gives time";
}

// His car rolls on over the place where the player would get the wheel, and all panels.
TEST_F(RaceScreenTest, WhoLeavesTheTutorialMeetsNoMoreOfItsSteps) {
    constexpr float Wheel = 410;  // metres of the road
    OpenTutorial();
    auto metres = [] {
        return RaceController::Instance()->PlayerCar()->controlComp->trackProgressTime *
               TrajectoryController::Instance()->TrackDistance();
    };
    ASSERT_TRUE(GameRun::Until([&] { return metres() > Wheel - 20; }));
    Player::Press(Key::Escape);
    Player::Press("Pause/Leave");
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Next"); }));
    GameRun::Wait(2);
    EXPECT_GT(metres(), Wheel + 5);
    EXPECT_FALSE(Player::Sees("RaceRegular/Place"));
}

TEST_F(RaceScreenTest, WhoLeavesSeesThePlacesThatTheyHad) {
    auto race = Describe(3);
    for (auto& member : race->Members) member->Info->Nickname = member->TrajectoryId;
    Open(race);
    Start();
    GameRun::Wait(5);
    Player::Press(Key::Escape);
    List<Ptr<Car>> cars = RaceController::Instance()->CarsList();
    std::ranges::sort(cars, std::greater(), [](auto& car) { return car->controlComp->trackProgressTime; });
    Player::Press("Pause/Leave");
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Next"); }));
    GameRun::Wait(2);
    const auto& rows = ContextOf<RaceResultContext>(Player::Find("RaceLoose"))->Items;
    ASSERT_EQ(rows.Count(), cars.Count());
    for (int i = 0; i < cars.Count(); ++i) {
        auto member = First(race->Members, [&](auto& entry) { return entry.CarData == cars[i]->carData; });
        EXPECT_EQ(rows[i]->IsPlayer, member == race->PlayerMember()) << i;
        if (!rows[i]->IsPlayer) EXPECT_EQ(rows[i]->Name.Get(), member->Info->Nickname) << i;
    }
}

TEST_F(RaceScreenTest, WhoLedWhenHisTimeWasUpStandsFirst) {
    Open(Describe(3));
    Start();
    GoNearFinish();
    RaceController::Instance()->RaceData()->Goal = {RaceGoalType::TimeLimit, {{0, 0}}};
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Next"); }));
    GameRun::Wait(2);
    EXPECT_TRUE(ContextOf<RaceResultContext>(Player::Find("RaceLoose"))->Items[0]->IsPlayer);
}

TEST_F(RaceScreenTest, WhoLeavesWhileRivalsAreShownIsNotFirst) {
    Open(Describe(3));
    ASSERT_GT(RaceController::Instance()->PlayerCar()->controlComp->trackProgressTime, 0.9f) << "out of their picture";
    Player::Press(Key::Escape);
    Player::Press("Pause/Leave");
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Next"); }));
    EXPECT_TRUE(Player::Reads("4/4"));
}

// The tutorial race stands still at each hint until the player does what it asks for.
TEST_F(RaceScreenTest, TutorialWaitsForEachGesture) {
    OpenTutorial();
    struct Hint {
        const char* name;
        Key key;
        bool (*isFollowed)(const CarControl& car);
    };
    constexpr auto Drives = [](const CarControl&) { return true; };
    constexpr auto HasNitro = [](const CarControl& car) { return car.isNitro; };
    for (Hint hint : {Hint{"LeftTurnTutorial", Key::Left, Drives},
                      {"RightTurnTutorial", Key::Right, Drives},
                      {"NitroTutorial", Key::Up, HasNitro}}) {
        ASSERT_TRUE(GameRun::Until([&] { return Player::Sees(hint.name); })) << hint.name;
        GameRun::Wait(0.5f);
        EXPECT_EQ(Time::Scale(), 0);
        EXPECT_TRUE(Player::Sees(hint.name));
        Save(hint.name);
        if (hint.key == Key::Left) LooksThroughThePause(hint.name);
        Player::Press(hint.key);
        EXPECT_EQ(Time::Scale(), 1);
        EXPECT_TRUE(hint.isFollowed(*RaceController::Instance()->PlayerCar()->controlComp)) << hint.name;
        GameRun::Wait(0.5f);
        EXPECT_FALSE(Player::Sees(hint.name));
    }
    EXPECT_TRUE(Player::Sees("RaceRegular"));
    EXPECT_FALSE(Player::Sees("PauseButton"));

    // One swipe stands for both sides. The finger that made it and stays goes on with the drift, too.
    GlobalData::GameSettings->InputMode = CarInputMode::TouchSteer_SwipeOneND;
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("DriftTutorialRight"); }));
    GameRun::Wait(0.5f);
    Save("DriftTutorialRight");
    Player::Down(Vector2(240, 120));
    Player::Move(Vector2(240, 60));
    ASSERT_TRUE(GameRun::Until([] { return !Player::Sees("DriftTutorialRight"); }, 2));
    EXPECT_TRUE(RaceController::Instance()->PlayerCar()->controlComp->isDrifting);
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("DriftHoldRightTutorial"); }, 2));
    EXPECT_EQ(Player::Find("DriftHoldRightTutorial").Get<CanvasGroup>().alpha, 0);  // no flash of it
    ASSERT_TRUE(GameRun::Until([] { return !Player::Sees("DriftHoldRightTutorial"); }, 2));
    EXPECT_EQ(Time::Scale(), 1);
    Player::Up();
}

// For the car it is no new drift, and it must not wait for one.
TEST_F(RaceScreenTest, TutorialTakesADriftThatBeganAMomentBeforeItsHint) {
    struct Hold {
        Key first, second;
    };
    auto race = Describe(0);
    race->StartType = RaceStartType::Moving;
    Open(race);
    ASSERT_TRUE(Reaches(RacePhase::Go));
    GameRun::Wait(2);
    for (Hold keys : {Hold{Key::Right, Key::Down}, {Key::PadRightShoulder, Key::PadRightShoulder}}) {
        auto press = [&](InputEvent::Kind kind) {
            for (Key key : {keys.first, keys.second}) Input::Inject({.kind = kind, .key = key});
            GameRun::Wait(0.2f);
        };
        press(InputEvent::Kind::KeyDown);
        ResourcesManager::InstantiatePrefab(UiController::Instance()->Object(), "Ui/Tutorial/DriftTutorialRight");
        GameRun::Wait(0.5f);
        EXPECT_FALSE(Player::Sees("DriftTutorialRight"));
        EXPECT_EQ(Time::Scale(), 1);
        EXPECT_TRUE(RaceController::Instance()->PlayerCar()->controlComp->isDrifting);
        press(InputEvent::Kind::KeyUp);
        GameRun::Wait(2);
    }
}

TEST_F(RaceScreenTest, TutorialTakesAThumbThoughTheOtherOneStillRests) {
    auto race = Describe(0);
    race->StartType = RaceStartType::Moving;
    Open(race);
    ASSERT_TRUE(Reaches(RacePhase::Go));
    GameRun::Wait(2);
    auto right = [](InputEvent::Kind kind) {
        Input::Inject({.kind = kind, .finger = 2, .position = {240, 90}});
        GameRun::Wait(0.5f);
    };
    for (bool isThere : {false, true}) {  // before the hint
        SCOPED_TRACE(isThere);
        Player::Down(Vector2(80, 90));
        GameRun::Wait(0.5f);
        if (isThere) right(InputEvent::Kind::FingerDown);
        ResourcesManager::InstantiatePrefab(UiController::Instance()->Object(), "Ui/Tutorial/RightTurnTutorial");
        GameRun::Wait(0.5f);
        EXPECT_EQ(Time::Scale(), isThere);
        if (!isThere) right(InputEvent::Kind::FingerDown);
        EXPECT_EQ(Time::Scale(), 1);
        EXPECT_EQ(RaceController::Instance()->PlayerCar()->inputComp->steering, 1);
        right(InputEvent::Kind::FingerUp);
        Player::Up();
    }
}

// Who takes "up" for the gas holds it when the hint comes, and has pressed nothing new.
TEST_F(RaceScreenTest, TutorialTakesAHeldNitroKeyOnceItsHintCouldBeRead) {
    auto race = Describe(0);
    race->StartType = RaceStartType::Moving;
    Open(race);
    ASSERT_TRUE(Reaches(RacePhase::Go));
    Input::Inject({.kind = InputEvent::Kind::KeyDown, .key = Key::Up});
    CarControl& car = *RaceController::Instance()->PlayerCar()->controlComp;
    GameRun::Wait(0.2f);
    ASSERT_TRUE(GameRun::Until([&] { return !car.isNitro; }));
    car.GetCarModifier<NitroCarModifier>()->RestorePercents(1);
    ResourcesManager::InstantiatePrefab(UiController::Instance()->Object(), "Ui/Tutorial/NitroTutorial");
    GameRun::Wait(1);
    EXPECT_TRUE(Player::Sees("NitroTutorial"));
    GameRun::Wait(1);
    EXPECT_FALSE(Player::Sees("NitroTutorial"));
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_TRUE(car.isNitro);
    Input::Inject({.kind = InputEvent::Kind::KeyUp, .key = Key::Up});
}

TEST_F(RaceScreenTest, ThePlateOfARivalBehindLiesOnHisSideUnderNoButton) {
    auto race = Describe(1);
    race->StartType = RaceStartType::Moving;
    race->Members[1]->TimeOffset = -0.012f;
    Open(race);
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("MemberMarker/Group/Distance"); }));
    EXPECT_EQ(Player::Find("MemberMarker/Group/Plate/Number").Get<Label>().GetText(), "2");
    GameRun::Wait(1);
    EXPECT_GT(ParseInt(Player::Find("Place/Gap").Child(2).Get<Label>().GetText()), 5) << "metres";
    Vector3 rival =
        RaceController::Instance()->BotCars()[0]->sceneObject->Position() - Camera::Main()->Object().Position();
    ASSERT_LT(Dot(rival, Camera::Main()->Object().ForwardAxis()), 0);
    float aside = Dot(rival, Camera::Main()->Object().RightAxis());
    const Rect screen = RectTransform::Of(Player::Find("MemberMarker/Group/Plate")).ScreenRect();
    EXPECT_GT((screen.x + screen.width / 2 - Window::Width() / 2.f) * aside, 0);
    for (CarInputMode mode : {CarInputMode::ButtonsFull2, CarInputMode::ButtonsFull, CarInputMode::AccelSteer_ButtonsND,
                              CarInputMode::JoystickSteer_ButtonsND}) {
        SettingsManager::Change([&](GameSettings& settings) { settings.InputMode = mode; });
        GameRun::Wait(0.1f);
        const Rect plate = RectTransform::Of(Player::Find("MemberMarker/Group/Plate")).ScreenRect();
        int buttons = 0;
        for (auto* button : Scenes::FindAll<HeldButton>()) {
            const Rect other = RectTransform::Of(button->Object()).ScreenRect();
            ++buttons;
            EXPECT_TRUE(plate.Right() <= other.x || other.Right() <= plate.x || plate.y >= other.Top())
                << EnumToText(mode) << " " << button->Object().name;
        }
        EXPECT_GT(buttons, 0);
    }
}

TEST_F(RaceScreenTest, TheNitroButtonOfADragComesOnceAndKeepsToTheTopSpeed) {
    auto race = Describe(0);
    race->Type = RaceType::Drag;
    Open(race);
    Start();
    GameRun::Wait(1);
    auto& car = dynamic_cast<PlayerCarControl&>(*RaceController::Instance()->PlayerCar()->controlComp);
    auto nitro = car.GetCarModifier<NitroCarModifier>();
    const float seconds = nitro->ElapsedTime() * nitro->Percents();
    car.SetSpeed(car.carParams->speedMax);
    Player::Down("RaceDrag/NitroButton");
    ASSERT_TRUE(nitro->Enabled());
    Player::Up();
    Player::Press(Key::Up);  // it burns already
    for (; nitro->Enabled(); GameRun::Wait(0.1f)) EXPECT_LE(car.Speed(), car.carParams->speedMax);
    EXPECT_NEAR(car.totalNitroSeconds, seconds, 0.1f);
    GameRun::Wait(1);
    EXPECT_EQ(nitro->Percents(), 0);
}

// In the countdown, as after a false start, and at full gas.
TEST_F(RaceScreenTest, ACarThatWasLeftStopsSmoking) {
    for (RacePhase left : {RacePhase::Steady, RacePhase::Go}) {
        SCOPED_TRACE(EnumToText(left));
        auto race = Describe(0);
        race->Type = RaceType::Drag;
        Open(race);
        ASSERT_TRUE(GameRun::Until([left] {
            if (Phase() < RacePhase::Steady) Player::Press(Key::Space);
            return Phase() == left;
        }));
        if (left == RacePhase::Go) Player::Press(Key::Return);
        GameRun::Wait(1);
        auto smokes = [] {
            int puffs = Skidsmoke::Instance()->accelSmokeEmitter->Count();
            for (auto* exhaust : RaceController::Instance()->PlayerCar()->sceneObject->FindAll<NitroExaust>())
                puffs += exhaust->startingSmoke->Count();
            return puffs;
        };
        EXPECT_GT(smokes(), 0);
        UiController::Instance()->GetOpenedScreen<RaceScreenController>(ScreenType::Race)->CancelRace();
        ASSERT_TRUE(Reaches(RacePhase::AfterFinish));
        GameRun::Wait(3);
        EXPECT_EQ(smokes(), 0);
        Abandon();
    }
}

TEST_F(RaceScreenTest, NitroThatBurnsIsNotCalledFull) {
    auto race = Describe(0);
    race->StartType = RaceStartType::Moving;  // with little of it
    Open(race);
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("NitroGauge"); }));
    CarControl& car = *RaceController::Instance()->PlayerCar()->controlComp;
    car.GetCarModifier<NitroCarModifier>()->RestorePercents(1);
    GameRun::Wait(0.5f);
    const auto& isFull = Player::Find("NitroGauge/Full").Get<CanvasGroup>();
    EXPECT_EQ(isFull.alpha, 1);
    car.ActivateNitro();
    GameRun::Wait(0.5f);
    EXPECT_EQ(isFull.alpha, 0);
}

TEST_F(RaceScreenTest, WhoDrivesADragAloneIsComparedWithNobody) {
    auto race = Describe(0);
    race->Type = RaceType::Drag;
    Open(race);
    Start();
    GameRun::Wait(1);
    Save("RaceDrag_alone");
    EXPECT_TRUE(Player::Sees("RaceDrag/L2"));
    for (const char* other : {"Place", "L1", "L3", "L4"})
        EXPECT_FALSE(Player::Sees(std::string("RaceDrag/") + other)) << other;
}

TEST_F(RaceScreenTest, ADefeatTellsWhatItCostsAndWhatHelps) {
    auto card = New<CarCardData>();
    card->Id = "engine_DOVAVA_common";
    Profile().CarUpgradeCards = {card};
    auto race = Describe(1);
    Open(race);
    CarControl& car = *RaceController::Instance()->PlayerCar()->controlComp;
    car.isFinished = true;
    const int rating = Entry::CogWith(*race->PlayerMember()->CarData, {});
    auto lose = [&](RaceOrigin origin, int winsBefore, int stronger = 100) {
        race->Origin = origin;
        auto dialog = UiController::Instance()->ShowDialog<RaceLooseController>("RaceLoose");
        dialog->Initialize(race, RaceController::Instance()->CarsList(),
                           {.rating = rating, .winnersRating = rating + stronger}, {.winsBefore = winsBefore});
        GameRun::Wait(0.5f);
        return dialog;
    };
    auto dialog = lose(RaceOrigin::CrowdRaces, 3);
    EXPECT_TRUE(Player::Reads("Keep streak"));
    EXPECT_FALSE(Player::Reads("Choose cards"));
    dialog->Close(false);
    dialog = lose(RaceOrigin::PVP, 0);
    EXPECT_TRUE(Player::Reads("Choose cards before the race"));
    dialog->Close(false);
    dialog = lose(RaceOrigin::PVP, 0, 1);
    EXPECT_FALSE(Player::Reads("Choose cards")) << "his car would be too good for this rival";
    dialog->Close(false);
    race->PlayerMember()->CarData->UpgradeCards = {card->Id};
    lose(RaceOrigin::PVP, 0);
    EXPECT_FALSE(Player::Reads("Choose cards")) << "he did";
}

TEST_F(RaceScreenTest, NobodyIsAdvisedToOutgrowHisTournament) {
    auto race = Describe(1);
    race->Origin = RaceOrigin::Tournament;
    auto tournament = New<TournamentConfig>();
    race->MetaData = tournament;
    Open(race);
    RaceController::Instance()->PlayerCar()->controlComp->isFinished = true;
    const int rating = Entry::CogWith(*race->PlayerMember()->CarData, {});
    for (int limit : {2 * rating, rating + 99, rating}) {  // the second one binds him, but not the winner
        tournament->cogMax = limit;
        auto dialog = UiController::Instance()->ShowDialog<RaceLooseController>("RaceLoose");
        dialog->Initialize(race, RaceController::Instance()->CarsList(),
                           {.rating = rating, .winnersRating = rating + 100}, {});
        GameRun::Wait(0.5f);
        EXPECT_EQ(Player::Reads("a stronger car"), limit > rating + 99) << limit;
        dialog->Close(false);
        GameRun::Wait(0.5f);
    }
}

TEST_F(RaceScreenTest, ADefeatCostsNoMorePointsThanThereAre) {
    auto race = Describe(1);
    race->Origin = RaceOrigin::PVP;
    Open(race);
    for (auto& [held, shown] : std::map<int, std::string>{{20, "−5"}, {3, "−3"}, {0, ""}}) {
        UserProfileExtensions::SetResource(Profile(), ResourceIdConstants::PVP_POINTS, held);
        auto dialog = UiController::Instance()->ShowDialog<RaceLooseController>("RaceLoose");
        dialog->Initialize(race, RaceController::Instance()->CarsList(), {}, {.rating = -5});
        GameRun::Wait(2);
        ASSERT_TRUE(Player::Sees("RaceLoose/ResultRow"));
        EXPECT_EQ(Player::Sees("RaceLoose/League"), !shown.empty()) << held;
        if (!shown.empty()) EXPECT_TRUE(Player::Reads(shown)) << held;
        dialog->Close(false);
        GameRun::Wait(0.5f);
    }
}

}  // namespace
