#include "game/debug/WorkbenchController.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <memory>

#include "engine/files/JsonFile.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "game/car/RaceRun.h"
#include "game/competition/LeadersBoardDialogController.h"
#include "game/data/GlobalData.h"
#include "game/debug/BenchPageController.h"
#include "game/debug/BenchmarkCounterController.h"
#include "game/debug/DebugTools.h"
#include "game/debug/DebugTrackScreenController.h"
#include "game/debug/PrerenderPanelController.h"
#include "game/debug/TestAccounts.h"
#include "game/frame/Console.h"
#include "game/frame/SettingsManager.h"
#include "game/race/RaceController.h"
#include "game/rules/MinigameData.h"
#include "game/rules/RaceGenerators.h"
#include "game/start/UserShedulledUpdatesManager.h"
#include "tests/support/GameRun.h"
#include "tests/support/Looks.h"
#include "tests/support/Player.h"

using namespace Game;

namespace {

// In the hub, in debug mode. The tests follow each other in one game.
class Workbench : public testing::Test {
protected:
    void SetUp() override {
        if (run && GameRun::IsOn(ScreenType::Map)) return;
        run.reset();
        run = std::make_unique<GameRun>();
        ASSERT_TRUE(GameRun::ToHub());
        Profile().TutorialProgress = TutorialStage::COMPLETED;
        GlobalData::IsDebug = true;
    }
    static void TearDownTestSuite() {
        GlobalData::IsDebug = false;
        run.reset();
    }

    static bool Arrives(ScreenType screen) {
        return GameRun::Until([=] { return GameRun::IsOn(screen); });
    }
    static void Press(const std::string& path) {
        Player::Press(path);
        Player::Wait(0.3f);
        ++presses;
    }
    static void Picture(const std::string& name) {
        GameRun::Wait(0.7f);
        Looks::Save("workbench/" + name);
    }
    // The row of a tool or an option, by what it says.
    static void Choose(const std::string& text) {
        for (Label* label : Scenes::FindAll<Label>()) {
            auto* row = label->GetText() == text ? label->FindInParents<Selectable>() : nullptr;
            if (!row) continue;
            Ref<SceneObject> object = row->Object();
            std::string name = std::exchange(object->name, "Wanted");
            Press("Wanted");
            if (object) object->name = name;
            return;
        }
        FAIL() << "nothing says " << text;
    }
    static void OpenTool(const std::string& text) {
        Player::Press(Key::F10);
        ++presses;
        Player::Wait(0.5f);
        Choose(text);
    }

    static inline int presses = 0;
    static inline std::unique_ptr<GameRun> run;
};

}  // namespace

TEST_F(Workbench, StartsAnyRaceWithinTenPressesAndComesBackToItsSetUp) {
    Player::Press(Key::F10);
    Picture("1-tools");
    Player::Press(Key::F10);
    Player::Wait(0.5f);
    ASSERT_FALSE(Player::Sees("Workbench"));

    presses = 0;
    OpenTool("Race set-up");
    ASSERT_TRUE(GameRun::IsOn(ScreenType::DebugTrack));
    Press("Road/Value");
    Choose("highfell_1");
    Press("Goal/Value");
    Choose("slalom,5");
    Picture("2-race-set-up");
    Press("DebugTrack/Start");
    Picture("3-car-of-the-race");
    Press("RaceCarSelection/Run");
    EXPECT_LE(presses, 10);
    ASSERT_TRUE(Arrives(ScreenType::Race));
    const RaceData& race = *RaceController::Instance()->RaceData();
    EXPECT_EQ(race.Track->Road, "highfell_1");
    EXPECT_EQ(race.Goal.Type, RaceGoalType::SlalomScore);
    EXPECT_EQ(race.Members.Count(), 4);
    GameRun::Wait(4);
    Picture("4-race");

    ASSERT_TRUE(GameRun::Until([] { return RaceController::Instance()->Phase() == RacePhase::Ready; }));
    OpenTool("Start too early");
    Player::Press(Key::Space);
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Next"); }));
    Player::Wait(1);
    Player::Press("RaceLoose/Next");
    ASSERT_TRUE(Arrives(ScreenType::DebugTrack));
    EXPECT_TRUE(Player::Reads("slalom,5"));
    Player::Press("DebugTrack/Back");
    EXPECT_TRUE(Arrives(ScreenType::Map));
}

// Its car never gets going.
TEST_F(Workbench, AFalseStartEndsABrakeRaceToo) {
    Ptr<CarData> car = User().Cars[0];
    UiController::Instance()->ShowScreen(ScreenType::BrakeMinigame, New<BrakeRacesData>(BrakeRacesData{.car = car}));
    ASSERT_TRUE(Arrives(ScreenType::BrakeMinigame));
    ASSERT_TRUE(GameRun::Until([] { return RaceRun::Current()->Phase() == RacePhase::Ready; }));
    OpenTool("Start too early");
    Player::Press(Key::Space);
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Next"); }));
    EXPECT_TRUE(Player::Reads("False start"));
    Player::Wait(1);
    Player::Press("RaceLoose/Next");
    EXPECT_TRUE(Arrives(ScreenType::Map));
}

TEST_F(Workbench, ItsListFollowsTheGame) {
    Player::Press(Key::F10);
    Player::Wait(0.5f);
    EXPECT_TRUE(Player::Reads("Intro pictures"));
    UiController::Instance()->ShowScreen(ScreenType::Race, RaceGenerators::GenerateRaceTutorial(User().Cars[0]));
    ASSERT_TRUE(Arrives(ScreenType::Race));
    EXPECT_FALSE(Player::Reads("Intro pictures")) << "they are made in the hub";
    EXPECT_TRUE(Player::Reads("Lines of the road"));
    Picture("beside-a-race");
    Player::Press(Key::F10);
    Player::Wait(0.5f);
    EXPECT_FALSE(Player::Sees("Workbench"));
}

TEST_F(Workbench, OpensAndClosesWhileARaceIsPaused) {
    UiController::Instance()->ShowScreen(ScreenType::Race, RaceGenerators::GenerateRaceTutorial(User().Cars[0]));
    ASSERT_TRUE(Arrives(ScreenType::Race));
    ASSERT_TRUE(GameRun::Until([] { return RaceController::Instance()->Phase() == RacePhase::Go; }));
    RaceController::Instance()->Pause();
    Player::Press(Key::F10);
    Player::Wait(0.5f);
    Picture("in-a-pause");
    EXPECT_NEAR(Player::PlaceOf("Workbench/Middle").y, Player::PlaceOf("Workbench").y, 1);
    Press("Workbench/Close");
    Player::Wait(0.5f);
    EXPECT_FALSE(Player::Sees("Workbench"));
}

// Somebody may write the file by hand.
TEST_F(Workbench, ABrokenRaceSetUpGivesTheUsualOne) {
    std::ofstream(GameRun::Folder() + "DebugRaceData") << "{\"members\": [{\"Enabled\": tru";
    OpenTool("Race set-up");
    ASSERT_TRUE(GameRun::IsOn(ScreenType::DebugTrack));
    EXPECT_EQ(Player::Find("DebugTrack").FindAll<DebugRaceMemberRow>().size(), 4u);
}

TEST_F(Workbench, EveryToolOpensWithoutAFault) {
    std::string problems;
    int callback = Log::AddCallback([&](auto& text, auto&, Log::Type type) {
        if (type != Log::Type::Log) problems += text + "\n";
    });
    for (const WorkbenchTool& tool : WorkbenchTools()) {
        std::string name = tool.text;
        if (name == "workbench_duel" || (tool.works && !tool.works())) continue;  // a duel is a race like any other
        tool.run();
        Picture(name);
        for (auto* dialog : Scenes::FindAll<DialogController>()) dialog->Close(false);
        if (Player::Sees("Screenshot")) Player::Press("Screenshot");
        if (tool.isOn && tool.isOn()) tool.run();
        if (!GameRun::IsOn(ScreenType::Map)) Player::Press("Back");
        ASSERT_TRUE(Arrives(ScreenType::Map)) << name;
        Player::Wait(0.2f);
        EXPECT_EQ(std::exchange(problems, ""), "") << name;
    }
    Log::RemoveCallback(callback);
}

TEST_F(Workbench, AButtonThatIsOffBringsTheLatePicture) {
    UiController::Instance()->ShowDialog("Widgets");
    Player::Wait(0.3f);
    auto& picture = Player::Find("Widgets/Late").Get<RawImage>();
    EXPECT_FALSE(picture.texture);
    Press("Widgets/Off");
    EXPECT_TRUE(picture.texture);
    Picture("widgets-late");
    Press("Widgets/Close");
}

TEST_F(Workbench, TheGameServicesShowTheirOwnLeaderboard) {
    TestAccounts::Switch();
    Console::SetRecording(true);
    LeadersBoardDialogController::Open(EnumLeadersTab::LeaguePoints);
    Picture("leaderboard-services");
    Press("LeadersBoard/Services");
    std::string asked = Console::GetFullConsoleLog().back().Text;
    Console::SetRecording(false);
    EXPECT_NE(asked.find("leaderboards"), asked.npos) << asked;
    Press("LeadersBoard/Close");
    TestAccounts::Switch();
}

TEST_F(Workbench, NothingOfItStaysOnWithoutDebugMode) {
    auto countOn = [] {
        return std::ranges::count_if(WorkbenchTools(), [](auto& tool) { return tool.isOn && tool.isOn(); });
    };
    for (const WorkbenchTool& tool : WorkbenchTools())
        if (tool.isOn && (!tool.works || tool.works())) tool.run();
    SettingsManager::Instance()->SetDebugLog(true);
    EXPECT_EQ(countOn(), 4);
    DebugTools::LeaveMode();
    EXPECT_EQ(countOn(), 0);
    EXPECT_FALSE(SettingsManager::Instance()->DebugLog);
    GlobalData::IsDebug = true;
}

TEST_F(Workbench, TheBenchmarkCountsAndGivesTheSettingsBack) {
    Ptr<GameSettings> players = GlobalData::GameSettings;
    players->MuteSounds = true;
    OpenTool("Benchmark and bench");
    ASSERT_TRUE(GameRun::IsOn(ScreenType::Benchmark));
    Picture("5-benchmark-options");
    Press("Presets/Low");
    Press("Cars/AddBot");
    Press("Benchmark/Start");
    ASSERT_TRUE(GameRun::Until([] { return BenchmarkCounterController::IsInstantiated(); }));
    GameRun::Wait(2);
    Vector3 from = Camera::Main()->Object().Position();
    GameRun::Wait(1);
    EXPECT_GT(Distance(Camera::Main()->Object().Position(), from), 0.1f) << "metres of its flight";
    EXPECT_FALSE(GlobalData::GameSettings->MuteSounds) << "as for every player";
    Picture("5-benchmark");
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("Message"); }));
    EXPECT_EQ(GlobalData::GameSettings, players);
    // The mixer follows his settings again and outlives this game.
    SettingsManager::Change([](GameSettings& settings) { settings.MuteSounds = false; });
    EXPECT_FALSE(Player::Reads("Update count: 0"));
    Picture("6-benchmark-result");
}

TEST_F(Workbench, TheBenchShowsACarAndWhatIsTriedOnIt) {
    OpenTool("Benchmark and bench");
    Press("Benchmark/Bench");
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("BenchPageController") || Player::Sees("Side"); }));
    GameRun::Wait(1);
    Picture("7-bench");
    Press("Side/Boxes");
    Picture("8-guide-lines");
    Press("Side/Paint");
    Picture("8-painted");
    Press("Side/Mesh");
    EXPECT_TRUE(Player::Reads("KB"));
    auto& bench = *Scenes::FindFirst<BenchPageController>();
    for (int material = 1; material <= 4; ++material) {
        bench.materials->Select(material);
        Picture("8-material-" + std::to_string(material));
    }
    bench.materials->Select(0);
    bench.OnRims(0);
    Picture("8-small-rims");
    bench.OnRims(1);
    Picture("8-large-rims");
    Press("Side/Photograph");
    Picture("8-small-pictures");
    Press("Side/SixCars");
    Picture("9-six-cars");
}

TEST_F(Workbench, AMovedCarOfAnIntroPictureIsThereInTheGame) {
    auto roots = Resources::Roots();
    auto content = roots;
    content.insert(content.begin(), GameRun::Folder() + "content");
    std::filesystem::create_directories(content[0] + "/Cameras");
    auto asset = ReadJsonFile<PrerenderSpawnerDataAsset>("Cameras/RaceIntro");
    asset.prerenders[0].templates = {{.templateName = "Prefabs/Stage/DonutsPoint", .position = {3, 0, 0}}};
    std::ofstream(content[0] + "/Cameras/RaceIntro.json") << ToJson(asset);
    Resources::SetRoots(content);

    PrerenderPanelController::Open();
    Picture("10-intro-picture");
    auto& editor = *Scenes::FindFirst<PrerenderEditorController>();
    ASSERT_GE(editor.prerender->cars.Count(), 1);
    EXPECT_FALSE(UserShedulledUpdatesManager::Instance()->IsRunning()) << "no new day opens dialogs above the editor";
    editor.prerender->cars[0]->sceneObject->SetLocalPosition({1, 0, 2});
    const float view = editor.Edited().cameraFOV;
    Press("PrerenderEditor/Read");
    EXPECT_EQ(editor.Edited().cameraFOV, view);
    editor.prerender->camera->fieldOfView += 10;  // as the flying camera's wheel does
    Press("PrerenderEditor/Read");
    auto& panel = *Scenes::FindFirst<PrerenderPanelController>();
    panel.parts->Select(2);  // after the whole and its one car
    auto& rows = ContextOf<PrerenderPanelContext>(panel.Object())->Fields;
    rows[0]->SetValue("Prefabs/Nothing");
    rows[1]->SetValue("-3 0 1");
    Picture("10-intro-object");
    Press("PrerenderEditor/Save");
    auto saved = ReadJsonFile<PrerenderSpawnerDataAsset>("Cameras/RaceIntro");
    EXPECT_EQ(saved.prerenders[0].transforms[0].position, Vector3(1, 0, 2));
    EXPECT_GT(saved.prerenders[0].cameraFOV, view + 5);
    EXPECT_EQ(saved.prerenders[0].templates[0].templateName, "Prefabs/Stage/DonutsPoint") << "the other doesn't exist";
    EXPECT_EQ(saved.prerenders[0].templates[0].position, Vector3(-3, 0, 1));
    EXPECT_EQ(saved.prerenders.size(), editor.assetTemporary.prerenders.size());
    Press("PrerenderEditor/Close");
    EXPECT_TRUE(Arrives(ScreenType::Map));
    EXPECT_TRUE(UserShedulledUpdatesManager::Instance()->IsRunning());
    Resources::SetRoots(roots);
}
