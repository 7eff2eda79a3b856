#include <gtest/gtest.h>

#include <deque>

#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/scene/Loop.h"
#include "engine/sound/AudioSource.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/SettingsManager.h"
#include "game/hub/SelectChallengeDialogController.h"
#include "game/minigames/CarSelectionDonutsController.h"
#include "game/minigames/DonutsCarControl.h"
#include "game/minigames/DonutsMinigameController.h"
#include "game/minigames/DonutsScreenController.h"
#include "game/presentation/Skidsmoke.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/SplashScreenController.h"
#include "tests/support/GameRun.h"
#include "tests/support/Looks.h"
#include "tests/support/Player.h"

using namespace Engine;
using namespace Game;

namespace {

class DonutsTest : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    }
    static void Begin(const DonutsData& data) {
        UiController::Instance()->ShowScreen(ScreenType::Donuts, New<DonutsData>(data));
        ASSERT_TRUE(GameRun::Until([] { return Run().Phase() == RacePhase::Go; }));
    }
    static bool IsBelowTheMiddle() {
        const DonutsDrive& drive = Run().GetDonutsCarControl()->drive;
        return drive.tachometerAngle < drive.Needle(0.5f);
    }
    static void Play(const std::string& picture, const std::function<bool()>& wantsGas = IsBelowTheMiddle) {
        bool isHeld = false;
        for (int frames = 0; frames < 3000 && Run().Phase() == RacePhase::Go; ++frames) {
            bool wanted = wantsGas();
            if (wanted != isHeld) (isHeld = wanted) ? Player::Down("Gas") : Player::Up();
            Loop::Advance(0.03f);
            if (frames == 90 || frames == 130) Looks::Save("minigames/" + picture + std::to_string(frames));
        }
        if (isHeld) Player::Up();
        EXPECT_EQ(Run().Phase(), RacePhase::AfterFinish);
    }
    static DonutsMinigameController& Run() { return *DonutsMinigameController::Instance(); }
    GameRun run;
};

TEST_F(DonutsTest, AreWonByWhoKeepsTheNeedleInTheGreenRange) {
    Begin({.toWin = 3});
    Play("donuts_");
    EXPECT_EQ(Run().Donuts(), 3);
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("DonutsWin/Next"); }));
    GameRun::Wait(0.5f);
    Looks::Save("minigames/donuts_won");
    EXPECT_EQ(Profile().SeriesDonuts.Wins, 1);
    EXPECT_EQ(Profile().ChallengesProgress, 0);
    Player::Press("DonutsWin/Next");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
}

TEST_F(DonutsTest, SmokeAsMuchWhateverPicturesTake) {
    Begin({});
    DonutsDrive& drive = Run().GetDonutsCarControl()->drive;
    drive.dontFailed = true;
    auto puffsAt = [&](int pictures) {  // a second
        for (int i = 0; i < 2 * pictures; ++i) {
            drive.tachometerAngle = drive.Needle(0.5f);
            Loop::Advance(1 / static_cast<float>(pictures));
        }
        return static_cast<float>(Skidsmoke::Instance()->driftSmokeEmitter->Count());
    };
    const float usual = puffsAt(60);
    EXPECT_GT(usual, 50);
    for (int pictures : {12, 240}) EXPECT_NEAR(puffsAt(pictures), usual, usual / 6) << pictures;
}

TEST_F(DonutsTest, AreWonByABeginnerWhoOnlyDoesWhatHeReads) {
    Begin({});
    constexpr size_t Late = 11;  // frames, a third of a second
    std::deque<std::string> read;
    int frame = 0;
    Play("donuts_read_", [&] {
        read.push_back(ContextOf<DonutsScreenContext>(Player::Find("Donuts"))->Hint);
        if (read.size() > Late) read.pop_front();
        const bool isTap = ++frame % 8 < 4;
        return read.front() == "More gas: hold" || (read.front() != "Less gas: let go" && isTap);
    });
    EXPECT_EQ(Run().Donuts(), 5);
}

TEST_F(DonutsTest, WaitForWhoWentAwayBeforeTheyBegan) {
    SplashScreenController::Instance()->ShowByType(SplashScreenType::BLACK);
    GameRun::Wait(1);
    UiController::Instance()->ShowScreen(ScreenType::Donuts, New<DonutsData>());
    Input::Inject({.kind = InputEvent::Kind::Hide});
    EXPECT_TRUE(GameRun::Until([] { return Player::Sees("Pause/Resume"); }, 5));
    Input::Inject({.kind = InputEvent::Kind::Show});
}

TEST_F(DonutsTest, AreHeardAlsoWhenTheirCarIsBuiltAnewWhileItWaits) {
    UiController::Instance()->ShowScreen(ScreenType::Donuts);
    ASSERT_TRUE(GameRun::Until([] { return UiController::Instance()->GetCurrentScreen()->IsInit(); }));
    for (bool on : {false, true}) UiController::Instance()->GetCurrentScreen()->SetEnabled(on);
    GameRun::Wait(0.5f);
    float loudest = 0;
    for (auto* source : Run().Player()->sceneObject->FindAll<AudioSource>())
        loudest = std::max(loudest, source->volume);
    EXPECT_EQ(loudest, 1);
}

// From the hub to the prize and back to the challenges.
TEST_F(DonutsTest, AFigureEightOfAChallengeCountsWholeOnesAndPaysOnce) {
    UserProfileExtensions::AddResource(User(), {"xp", 300});
    Player::Press("ChallengesButton/Open");
    GameRun::Wait(0.5f);
    Looks::Save("minigames/challenges");
    const RaceChallengeButtonItemContext* chosen = nullptr;
    for (SceneObject* card : Player::Find("SelectChallenge/Challenges").Children()) {
        auto button = ContextOf<RaceChallengeButtonItemContext>(*card);
        if (button->Config().challengeType.starts_with("eight")) chosen = &*button, card->name = "Eight";
    }
    ASSERT_TRUE(chosen);
    const ChallengeConfig* challenge = &chosen->Config();
    Player::Press("Eight");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Donuts) && Run().Phase() == RacePhase::Go; }));
    EXPECT_EQ(Run().Donuts(), 0);
    Play("eight_");
    EXPECT_EQ(Run().Donuts(), Run().Data().toWin);
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("DonutsWin/Next"); }));
    EXPECT_EQ(Profile().ChallengesProgress, 1);  // whatever the player does now
    EXPECT_TRUE(Profile().ChallengesComplete == List<int>{challenge->id});
    Player::Press("DonutsWin/Next");
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("Rewards"); }));
    GameRun::Wait(0.5f);
    Looks::Save("minigames/eight_prize");
    SettingsManager::Change([](auto& settings) { settings.Language = LocalizationManager::Russian; });
    Player::Press("Rewards/Ok");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    GameRun::Wait(0.5f);
    Looks::Save("minigames/challenge_done");
    EXPECT_TRUE(Player::Reads("Испытания 1/5"));
    EXPECT_TRUE(Player::Reads("Восьмёрка")) << "the language was changed meanwhile";
}

TEST_F(DonutsTest, GoOnForWhoDoesAsTheyTellHimAndWaitForHimAfterAPause) {
    UiController::Instance()->ShowScreen(ScreenType::Donuts, New<DonutsData>());
    ASSERT_TRUE(GameRun::Until([] { return Player::Reads("to keep the needle"); }));
    auto tap = [] {
        Player::Down(Vector2(240, 90)), GameRun::Wait(0.12f);
        Player::Up(), GameRun::Wait(0.12f);
    };
    while (Run().Phase() != RacePhase::Go) tap();  // nothing hears him yet
    Looks::Save("minigames/donuts_tap");
    for (int i = 0; i < 5; ++i) tap();
    const DonutsDrive& drive = Run().GetDonutsCarControl()->drive;
    EXPECT_GT(drive.speed, DonutsDrive::SPEED_MAX);
    Player::Down("Gas"), GameRun::Wait(0.3f);
    Player::Up();
    EXPECT_TRUE(Player::Reads("Less gas: let go"));
    Player::Press("PauseButton");
    GameRun::Wait(0.5f);
    const float needle = drive.tachometerAngle;
    Player::Press("Pause/Resume");
    GameRun::Wait(2);
    Player::Press(Key::Escape);
    GameRun::Wait(0.5f);
    ASSERT_TRUE(Player::Sees("Pause/Resume")) << "this key gives no gas";
    Player::Press("Pause/Resume");
    GameRun::Wait(0.5f);
    EXPECT_TRUE(Player::Reads("to keep the needle")) << "letting go would never end the pause";
    EXPECT_EQ(drive.tachometerAngle, needle);
    tap();
    EXPECT_NE(drive.tachometerAngle, needle);
    EXPECT_EQ(Run().Phase(), RacePhase::Go);
    Input::Inject({.kind = InputEvent::Kind::Hide});
    GameRun::Wait(0.3f);
    Input::Inject({.kind = InputEvent::Kind::Show});
    GameRun::Wait(0.3f);
    Player::Press("Pause/Resume");
    GameRun::Wait(0.2f);
    tap();
    EXPECT_FALSE(Player::Sees("Pause/Resume")) << "who comes back and drives on at once gives gas";
}

TEST_F(DonutsTest, AreLostByWhoLetsGoAndHearWhy) {
    Begin({});
    Player::Press("Gas");
    GameRun::Wait(0.8f);
    EXPECT_TRUE(Player::Reads("More gas: hold"));
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("DonutsLoose/Next"); }, 10));
    Player::Press(Key::Space);  // gas
    GameRun::Wait(0.5f);
    EXPECT_TRUE(Player::Reads("No gas for too long"));
    Looks::Save("minigames/donuts_lost");
    EXPECT_EQ(Profile().SeriesDonuts.Wins, 0);
}

TEST_F(DonutsTest, TheActiveCarSpinsAtOnceAndAnotherOneWhereItIsChosen) {
    Ptr<CarData> second = CarBuilding::ToCarData(*GlobalData::Configurations->Cars[3]);
    second->IsActive = true;
    User().Cars.push_back(second);
    Profile().SeriesDonuts.Wins = 7;  // where the last stage is a figure eight
    const std::string before = Profile().ActiveCarModel;
    Player::Press("Choose");
    GameRun::Wait(0.5f);
    Looks::Save("minigames/select_race");
    Player::Press("SelectRace/Donuts");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Donuts) && Run().Phase() == RacePhase::Go; }));
    EXPECT_EQ(Run().Data().type, DonutsType::OnePoint);
    EXPECT_EQ(Run().Data().toWin, 5);
    EXPECT_EQ(Run().Description().PlayerMember()->CarData->Model, before);

    UiController::Instance()->ShowScreen(ScreenType::Map);
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    UiController::Instance()->ShowScreen(ScreenType::CarSelectionDonuts);
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::CarSelectionDonuts); }));
    GameRun::Wait(1);
    Looks::Save("minigames/donuts_cars");
    for (SceneObject* card : Player::Find("CarSelectionDonuts/Cars").Children())
        if (ContextOf<CarSelectionDonutsItem>(*card)->Source == second) card->name = "Wanted";
    Player::Press("Wanted");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Donuts); }));
    EXPECT_EQ(Run().Description().PlayerMember()->CarData->Model, second->Model);
    EXPECT_EQ(Run().Data().type, DonutsType::TwoPoints);
    EXPECT_EQ(Profile().ActiveCarModel, before);
}

}  // namespace
