#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/Format.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/draw/Window.h"
#include "engine/files/Resources.h"
#include "game/camera/MenuCamera.h"
#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/data/SecurityUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/Autoraces.h"
#include "game/rules/TestDrives.h"
#include "game/ui/SplashScreenController.h"
#include "tests/support/Career.h"
#include "tests/support/GameRun.h"
#include "tests/support/Looks.h"
#include "tests/support/Player.h"

using namespace Game;

namespace {

// A way from the hub: what the player presses, what he sees then, and what he presses to come back.
struct Door {
    const char* name;
    std::vector<const char*> way;
    const char* opens;
    std::vector<const char*> back;
};

const Door Doors[] = {
    {"races", {"Map/Choose"}, "SelectRace", {"SelectRace/Close"}},
    {"tournaments",
     {"Map/Choose", "SelectRace/Tournaments"},
     "SelectTournament",
     {"SelectTournament/Close", "SelectRace/Close"}},
    {"league-of-races",
     {"Map/Choose", "SelectRace/Leagues"},
     "LeaguesInfoDialog",
     {"LeaguesInfoDialog/Close", "SelectRace/Close"}},
    {"testdrive", {"Map/Choose", "SelectRace/Testdrive"}, "Testdrive", {"Testdrive/Back"}},
    {"kind-of-race", {"Start/Kind"}, "SelectRaceOnly", {"SelectRaceOnly/Close"}},
    {"no-autopilot", {"Start/Auto"}, "AutopilotTicketAlert", {"AutopilotTicketAlert/Close"}},
    {"settings", {"ProfileAndLeaguePanel/Settings"}, "UserProfile", {"UserProfile/Close"}},
    {"league", {"ProfileAndLeaguePanel/League"}, "LeaguesInfoDialog", {"LeaguesInfoDialog/Close"}},
    {"path-to-glory",
     {"ProfileAndLeaguePanel/League", "LeaguesInfoDialog/ToPath"},
     "LeaguesInfoDialog",
     {"LeaguesInfoDialog/Close"}},
    {"market", {"CurrencyPanel/OpenMarket"}, "Frame/Purse", {"Frame/Close"}},
    {"silver", {"CurrencyPanel/Silver"}, "Frame/Purse", {"Frame/Close"}},
    {"gold", {"CurrencyPanel/Gold"}, "Frame/Purse", {"Frame/Close"}},
    {"daily-wins", {"HubEvents/Wins"}, "MarketCrateInfo", {"MarketCrateInfo/Close"}},
    {"lucky-chips", {"HubEvents/Chips"}, "EventLuckyChipsInfo", {"EventLuckyChipsInfo/Close"}},
    {"crown", {"CrateSlots/Crown"}, "CrateMissions", {"CrateMissions/Close"}},
    {"cards", {"Map/AllCards"}, "CardsInventory", {"CardsInventory/Close"}},
    {"tab-cars", {"NavigationPanel/Cars"}, "CarList", {"CarList/Close"}},
    {"tab-missions", {"NavigationPanel/Missions"}, "QuestMissions", {"QuestMissions/Close"}},
    {"achievements",
     {"NavigationPanel/Missions", "QuestMissions/ToAchievements"},
     "Achievements",
     {"Achievements/Close", "QuestMissions/Close"}},
    {"task",
     {"NavigationPanel/Missions", "QuestMissions/TaskRow/Choose"},
     "CarPicker",
     {"CarPicker/Close", "QuestMissions/Close"}},
    {"contracts",
     {"NavigationPanel/Missions", "QuestMissions/ToContracts"},
     "Contracts",
     {"Contracts/Back", "QuestMissions/Close"}},
    {"tab-market", {"NavigationPanel/Market"}, "Frame/Purse", {"Frame/Close"}},
    {"tab-profile", {"NavigationPanel/Profile"}, "UserProfile", {"UserProfile/Close"}},
    {"garage", {"Map/Garage"}, "GarageWithCarlist", {"GarageWithCarlist/Back"}},
    {"garage-of-one-car", {"NavigationPanel/Cars", "CarList/Own/Car"}, "Garage", {"Garage/Back"}},
    {"ranks",
     {"Map/Garage", "GarageWithCarlist/Rank"},
     "RanksInfoDialog",
     {"RanksInfoDialog/Close", "GarageWithCarlist/Back"}},
    {"tour",
     {"Map/Garage", "GarageWithCarlist/Rank", "RanksInfoDialog/ToTour"},
     "RanksInfoDialog",
     {"RanksInfoDialog/Close", "GarageWithCarlist/Back"}},
    {"show-mode", {"Map/Garage", "GarageWithCarlist/Look"}, "Show", {"Show/Done", "GarageWithCarlist/Back"}},
    {"upgrades", {"Rating/Upgrade"}, "CarUpgradeCards", {"CarUpgradeCards/Home"}},
    {"slot", {"Rating/Slots/HubSlot/Open"}, "CarUpgradeCards", {"CarUpgradeCards/Home"}},
    {"star", {"Rating/Blueprints/Press"}, "CarStarsUpgradeInfoDialog", {"CarStarsUpgradeInfoDialog/Close"}},
    {"styling", {"Map/Styling"}, "Style", {"Style/Home"}},
    {"body-paint", {"Map/Styling", "Style/Body"}, "StyleBodyPaint", {"StyleBodyPaint/Home"}},
    {"wheels", {"Map/Styling", "Style/Wheels"}, "StyleWheels", {"StyleWheels/Home"}},
    {"bumpers", {"Map/Styling", "Style/Bumpers"}, "StyleParts", {"StyleParts/Back", "Style/Home"}},
    {"vinyl-sets", {"Map/Styling", "Style/Vinyls"}, "PackItem", {"VinylsPacks/PacksBack", "Style/Home"}},
    {"vinyls", {"Map/Styling", "Style/Decals"}, "StyleDecals", {"StyleDecals/Home"}},
    {"new-vinyl",
     {"Map/Styling", "Style/Decals", "StyleDecals/Add", "NewVinyls/VinylItem/Plate"},
     "StyleDecals/Mirror",
     {"StyleDecals/Home"}},
    {"vinyl-of-a-side",
     {"Map/Styling", "Style/Decals", "StyleDecals/BySide", "VinylsPanel/SideLeft", "Slots/VinylItem/Plate",
      "SideItems/VinylItem/Plate"},
     "VinylsPanel/Copy",
     {"StyleDecals/Home"}},
    {"compete", {"CompeteButton/Open"}, "Compete", {"Compete/Close"}},
    {"championships",
     {"CompeteButton/Open", "Compete/Championship"},
     "ChampionshipDialog",
     {"ChampionshipDialog/Close", "Compete/Close"}},
    {"duels", {"CompeteButton/Open", "Compete/Duels"}, "PvPrivals", {"PvPrivals/Close", "Compete/Close"}},
    {"leaders", {"CompeteButton/Open", "Compete/Leaders"}, "LeadersBoard", {"LeadersBoard/Close", "Compete/Close"}},
    {"challenges", {"ChallengesButton/Open"}, "SelectChallenge", {"SelectChallenge/Close"}},
    {"league-crate", {"Statics/Magic/Filling"}, "LeagueCrateStaticInfo", {"LeagueCrateStaticInfo/Close"}},
    {"car-to-win", {"NavigationPanel/Cars", "CarList/Others/Car"}, "Garage", {"Garage/Back"}},
    {"showcase", {"Map/Stage"}, "Showcase", {"Showcase/Back"}},
};

bool IsCalm() { return !SplashScreenController::Instance()->IsActive(); }

// A usual screen, a long phone, a tablet.
const List<Vector2> UsualForm = {{1280, 720}}, AllForms = {{1280, 720}, {1000, 450}, {1000, 750}};

void LookAt(const List<Vector2>& forms, const std::string& name) {
    for (Vector2 form : forms) {
        Window::Resize(static_cast<int>(form.x), static_cast<int>(form.y));
        Player::Wait(0.1f);
        std::string seen = form.y == 720 ? name : Format("{0}-{1}", name, static_cast<int>(form.y));
        Looks::Save(seen);
        Looks::Check(UiController::Instance()->Object(), seen);
    }
    if (forms.Count() == 1) return;
    Window::Resize(1280, 720);
    Player::Wait(0.1f);
}

void GoThroughAll(const std::string& run, const List<Vector2>& forms, Log::Type allowed = Log::Type::Log) {
    std::string problems;
    int listener = Log::AddCallback([&](auto& text, auto&, Log::Type type) {
        if (type != Log::Type::Log && type != allowed) problems += text + "\n";
    });
    // Who has no ticket reads the longer texts.
    for (const ResourceItem& ticket : {Autoraces::GetPrice(), TestDrives::GetPrice()})
        Profile().Resources[ticket.Id] = 0;
    GameRun::Wait(1);  // the tabs slide in
    LookAt(forms, run + "/hub");
    const auto& cars = User().Cars;
    for (const Door& door : Doors) {
        SCOPED_TRACE(run + "/" + door.name);
        if (door.name == std::string("car-to-win") && cars.Count() == GlobalData::Configurations->Cars.Count())
            continue;
        auto press = [](const char* path) {
            const bool isFlying = MenuCamera::IsInstantiated() && MenuCamera::Instance()->IsFlying();
            if (isFlying && path == std::string("Map/Stage")) {  // the first touch only ends the hub's flight
                Player::Press(path);
                GameRun::Wait(0.6f);
            }
            Player::Press(path);
            GameRun::Wait(0.6f);
            EXPECT_TRUE(GameRun::Until(IsCalm));
        };
        try {
            for (const char* path : door.way) press(path);
            EXPECT_TRUE(GameRun::Until([&] { return Player::Sees(door.opens); }, 5));
            GameRun::Wait(0.4f);
            LookAt(forms, run + "/" + door.name);
            for (const char* path : door.back) press(path);
        } catch (const std::exception& error) {
            ADD_FAILURE() << error.what();
        }
        EXPECT_EQ(std::exchange(problems, ""), "");
        if (GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }, 5)) continue;
        ADD_FAILURE() << "no way back";
        UiController::Instance()->ShowScreen(ScreenType::Map, {}, false);
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    }
    Log::RemoveCallback(listener);
}

void Speak(int language) {
    ASSERT_TRUE(GameRun::Until([] { return GlobalData::GameSettings != nullptr; }));
    GlobalData::GameSettings->Language = language;
    LocalizationManager::Initialize(language);
}

void WalkAsNewPlayer(int language, const char* pictures) {
    GameRun run;
    Speak(language);
    ASSERT_TRUE(GameRun::ToHub());
    Profile().TutorialProgress = TutorialStage::COMPLETED;
    EventManager::DispatchEvent(EventTypeConstants::CAR_TECH_UPDATED);
    GoThroughAll(pictures, language == LocalizationManager::Russian ? AllForms : UsualForm);  // the longer texts
}

void WalkWithOlderSave(int language, const char* pictures) {
    std::filesystem::remove_all(GameRun::Folder());
    std::filesystem::create_directories(GameRun::Folder());
    std::filesystem::copy(SOURCE_FOLDER "/tests/content/Saves/two-races.save", GameRun::Folder() + "profile.save");
    GameRun run(GameRun::Data::Kept);
    Speak(language);
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    Profile().SeasonRecords = {};  // once that season is over, its prize would lie over the doors
    GoThroughAll(pictures, UsualForm);
}

}  // namespace

// Suites of their own, so that they can run side by side.
TEST(Doors, AllOfTheHubLeadSomewhereAndBack) { WalkAsNewPlayer(LocalizationManager::English, "doors/en"); }
TEST(DoorsInRussian, AllOfTheHubLeadSomewhereAndBack) { WalkAsNewPlayer(LocalizationManager::Russian, "doors/ru"); }
TEST(DoorsOfAnOlderSave, AllOpen) { WalkWithOlderSave(LocalizationManager::English, "doors/old-en"); }
TEST(DoorsOfAnOlderSaveInRussian, AllOpen) { WalkWithOlderSave(LocalizationManager::Russian, "doors/old-ru"); }

// Who has everything: the last league, the highest level, all cars and cards as good as they get.
TEST(DoorsOfAVeteran, AllOpen) {
    GameRun run;
    Speak(LocalizationManager::Russian);
    ASSERT_TRUE(GameRun::ToHub());
    Career::Reach(GlobalData::Configurations->Levels.Count());
    GameRun::Wait(2);
    GoThroughAll("doors/veteran", {{1000, 450}});
}

// What the game ships, without lists that screens ask for.
TEST(DoorsWithGaps, OpenWithoutWhatTheMissingRowsWouldTell) {
    GameRun run;
    Speak(LocalizationManager::English);
    ASSERT_TRUE(GameRun::ToHub());
    Profile().TutorialProgress = TutorialStage::COMPLETED;
    auto* shipped = Resources::Find(ResourceKind::Data, GlobalSettings::PATH_CONFIG_INBUILD);
    auto all = FromJson<Configurations>(
        SecurityUtils::DecryptConfiguration(Resources::Read(*shipped), GlobalSettings::Keys().Configuration));
    auto empty = [](auto&... lists) { (lists.clear(), ...); };
    empty(all.CarUpgradeCardsCombo, all.CarTechLevels, all.CarTuningRewards, all.CarRacingRewards, all.CarClasses,
          all.CarLevels, all.Brands, all.RaceModes, all.PathToGlory, all.TestDrive, all.Challenge, all.Tournament,
          all.Championship, all.MissionsSponsored, all.ResourcesRecharge, all.Stance, all.LuckyCars, all.Quests,
          all.Boosters);
    GlobalData::Configurations = Configurations::Load(ToJson(all));
    EventManager::DispatchEvent(EventTypeConstants::CAR_TECH_UPDATED);
    GoThroughAll("doors/gaps", UsualForm, Log::Type::Warning);
}
