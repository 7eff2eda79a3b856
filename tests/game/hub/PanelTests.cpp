#include <gmock/gmock.h>

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/TextTools.h"
#include "engine/draw/Window.h"
#include "engine/files/Resources.h"
#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "game/data/GlobalData.h"
#include "game/economy/CurrencyPanelController.h"
#include "game/economy/MarketController.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/garage/CarPlaceShowOnlyController.h"
#include "game/hub/LeagueInfoPanelController.h"
#include "game/hub/LeaguesInfoDialogController.h"
#include "game/hub/NavigationPanelController.h"
#include "game/hub/ProfileAndLeaguePanelController.h"
#include "game/hub/SelectRaceDialogContext.h"
#include "game/hub/TopPanelController.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarContextManager.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/RaceRewardGenerators.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/UiController.h"
#include "tests/support/Looks.h"
#include "tests/support/Player.h"

using namespace Game;

// Tells when it is hidden, as the car list and the profile do.
class MenuDialogStandIn : public DialogController {
public:
    void OnDisabled() override { EventManager::DispatchEvent(EventTypeConstants::NAVIGATION_PANEL_CLOSE_CURRENT); }
    TYPE_OF(MenuDialogStandIn, DialogController)
};
FIELDS(MenuDialogStandIn)

namespace {

class PanelTest : public testing::Test {
protected:
    // A player at noon of a Wednesday, days begin at the configured hour, who has nothing to do.
    void SetUp() override {
        Window::EnsureOpen();
        Loop::Reset();
        GlobalData::LoadConfigurations(true);
        GlobalData::UserProfile = New<UserData>();
        GameDateTime::Initialize(DateTime(2021, 1, 6, 12));
        Profile().UtcOffset = TimeSpan();
        Profile().Flag = "avatar_05";
        Profile().Nickname = "Mira K.";
        Profile().LeagueCrateDailyLastTimeOpen = GameDateTime::UtcNow() + TimeSpan::FromHours(999);
        callback = Log::AddCallback([this](auto& text, auto&, Log::Type) { problems += text + "\n"; });
        Instantiate(Template::Parse("Menu", "Menu.xml",
                                    "<object name='Root'><CarContextManager/><AudioController/>"
                                    "<object name='Ui'><Canvas/><UiController AlwaysOverlayCanvas='Overlay'/></object>"
                                    "<object name='Overlay'><Canvas kind='Top'/></object></object>"));
        CarContextManager::Instance()->CreateListCars();
    }
    void TearDown() override {
        EXPECT_EQ(problems, "");
        Log::RemoveCallback(callback);
        Input::Reset();
        Loop::Reset();
        Window::Resize(1280, 720);
        LocalizationManager::Initialize(LocalizationManager::English);
        GlobalData::UserProfile = nullptr;
        GlobalData::Configurations = nullptr;
    }

    template <class T>
    T& Load(const std::string& name) {
        auto panel = UiController::Instance()->LoadPanel<T>(name, *UiController::Instance());
        Player::Wait(0.1f);
        return *panel;
    }
    static void Give(const std::string& id, int amount) { UserProfileExtensions::AddResource(User(), id, amount); }
    static std::string Read(const std::string& path) { return Player::Find(path).Find<Label>()->GetText(); }
    static std::string Chosen() {
        std::string chosen;
        for (const char* tab : {"Races", "Cars", "Missions", "Market", "Profile"})
            if (Player::Sees(std::string("Tabs/") + tab + "/Chosen"))
                chosen += (chosen.empty() ? "" : " ") + std::string(tab);
        return chosen;
    }
    static void Raise(const char* name) { EventManager::DispatchEvent(name); }

    std::string problems;
    int callback = 0;
};

}  // namespace

TEST_F(PanelTest, GainsAndExpensesCountToTheRightFigure) {
    Give("gold", 1000);
    Load<CurrencyPanelController>("CurrencyPanel");
    EXPECT_EQ(Read("Gold/Value"), "1000");
    EXPECT_EQ(Read("Silver/Value"), "0");
    Give("silver", 48251);
    Player::Wait(0.5f);
    int half = std::stoi(Read("Silver/Value"));
    EXPECT_GT(half, 20000);
    EXPECT_LT(half, 28000);
    Give("silver", 1);  // goes on from what is shown
    EXPECT_EQ(std::stoi(Read("Silver/Value")), half);
    Player::Wait(0.8f);
    UserProfileExtensions::RemoveResource(User(), "gold", 250);  // delays no other count
    Player::Wait(0.3f);
    EXPECT_EQ(Read("Silver/Value"), "48252");
    Player::Wait(0.8f);
    EXPECT_EQ(Read("Gold/Value"), "750");
}

TEST_F(PanelTest, LevelAndLeagueFollowTheCountedFigures) {
    auto& levels = GlobalData::Configurations->Levels;
    Load<ProfileAndLeaguePanelController>("ProfileAndLeaguePanel");
    EXPECT_EQ(Read("Player/Name"), "Mira K.");
    EXPECT_EQ(Read("Player/Level"), "1");
    EXPECT_EQ(Read("League/Rating"), "0/100");
    Give("xp", levels[1]->minExp);
    Give("league_rating_points", 250);
    Player::Wait(0.3f);
    EXPECT_EQ(Read("Player/Level"), "1");
    EXPECT_EQ(Read("League/Title"), LocalizationManager::Get("league_0"));
    EXPECT_EQ(Read("League/Marker/Value"), "1") << "prizes on the path to glory";
    for (const char* told : {EventTypeConstants::PLAYER_EXP_UPDATED, EventTypeConstants::LEAGUE_RATING_UPDATED})
        Raise(told);  // once more, when the last icon has landed: that delays no count
    Player::Wait(0.8f);
    EXPECT_EQ(Read("Player/Level"), "2");
    EXPECT_EQ(Read("League/Rating"), "250/300");
    EXPECT_EQ(Read("League/Title"), LocalizationManager::Get("league_1"));
    EXPECT_EQ(Read("League/Marker/Value"), "4");
    auto top = GlobalData::Configurations->League.back();
    Give("league_rating_points", top->ratingMin);
    Player::Wait(1.1f);
    EXPECT_EQ(Read("League/Rating"), std::to_string(top->ratingMin + 250));
    Give("xp", levels.back()->minExp);
    Player::Wait(1.1f);
    EXPECT_EQ(ContextOf<ProfileAndLeaguePanelContext>(Player::Find("ProfileAndLeaguePanel"))->PlayerLevelProgress, 0)
        << "there is no next one";
}

// On the lowest screen, where a dialog has to make room for the tabs.
TEST_F(PanelTest, OneTabIsOpenAtATime) {
    Window::Resize(1280, 538);
    Load<NavigationPanelController>("NavigationPanel");
    EXPECT_EQ(Chosen(), "Races");
    struct {
        const char *press, *dialog, *chosen;
    } steps[] = {
        {"Profile", "UserProfile", "Profile"},
        {"Missions", "QuestMissions", "Missions"},
        {"Market", "Market/Close", "Market"},
        {"Cars", "CarList", "Cars"},
        {"Cars", nullptr, "Races"},
        {"Missions", "QuestMissions", "Missions"},
        {"Races", nullptr, "Races"},
        {"Races", nullptr, "Races"},
    };
    for (auto& step : steps) {
        Player::Press(std::string("Tabs/") + step.press);
        Player::Wait(0.3f);
        int open = 0;
        for (const char* dialog : {"UserProfile", "QuestMissions", "Market/Close", "CarList"})
            open += Player::Sees(dialog);
        EXPECT_EQ(open, step.dialog ? 1 : 0) << step.press;
        EXPECT_TRUE(!step.dialog || Player::Sees(step.dialog)) << step.press;
        EXPECT_EQ(Chosen(), step.chosen) << step.press;
    }
}

TEST_F(PanelTest, ADialogClosedByItsOwnButtonGivesTheTabBackAndKeepsItsResult) {
    Load<NavigationPanelController>("NavigationPanel");
    for (const char* tab : {"Missions", "Market"}) {
        Player::Press(std::string("Tabs/") + tab);
        Hold<DialogController> dialog = UiController::Instance()->Object().FindInChildren<DialogController>();
        Player::Press("Frame/Close");
        Player::Wait(0.1f);
        EXPECT_TRUE(dialog->Result);
        EXPECT_EQ(Chosen(), "Races");
    }
}

TEST_F(PanelTest, OtherScreensSteerTheTabsWithEvents) {
    auto& panel = Load<NavigationPanelController>("NavigationPanel");
    auto market = [] { return UiController::Instance()->Object().FindInChildren<MarketController>(); };
    Player::Press("Tabs/Missions");
    EventManager::DispatchEvent(NavigationPanelMarketEvent(MarketControllerTab::Parts));
    Player::Wait(0.1f);
    EXPECT_FALSE(Player::Sees("QuestMissions"));
    MarketController* first = market();
    EventManager::DispatchEvent(NavigationPanelMarketEvent(MarketControllerTab::Gold));
    EXPECT_EQ(market(), first);
    EXPECT_EQ(first->Tab(), MarketControllerTab::Gold);
    Raise(EventTypeConstants::NAVIGATION_PANEL_CARS);
    Player::Wait(0.1f);
    EXPECT_EQ(Chosen(), "Cars");
    Raise(EventTypeConstants::NAVIGATION_PANEL_CLOSE_CURRENT);
    EXPECT_EQ(Chosen(), "Races");
    Raise(EventTypeConstants::NAVIGATION_PANEL_RACES_NEED);
    EXPECT_TRUE(Player::Sees("CarList"));
    panel.Object().SetActive(false);  // its screen is covered by another one
    EXPECT_FALSE(Player::Sees("CarList"));
    panel.Object().SetActive(true);
    EXPECT_EQ(Chosen(), "Races");
}

TEST_F(PanelTest, TabsAreMarkedWhileSomethingWaits) {
    Load<NavigationPanelController>("NavigationPanel");
    auto marked = [](const char* tab) { return Player::Sees(std::string("Tabs/") + tab + "/Marker"); };
    for (const char* tab : {"Races", "Cars", "Missions", "Market", "Profile"}) EXPECT_FALSE(marked(tab)) << tab;

    // Races: a rank's prize, but not while their tab is the chosen one.
    Ptr<CarData> driven = CarBuilding::ToCarData(*GlobalData::Configurations->Cars[1]);
    User().Cars.push_back(driven);
    SeriesUtils::ValidateCarPrizes();
    Player::Press("Tabs/Missions");
    EXPECT_FALSE(marked("Races")) << "races alone wait always";
    First(Profile().SeriesCarRewards, [&](auto& tour) { return tour.CarModel == driven->Model; })->FinishCounter =
        GlobalData::Configurations->CarRacingRewards[1]->racingPointsMin;
    Raise(EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED);
    EXPECT_TRUE(marked("Races"));
    Player::Press("Tabs/Missions");
    EXPECT_FALSE(marked("Races"));

    // Missions: only the next prize of an achievement counts.
    auto item = New<AchievementItem>();
    item->Id = "win_total";
    item->PrizesReceived = 1;
    item->Progress = GlobalData::Configurations->Achievements[0]->counterMax;
    Profile().Achievements.push_back(item);
    Raise(EventTypeConstants::ACHIEVEMENT_UPDATED);
    EXPECT_FALSE(marked("Missions"));
    item->PrizesReceived = 0;
    Raise(EventTypeConstants::ACHIEVEMENT_UPDATED);
    EXPECT_TRUE(marked("Missions"));
    item->PrizesReceived = 1;
    Player::Wait(1.1f);
    EXPECT_FALSE(marked("Missions")) << "taken";
    auto away = New<TimeSlotsTasksData>();
    away->Id = GlobalData::Configurations->TimeSlotsTasks[0]->id;
    away->Cars = {driven->Model};
    away->Updated = GameDateTime::UtcNow();
    Profile().TimeSlotsTasks.push_back(away);
    Player::Wait(1.1f);
    EXPECT_FALSE(marked("Missions"));
    away->Updated = away->Updated - TimeSpan::FromHours(100);
    Player::Wait(1.1f);
    EXPECT_TRUE(marked("Missions")) << "it is back";
    away->IsConsumed = true;
    Player::Wait(1.1f);
    EXPECT_FALSE(marked("Missions"));

    // Cars: blueprints for a first one.
    auto& car = *GlobalData::Configurations->Cars[0];
    Give(car.blueprintId, car.blueprintsPerStar[static_cast<size_t>(car.starsDefault - 1)]);
    EXPECT_TRUE(marked("Cars"));

    Profile().Flag = "race";  // of no country: what a new player has
    Raise(EventTypeConstants::AVATAR_CHANGED);
    EXPECT_TRUE(marked("Profile"));
    Give("crate_part_free", 1);
    EXPECT_TRUE(marked("Market"));
    Give("crate_part_free", -1);
    EXPECT_FALSE(marked("Market")) << "taken";

    auto offer = New<MarketItem>(MarketItem{.PriceAmount = 100, .PriceDiscount = 1});
    Profile().LeagueMarket.Items.push_back(offer);
    Raise(EventTypeConstants::MARKET_REFRESHED);
    EXPECT_TRUE(marked("Market")) << "the first offer of the day costs nothing";
    offer->IsSold = true;
    Player::Wait(1.1f);
    EXPECT_FALSE(marked("Market"));
    Profile().LeagueCrateDailyLastTimeOpen = DateTime();
    Player::Wait(1.1f);
    EXPECT_TRUE(marked("Market")) << "a crate is free";
}

TEST_F(PanelTest, ANewDayBringsTheVipRewardAndEndsTheRacingTour) {
    Profile().Bank.SubscriptionActivated = Profile().Bank.SubscriptionClaimed = GameDateTime::UtcNow();
    Load<NavigationPanelController>("NavigationPanel");
    Player::Wait(1.1f);
    EXPECT_TRUE(Player::Sees("Vip"));
    EXPECT_FALSE(Player::Sees("Market/Marker"));
    auto context = ContextOf<NavigationPanelContext>(Player::Find("NavigationPanel"));
    EXPECT_EQ(context->ProfileTimer.Get(), "3d 16h");
    GameDateTime::Initialize(DateTime(2021, 1, 7, 12));
    Raise(EventTypeConstants::NEW_DAY_STARTED);
    EXPECT_TRUE(Player::Sees("Market/Marker"));
    GameDateTime::Initialize(DateTime(2021, 1, 10, 12));  // in the next racing tour, which lasts a week
    Player::Wait(1.1f);
    EXPECT_EQ(context->ProfileTimer.Get(), "6d 16h");
}

TEST_F(PanelTest, TheStripShowsWhatIsHeldAndLeadsToTheMarket) {
    Give("skillpoints", 12);
    auto& panel = Load<TopPanelController>("TopPanel");
    EXPECT_EQ(Read("Skillpoints/Value"), "12/10");
    EXPECT_FALSE(Player::Sees("TopPanel/Clan")) << "he has none";
    panel.Object().SetActive(false);
    Give("silver", 70);  // bought on a screen above
    panel.Object().SetActive(true);
    EXPECT_EQ(Read("Silver/Value"), "70");
    EXPECT_EQ(Read("CarExperience/Value"), "0");
    for (int i : {0, 1}) {
        Ptr<CarData> car = CarBuilding::ToCarData(*GlobalData::Configurations->Cars[i]);
        car->FinishCount = 4 + i;
        User().Cars.push_back(car);
        UpgradeRules::Choose(car->Model);
        EXPECT_EQ(Read("CarExperience/Value"), std::to_string(4 + i)) << "that of the chosen car";
    }
    EventManager::DispatchEvent(CarOnShowEvent(User().Cars[0]));
    EXPECT_EQ(Read("CarExperience/Value"), "4") << "the garage shows another one";
    Load<NavigationPanelController>("NavigationPanel");
    Player::Press("TopPanel/Gold");
    auto* market = UiController::Instance()->Object().FindInChildren<MarketController>();
    ASSERT_TRUE(market);
    EXPECT_EQ(market->Tab(), MarketControllerTab::Gold);
}

// On the three forms of screen, in both languages, with long names and figures in one of them.
TEST_F(PanelTest, Pictures) {
    auto& stage = SceneObject::Make("Evening", &UiController::Instance()->Object());
    RectTransform::Of(stage);
    auto& sky = stage.Add<Image>();
    sky.SetColour(Color::FromBytes(0x4A, 0x33, 0x4B));
    Load<ProfileAndLeaguePanelController>("ProfileAndLeaguePanel");
    Load<CurrencyPanelController>("CurrencyPanel");
    Load<NavigationPanelController>("NavigationPanel");
    Give("silver", 48250);
    Give("gold", 1320);
    Give("xp", 900);
    Give("league_rating_points", 1240);
    auto save = [](const std::string& name) {
        Player::Wait(0.1f);
        Looks::Save(name);
    };
    Player::Wait(1.2f);
    for (int height : {563, 450, 750}) {
        Window::Resize(1280, height * 1280 / 1000);
        LocalizationManager::Initialize(LocalizationManager::English);
        save("menu-" + std::to_string(height));
        LocalizationManager::Initialize(LocalizationManager::Russian);
        save("menu-" + std::to_string(height) + "-rus");
    }
    Window::Resize(1280, 720);
    Player::Press("Tabs/Missions");
    Player::Wait(0.3f);
    save("menu-dialog");
    Player::Press("Tabs/Missions");
    for (int height : {576, 538}) {  // long phones: the dialogs make room for the tabs
        Window::Resize(1280, height);
        Player::Wait(0.1f);
        for (const char* tab : {"Cars", "Missions", "Market", "Profile"}) {
            Player::Press(std::string("Tabs/") + tab);
            Player::Wait(0.3f);
            save(Format("menu-dialog-{0}-{1}", height, tab));
            Player::Press(std::string("Tabs/") + tab);
        }
    }
    Window::Resize(1280, 720);
    Profile().Nickname = "Константин Великолепный";
    Profile().Bank.SubscriptionActivated = GameDateTime::UtcNow();
    Profile().Flag = "RU";
    for (const char* event : {EventTypeConstants::NICKNAME_CHANGED, EventTypeConstants::AVATAR_CHANGED}) Raise(event);
    Raise("FBLogPurchase");
    for (const char* id : {"silver", "gold"}) Give(id, 8888888);
    Give("league_rating_points", 1000);
    Give("crate_part_free", 1);
    Player::Wait(6.5f);
    save("menu-full");
    Player::Find("ProfileAndLeaguePanel").SetActive(false);
    Player::Find("CurrencyPanel").SetActive(false);
    Load<TopPanelController>("TopPanel");
    Player::Wait(6);
    save("menu-strip");
}

TEST_F(PanelTest, AllPlacesPromiseWhatTheNextWinPays) {
    const LeagueConfig& league = *GlobalData::Configurations->League[0];
    for (const char* id : {"booster_silver", "booster_crate_time"})
        Profile().Boosters.push_back(New<BoosterData>(
            BoosterData{.Id = id, .Started = GameDateTime::UtcNow(), .LastUpdate = GameDateTime::UtcNow()}));
    auto races = UiController::Instance()->ShowDialog("SelectRace");
    auto kinds = UiController::Instance()->ShowDialog("SelectRaceOnly");
    List<ResourceItem> prizes;
    RaceRewardGenerators::GenerateRewardLeague(prizes, true, false);
    const int silver = prizes.back().Amount;
    EXPECT_EQ(silver, league.silverWin + 50);
    EXPECT_EQ(ContextOf<SelectRaceDialogContext>(races->Object())->LeaguePrizeSilver.Get(), Format("+{0}", silver));
    EXPECT_EQ(ContextOf<SelectRaceDialogContext>(kinds->Object())->PrizeSilver, silver);
    EXPECT_EQ(ContextOf<SelectRaceDialogContext>(kinds->Object())->PrizeCups.Get(),
              Format("≈{0}", 2 * league.ratingWin));
}

TEST_F(PanelTest, AllPlacesTellWhatADefeatTakes) {
    for (auto& league : GlobalData::Configurations->League) {
        Profile().Resources["league_rating_points"] = league->ratingMin;
        auto races = UiController::Instance()->ShowDialog("SelectRace");
        auto kinds = UiController::Instance()->ShowDialog("SelectRaceOnly");
        auto leagues = UiController::Instance()->ShowDialog<LeaguesInfoDialogController>("LeaguesInfoDialog");
        leagues->Initialize();
        leagues->ShowPath(false);  // it comes first while a prize waits there
        Player::Wait(0.1f);
        const std::string told = ContextOf<SelectRaceDialogContext>(races->Object())->LossCups;
        EXPECT_EQ(ContextOf<SelectRaceDialogContext>(kinds->Object())->LossCups.Get(), told);
        EXPECT_EQ(ContextOf<LeagueInfoPanelContext>(Player::Find("LeaguesInfoDialog/LeagueInfo"))->LossCup.Get(), told);
        List<ResourceItem> prizes;
        RaceRewardGenerators::GenerateRewardLeague(prizes, false, false);
        const int taken = prizes[0].Amount,
                  about = -ParseInt(told == "0" ? told : told.substr(std::string("≈−").size()));
        EXPECT_NEAR(taken, about, 1 + 0.1 * std::abs(about)) << told;
        EXPECT_GE(league->ratingMin + 1.1 * about, 0) << "nobody has less than nothing to lose";
        leagues->Close(true);
        for (auto& dialog : {races, kinds}) dialog->Close(true);
        Player::Wait(0.5f);
    }
    for (int language : LocalizationManager::SupportedLanguages) {
        LocalizationManager::Initialize(language);
        auto dialog = UiController::Instance()->ShowDialog<LeaguesInfoDialogController>("LeaguesInfoDialog");
        dialog->Initialize();
        dialog->ShowPath(false);
        Player::Wait(1);
        const std::string name = "leagues/" + LanguageHelper::NameOf(language);
        Looks::Check(dialog->Object(), name);
        Looks::Save(name);
        dialog->Close(true);
        Player::Wait(0.5f);
    }
}

TEST_F(PanelTest, ThePathToGloryWarnsOfANewSeasonUntilAllIsTaken) {
    const std::string left = std::to_string(ConfigurationsExtensions::GetConstantInt("league_points_null_lower"));
    const int prizes = GlobalData::Configurations->PathToGlory.Count();
    for (int taken : {0, prizes - 1, prizes}) {
        Profile().PathToGloryClaimed.clear();
        for (int i = 0; i < taken; ++i) Profile().PathToGloryClaimed.push_back(i);
        auto dialog = UiController::Instance()->ShowDialog<LeaguesInfoDialogController>("LeaguesInfoDialog");
        dialog->Initialize();
        dialog->ShowPath(true);
        Player::Wait(0.1f);
        const std::string hint = ContextOf<LeaguesInfoDialogContext>(dialog->Object())->PathHint;
        EXPECT_EQ(hint.find(left) != hint.npos, taken < prizes) << hint;
        dialog->Close(true);
        Player::Wait(0.5f);
    }
}

TEST_F(PanelTest, MoreKindsOfRaceThanFitCanBeChosen) {
    for (const std::string name : {"SelectRace", "SelectRaceOnly"}) {
        auto dialog = UiController::Instance()->ShowDialog(name);
        RaceOrigin chosen = RaceOrigin::Random;
        auto& kinds = ContextOf<SelectRaceDialogContext>(dialog->Object())->Items;
        do {
            auto kind = New<RaceTypeButtonItemContext>();
            kind->Initialize(RaceOrigin::CrowdRaces);
            kind->OnSelect = [&](RaceOrigin origin) { chosen = origin; };
            kinds.Add(kind);
        } while (kinds.Count() < 7);
        Player::Wait(0.3f);
        Player::Drag("Kinds", {0, 120}, 0.5f);
        Player::Wait(0.5f);
        Looks::Save("kinds/" + name);
        Player::Find("Kinds").Child(kinds.Count() - 1).name = "Added";
        Player::Press("Kinds/Added");
        EXPECT_EQ(chosen, RaceOrigin::CrowdRaces) << name;
        dialog->Close(false);
        Player::Wait(0.1f);
    }
}
