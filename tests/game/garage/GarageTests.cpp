#include "engine/core/Format.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/ui/RectTransform.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/garage/CarPlaceShowOnlyController.h"
#include "game/garage/CardInventoryItemDragHandler.h"
#include "game/garage/CardPartContainers.h"
#include "game/garage/CarsListController.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/BlurVig.h"
#include "game/race/RaceController.h"
#include "game/race/RaceLooseController.h"
#include "game/rules/CarContextManager.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ClaimRules.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/TuningUtils.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/SplashScreenController.h"
#include "tests/game/garage/GarageFixture.h"
#include "tests/support/GameRun.h"
#include "tests/support/Heard.h"
#include "tests/support/Looks.h"

namespace {

// The whole game, in the garage.
class Garage : public testing::Test {
protected:
    Garage() { EXPECT_TRUE(GameRun::ToHub()); }
    static void Enter() {
        Player::Press("Rating/Upgrade");
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::CarUpgradeCards); }));
    }
    static void OpenSlot(const std::string& slot) {
        Player::Press("Slots/" + slot);
        GameRun::Wait(0.4f);
    }
    static void LookAtAll();
    static std::string Shown() { return CarPlaceShowOnlyController::Instance()->Car()->carData->Model; }
    static CarData& Car() { return *UserProfileExtensions::GetActiveCar(User()); }
    static void EarnStar() {  // all that the next one costs
        const CarConfig& config = *ConfigurationsExtensions::GetStockConfiguration(Car());
        Profile().Resources[config.blueprintId] = config.blueprintsPerStar[Car().Stars];
        Profile().Resources["silver"] = 10000;
    }

private:
    GameRun run;
};

void Picture(const std::string& name) {
    bool isRussian = LocalizationManager::CurrentLanguage() == LocalizationManager::Russian;
    for (int height : isRussian ? std::vector{451} : std::vector{450, 563, 750}) {
        Window::Resize(1000, height);
        Player::Wait(0.1f);
        Looks::Save("garage/" + name + "-" + std::to_string(height));
        Looks::Check(UiController::Instance()->Object(), name + " " + std::to_string(height));
    }
}

}  // namespace

TEST_F(Garage, ACardIsChosenSeenAndInstalled) {
    Give("engine_DOVAVA_common");
    Give("engine_ZIVEVU_common", 3);
    Enter();
    int cog = CarDataExtensions::GetCog(Car());
    EXPECT_EQ(TextOf("Rating/Figure"), std::to_string(cog));
    OpenSlot("Engine");
    EXPECT_TRUE(Player::Reads("Street engine"));
    int gained = std::stoi(TextOf("Rating/Change"));
    EXPECT_GT(gained, 0) << "shown before it is installed";
    EXPECT_EQ(Car().UpgradeCards[0], "");
    Player::Press("RaiseAndInstall");
    EXPECT_EQ(Car().UpgradeCards[0], "engine_ZIVEVU_common") << "the better one";
    EXPECT_EQ(Car().SlotLevels[0], 3) << "the first levels are free";
    EXPECT_EQ(CarDataExtensions::GetCog(Car()), cog + gained);
    Player::Press("Remove");
    EXPECT_EQ(Car().UpgradeCards[0], "");
    GameRun::Wait(0.5f);
    EXPECT_EQ(TextOf("Rating/Figure"), std::to_string(cog));

    OpenSlot("Engine");
    Player::Press("Install");
    Player::Press("CarUpgradeCards/Home");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    EXPECT_EQ(TextOf("Rating/Figure"), std::to_string(cog + gained));
}

// Who changes cards is faster than the list goes.
TEST_F(Garage, TheListComesBackForAnotherSlot) {
    Give("engine_DOVAVA_common");
    Give("nitro_DOVAVA_common");
    UpgradeRules::Install(Car(), "engine_DOVAVA_common");
    Enter();
    OpenSlot("Engine");
    Player::Press("Remove");
    Player::Wait(0.1f);
    OpenSlot("Nitro");
    GameRun::Wait(0.4f);
    Player::Press("Install");
    EXPECT_EQ(Car().UpgradeCards[1], "nitro_DOVAVA_common");
}

TEST_F(Garage, AnotherCarComesAboveTheOpenListWhoseCardStaysChosen) {
    const std::string first = Car().Model;
    Give("engine_DOVAVA_common");
    Give("engine_DOVAVA_rare");
    UpgradeRules::Install(Own("tamarin_vesper"), "engine_DOVAVA_common");
    Profile().ActiveCarModel = first;
    Enter();
    OpenSlot("Engine");
    auto room = [] { return RectTransform::Of(Player::Find("Stage/Room")).ScreenRect(); };
    const float bottom = room().y;
    UpgradeRules::Choose("tamarin_vesper");
    GameRun::Wait(0.1f);
    EXPECT_EQ(room().y, bottom);
    EXPECT_EQ(TextOf("Chosen/Name"), "Sport engine");
}

TEST_F(Garage, IsSharpAgainForWhoLeavesAListOfCards) {
    Enter();
    OpenSlot("Engine");
    Player::Press("Normal/Back");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Garage); }));
    EXPECT_FALSE(BlurVig::Of(*Camera::Main()).IsEnabled());
}

TEST_F(Garage, TheHubHearsOfNewCardsAndBlueprints) {
    for (const char* prize : {"engine_DOVAVA_common", "tyre_DOVAVA_common"})
        UserProfileExtensions::AddResource(User(), prize, 1);
    UserProfileExtensions::AddResource(User(), "blueprint_d_c", 4);
    GameRun::Wait(0.1f);
    EXPECT_TRUE(Player::Reads("4/15"));
    EXPECT_EQ(TextOf("Rating/Upgrade/Marker/Value"), "2");
    EXPECT_EQ(TextOf("Map/Garage/Marker/Value"), "1") << "one car";
}

TEST_F(Garage, AStarIsMarkedOnceItsBlueprintsAreThere) {
    EarnStar();
    UserProfileExtensions::SetResource(Profile(), "silver", 0);
    GameRun::Wait(0.1f);
    for (const char* mark : {"Rating/Blueprints/Marker", "Map/Garage/Marker", "Tabs/Cars/Marker"})
        EXPECT_TRUE(Player::Sees(mark)) << mark;
}

TEST_F(Garage, ALevelIsToldThoughTheInventoryWasClosedMeanwhile) {
    Profile().TutorialProgress = TutorialStage::COMPLETED;
    Give("engine_DOVAVA_common");
    Profile().Resources["engine_DOVAVA_common"] = 2;
    Profile().Resources["xp"] = GlobalData::Configurations->Levels[1]->minExp - 1;
    Player::Press("Map/AllCards");
    GameRun::Wait(0.5f);
    Player::Press("CardInfo/Upgrade");
    Player::Press("CardsInventory/Close");
    EXPECT_TRUE(GameRun::Until([] { return Player::Sees("RaceLevelUpUser"); }, 5));
}

TEST_F(Garage, ALevelOfTheCarIsSeenInItsRankAtOnce) {
    Profile().Resources["xp"] = GlobalData::Configurations->Levels[9]->minExp;
    Profile().Resources["carXP_free"] = 500;
    Car().FinishCount = 1;
    Enter();
    GameRun::Wait(3);
    EXPECT_TRUE(Player::Reads("500/3")) << "the whole step, which the button takes";
    std::string before = Player::Find("CarRank/Points").Get<Label>().GetText();
    EventManager::DispatchEvent(EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED);
    auto isReady = [] { return Player::Find("CarLevel/Raise").Get<Button>().IsInteractable(); };
    EXPECT_FALSE(isReady()) << "a press would be lost until the bar stands";
    EXPECT_TRUE(GameRun::Until(isReady, 2));
    auto level = [] { return Player::Find("CarLevel/Level").Get<Label>().GetText(); };
    const std::string former = level();
    Player::Press("CarLevel/Raise");
    EXPECT_EQ(Profile().GetResource("carXP_free"), 497);
    EXPECT_EQ(level(), former) << "the bar fills first";
    GameRun::Wait(4);
    EXPECT_NE(Player::Find("CarRank/Points").Get<Label>().GetText(), before);
    EXPECT_NE(level(), former);
}

TEST_F(Garage, TheSoundOfARisingCarEndsWhenThePlayerLeaves) {
    Profile().Resources["xp"] = GlobalData::Configurations->Levels[9]->minExp;
    Profile().Resources["carXP_free"] = 500;
    Enter();
    GameRun::Wait(3);
    auto isHeard = [] { return AudioController::Instance()->IsPlaying("UI/1509_loop"); };
    Player::Press("CarLevel/Raise");
    EXPECT_TRUE(isHeard());
    Player::Press("ShowModeButton/Look");
    GameRun::Wait(0.1f);
    EXPECT_ANY_THROW(Player::Press("Slots/Nitro")) << "its list would blur the car that he wants to see";
    GameRun::Wait(0.5f);
    EXPECT_FALSE(isHeard());
}

TEST_F(Garage, ACardAboveItsSlotWaitsForSilver) {
    Give("nitro_DOVAVA_legend");  // level 6
    Profile().Resources["silver"] = 1999;
    Enter();
    OpenSlot("Nitro");
    EXPECT_FALSE(Player::Sees("Chosen/RaiseSlot")) << "its first steps are free, and taken with the others";
    Player::Press("RaiseAndInstall");
    EXPECT_TRUE(Player::Sees("SilverAlert"));
    EXPECT_FALSE(IsHeard("UI/2928")) << "nothing is better yet";
    EXPECT_EQ(Car().UpgradeCards[1], "");
    EXPECT_EQ(Car().SlotLevels[1], 1);
    Player::Press("SilverAlert/Close");
    UserProfileExtensions::AddResource(User(), "silver", 1);
    Player::Press("RaiseAndInstall");
    EXPECT_TRUE(IsHeard("UI/2928"));
    EXPECT_EQ(Car().UpgradeCards[1], "nitro_DOVAVA_legend");
    EXPECT_EQ(Car().SlotLevels[1], 6);
    EXPECT_EQ(Profile().GetResource("silver"), 300) << "a tuning stage is reached, and paid";
}

TEST_F(Garage, ACardIsDraggedIntoItsSlotAndTheListScrolls) {
    for (const char* rarity : {"common", "rare", "epic"})
        for (const char* brand : {"DOVAVA", "ZIVEVU", "VOVAZ"}) Give(Format("engine_{0}_{1}", brand, rarity));
    Enter();
    OpenSlot("Engine");
    const Rect first = RectTransform::Of(Player::Find("Cards/InventoryCard")).ScreenRect();
    const Vector2 second = first.Centre() + Vector2(1.1f * first.width, 0);
    Player::Down(second);
    Player::Move(second + Vector2(0, 0.1f * first.height));
    Player::Up();
    EXPECT_NEAR(Player::PlaceOf("Cards/Selected").x, second.x, 5) << "a tap that slips a little is a tap";
    float place = Player::PlaceOf("ToMarket").x;
    Player::Drag("Cards/InventoryCard", {-200, 0});
    EXPECT_LT(Player::PlaceOf("ToMarket").x, place - 100) << "a quick drag scrolls";
    Player::Down("Scroller");
    Player::Wait(0.3f);
    EXPECT_FALSE(CardInventoryItemDragHandler::ItemBeingDragged()) << "it only stopped the list";
    Player::Up();
    Player::Drag("Scroller", {200, 0});
    GameRun::Wait(1);
    int cog = CarDataExtensions::GetCog(Car());
    auto take = [](const char* to) {
        Player::Down("Cards/InventoryCard");
        Player::Wait(0.3f);
        Player::Move(Player::PlaceOf(to));
        Player::Wait(0.1f);
        Looks::Save("garage/dragged");
        Player::Up();
        Player::Wait(0.1f);
    };
    take("Slots/Nitro");
    EXPECT_EQ(Car().UpgradeCards[1], "") << "it doesn't fit there";
    take("Slots/Engine");
    EXPECT_EQ(Car().UpgradeCards[0], "") << "silver is never paid by the way";
    // A thumb rests on another card while one is held and let go.
    Player::Down("Cards/InventoryCard");
    Player::Wait(0.3f);
    const auto* held = CardInventoryItemDragHandler::ItemBeingDragged();
    EXPECT_TRUE(held);
    const Vector2 other = Player::PlaceOf("Scroller");
    Input::Inject({.kind = InputEvent::Kind::FingerDown, .finger = 2, .position = other});
    Player::Wait(0.3f);
    EXPECT_EQ(CardInventoryItemDragHandler::ItemBeingDragged(), held);
    // Another one wipes over the card's own place, up to the slot, which would take it for nothing.
    const int slotLevel = std::exchange(Car().SlotLevels[0], 20);
    const Vector2 own = Player::PlaceOf("Cards/InventoryCard"), slot = Player::PlaceOf("Slots/Engine");
    for (auto [kind, place] : {std::pair{InputEvent::Kind::FingerDown, own},
                               {InputEvent::Kind::FingerMove, slot},
                               {InputEvent::Kind::FingerUp, slot}}) {
        Input::Inject({.kind = kind, .finger = 3, .position = place});
        Player::Wait(0.1f);
    }
    EXPECT_EQ(CardInventoryItemDragHandler::ItemBeingDragged(), held);
    EXPECT_EQ(Car().UpgradeCards[0], "");
    Car().SlotLevels[0] = slotLevel;
    Player::Up();
    Player::Wait(0.1f);
    EXPECT_FALSE(CardInventoryItemDragHandler::ItemBeingDragged());
    Input::Inject({.kind = InputEvent::Kind::FingerUp, .finger = 2, .position = other});
    Profile().CarUpgradeCards = {Give("engine_DOVAVA_rare")};
    Player::Press("Slots/Engine");
    GameRun::Wait(0.5f);
    OpenSlot("Engine");
    take("Slots/Engine");
    EXPECT_EQ(Car().UpgradeCards[0], "engine_DOVAVA_rare");
    EXPECT_GT(CarDataExtensions::GetCog(Car()), cog);
}

TEST_F(Garage, TheArrowsGoThroughTheOwnCarsOnly) {
    std::string first = Car().Model;
    Own("tamarin_vesper");
    Own(first == "tamarin_pip" ? "aurelle_wren" : "tamarin_pip");
    Profile().ActiveCarModel = first;
    Enter();
    std::set<std::string> seen;
    for (int i = 0; i < 3; ++i) {
        seen.insert(Car().Model);
        EXPECT_EQ(CarPlaceShowOnlyController::Instance()->Car()->carData->Model, Car().Model);
        Player::Press("NextCar");
        GameRun::Wait(0.1f);
    }
    EXPECT_EQ(seen.size(), 3u);
    EXPECT_EQ(Car().Model, first);
}

TEST_F(Garage, TheCarListLeadsToEachCar) {
    std::string first = Car().Model;
    Own("tamarin_vesper");
    Profile().ActiveCarModel = first;
    Profile().Resources["league_rating_points"] = GlobalData::Configurations->League.back()->ratingMin;
    Player::Press("NavigationPanel/Cars");
    GameRun::Wait(1.5f);
    EXPECT_EQ(Player::Find("CarList/Own").ChildCount(), 2);
    EXPECT_EQ(Player::Find("CarList/Others").ChildCount(), GlobalData::Configurations->Cars.Count() - 2);
    auto locks = [others = &ContextOf<CarsListContext>(Player::Find("CarList"))->NotClaimed] {
        return std::ranges::count_if(*others, [](auto& car) { return car->IsLeagueLocked.Get(); });
    };
    EXPECT_EQ(locks(), 0);
    Profile().Resources["league_rating_points"] = 0;
    EventManager::DispatchEvent(EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP);
    const auto locked = locks();
    EXPECT_GT(locked, 0) << "a season has ended meanwhile";
    int& blueprints = Profile().Resources[GlobalData::Configurations->Cars.back()->blueprintId];
    blueprints = 1;
    EventManager::DispatchEvent(EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP);
    EXPECT_EQ(locks(), locked - 1) << "no lock stands beside a car that can be taken";
    blueprints = 0;
    auto list = ContextOf<CarsListContext>(Player::Find("CarList"));
    list->Filters[2]->OnClick();
    GameRun::Wait(1);
    ASSERT_GT(list->NotClaimed.Count(), 0);
    EXPECT_EQ(list->NotClaimed[0]->Source->carClass, GlobalData::Configurations->CarClasses[1]->id);
    list->Filters[0]->OnClick();
    GameRun::Wait(1);
    Player::Press("CarList/Own/Car");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Garage); }));
    EXPECT_EQ(Shown(), "tamarin_vesper") << "the best stands first";
    EXPECT_EQ(Car().Model, first) << "looking at one doesn't take it";
    Player::Press("Garage/Own/Stars");
    Player::Press("CarStarsUpgradeInfoDialog/Close");
    EXPECT_EQ(Car().Model, "tamarin_vesper") << "who works on a car takes it";
    Player::Press("Garage/Leave");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    EXPECT_EQ(Car().Model, first) << "the one that he came with";

    Player::Press("NavigationPanel/Cars");
    GameRun::Wait(1.5f);
    auto listed = ContextOf<CarContext>(Player::Find("CarList/Own/Car"));
    UserProfileExtensions::AddResource(User(), listed->Source->blueprintId, 2);  // a purchase that arrives late
    EXPECT_TRUE(listed->BlueprintsHint.Get().starts_with("2/")) << listed->BlueprintsHint.Get();
    Player::Press("CarList/Own/Car");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Garage); }));
    Player::Press("Garage/Upgrade");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::CarUpgradeCards); }));
    Player::Press("CarUpgradeCards/Cars");
    GameRun::Wait(1.5f);
    Picture("car-list-extended");
    Player::Down(RectTransform::Of(*Player::Find("CarListExtended/Own").Children()[1]).ScreenRect().Centre());
    Player::Up();
    Player::Press("Ways/Own/Stars");
    Player::Press("CarStarsUpgradeInfoDialog/Close");
    EXPECT_EQ(Car().Model, first) << "it earns the tuning points of its star";
    Player::Press("CarListExtended/Close");
    Player::Press("CarUpgradeCards/Back");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Garage); }));
    Player::Press("Garage/Back");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    EXPECT_EQ(Car().Model, first);
}

TEST_F(Garage, TheOrangeButtonLeadsToWhatWaitsForTheCarOrDrivesAnother) {
    std::string first = Car().Model;
    Own("tamarin_vesper");
    Profile().ActiveCarModel = first;
    EarnStar();
    Player::Press("Map/Garage");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::GarageWithCarlist); }));
    for (int times = 0; times < 2; ++times) Player::Press(Key::Return);
    EXPECT_EQ(Car().Stars, 1) << "the second press hasn't seen the price";
    Player::Press("CarStarsUpgradeInfoDialog/Close");
    GameRun::Wait(0.3f);
    Player::Press("Strip/Car");  // the best stands first
    GameRun::Wait(0.1f);
    Player::Press(Key::Return);
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    EXPECT_EQ(Car().Model, "tamarin_vesper");
}

// A duel or a championship leaves its windows open in the hub, and a lost one leads to the garage.
TEST_F(Garage, TheOrangeButtonLeadsPastWindowsThatTheArrowComesBackTo) {
    for (const char* way : {"Garage/Back", "Ways/Select"}) {
        Player::Press("Map/Choose");
        UiController::Instance()->ShowScreen(ScreenType::Garage, Car().Model);
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Garage); }));
        Player::Press(way);
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
        EXPECT_EQ(Player::Sees("SelectRace"), way == std::string("Garage/Back"));
        if (Player::Sees("SelectRace")) Player::Press("SelectRace/Close");
        GameRun::Wait(0.3f);
    }
}

TEST_F(Garage, ACarWhoseStarsAreLookedAtIsTheOneThatRaces) {
    std::string first = Car().Model;
    Own("tamarin_vesper");
    auto visit = [](std::initializer_list<const char*> buttons) {
        Player::Press("Map/Garage");
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::GarageWithCarlist); }));
        for (const char* button : buttons) Player::Press(button), Player::Wait(0.3f);
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    };
    visit({"Strip/Car", "Ways/Select"});  // the best stands first
    EXPECT_EQ(Car().Model, "tamarin_vesper");
    visit({"Arrows/NextCar", "Own/Stars", "CarStarsUpgradeInfoDialog/Close", "GarageWithCarlist/Back"});
    EXPECT_EQ(Car().Model, first);
    Player::Press("Map/Garage");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::GarageWithCarlist); }));
    EXPECT_TRUE(Player::Reads("To the hub")) << "he drives it already";
    Player::Press("Arrows/PrevCar");
    GameRun::Wait(0.1f);
    EXPECT_TRUE(Player::Reads("Drive this car"));
}

TEST_F(Garage, TheWayToARanksPrizeIsMarked) {
    SeriesUtils::ValidateCarPrizes();
    Car().FinishCount = GlobalData::Configurations->CarRacingRewards[1]->racingPointsMin;
    Player::Press("Map/Garage");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::GarageWithCarlist); }));
    EXPECT_TRUE(Player::Sees("Strip/Car/RankPrize"));
    Player::Press("GarageWithCarlist/Rank");
    GameRun::Wait(0.5f);
    Player::Press("Ladder/Claim");
    GameRun::Wait(0.5f);
    EXPECT_FALSE(Player::Sees("GarageWithCarlist/Rank/Marker"));
    EXPECT_FALSE(Player::Sees("Strip/Car/RankPrize"));
}

TEST_F(Garage, TheTourShowsWhatMembersGetBesides) {
    Player::Press("Map/Garage");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::GarageWithCarlist); }));
    Player::Press("GarageWithCarlist/Rank");
    EXPECT_FALSE(Player::Sees("Ladder/Vip"));
    Player::Press("RanksInfoDialog/ToTour");
    EXPECT_TRUE(Player::Sees("Ladder/Vip"));

    // Some prizes are blueprints.
    const CarConfig& other = *First(GlobalData::Configurations->Cars, [](auto& car) { return car.id != Car().Model; });
    UserProfileExtensions::AddResource(User(), other.blueprintId, 1);
    Player::Press("RanksInfoDialog/Close");
    int need = other.blueprintsPerStar[other.starsDefault - 1];
    EXPECT_TRUE(Player::Reads("1/" + std::to_string(need))) << "the list of cars counts them";
    Profile().Bank.SubscriptionActivated = GameDateTime::UtcNow();
    Player::Press("GarageWithCarlist/Rank");
    EXPECT_TRUE(Player::Sees("Ladder/Vip")) << "now he gets it, too";
}

TEST_F(Garage, ACarIsBoughtWhereItIsSeen) {
    const CarConfig& wanted = *First(GlobalData::Configurations->Cars, [](auto& car) {
        return car.leagueLock == 1 && car.id != Car().Model && ClaimRules::GetPrice(car).Id == "silver";
    });
    const int price = ClaimRules::GetPrice(wanted).Amount;
    Profile().Resources["league_rating_points"] = 100;
    Profile().Resources["silver"] = price - 1;
    Player::Press("Map/Garage");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::GarageWithCarlist); }));
    for (int cars = GlobalData::Configurations->Cars.Count(); Shown() != wanted.id && cars > 0; --cars) {
        Player::Press("Arrows/PrevCar");
        GameRun::Wait(0.1f);
    }
    ASSERT_EQ(Shown(), wanted.id);
    Player::Press("Ways/Buy");
    EXPECT_TRUE(Player::Sees("SilverAlert"));
    Player::Press("SilverAlert/Close");
    UserProfileExtensions::AddResource(User(), "silver", 1);
    Player::Press("Ways/Buy");
    ASSERT_TRUE(GameRun::Claim());
    EXPECT_EQ(Car().Model, wanted.id);
    EXPECT_EQ(Profile().GetResource("silver"), 0);
}

TEST_F(Garage, ANewStarIsCelebrated) {
    EarnStar();
    const auto& stages = GlobalData::Configurations->CarTuningRewards;
    TuningUtils::GetTuningData(Car().Model).TuningPoints = stages[1]->tuningPointsMin - 1;
    int stars = Car().Stars, cog = CarDataExtensions::GetCog(Car(), true);
    Player::Press("Map/Garage");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::GarageWithCarlist); }));
    Player::Press("Own/Stars");
    Player::Press("CarStarsUpgradeInfoDialog/Upgrade");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::CarLevelUp); }));
    EXPECT_EQ(Car().Stars, stars + 1);
    EXPECT_EQ(TextOf("CarLevelUp/Rating/Figure"), std::to_string(cog)) << "as it was before the star";
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("CarLevelUp/On"); }));
    EXPECT_EQ(TextOf("CarLevelUp/Rating/Figure"), std::to_string(CarDataExtensions::GetCog(Car(), true)));
    Picture("levelup");
    Window::Resize(1280, 720);
    GameRun::Wait(0.1f);
    Player::Press("CarLevelUp/On/Return");
    EXPECT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::GarageWithCarlist); }));
    EXPECT_TRUE(GameRun::Until([] { return Player::Sees("RaceLevelUpUser"); })) << "the experience for it comes then";
    GameRun::Wait(2);
    EXPECT_FALSE(Player::Sees("Rewards")) << "a tuning stage that it reached is told last";
    for (Key key : {Key::Return, Key::Return, Key::Escape}) Player::Press(key);
    EXPECT_FALSE(Player::Sees("RaceLevelUpUser"));
    EXPECT_TRUE(Player::Sees("Rewards")) << "the others were meant for the same window";
}

TEST_F(Garage, ACardThatReachesALevelAndATuningStageTellsOneAfterTheOther) {
    const std::string id = "engine_DOVAVA_common";
    Give(id);
    Car().UpgradeCards[0] = id;
    Profile().Resources[id] = 2;
    Profile().Resources["xp"] = GlobalData::Configurations->Levels[1]->minExp - 1;
    const auto& stages = GlobalData::Configurations->CarTuningRewards;
    TuningUtils::GetTuningData(Car().Model).TuningPoints = stages[1]->tuningPointsMin - 1;
    Player::Press("Map/AllCards");
    GameRun::Wait(0.5f);
    Player::Press("CardInfo/Upgrade");
    GameRun::Wait(0.5f);
    EXPECT_FALSE(Player::Sees("Rewards")) << "its icons still fly";
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLevelUpUser/Ok"); }));
    EXPECT_FALSE(Player::Sees("Rewards"));
    Player::Press("RaceLevelUpUser/Ok");
    EXPECT_TRUE(GameRun::Until([] { return Player::Sees("Rewards"); }, 1));
}

TEST_F(Garage, WhoTapsOnBuysNothingBeforeHeReadsOfHisNewLevel) {
    Ptr<CarCardData> card = Give("engine_DOVAVA_common");
    Profile().Resources[card->Id] = 20;
    Profile().Resources["silver"] = 10000;
    Player::Press("Map/AllCards");
    GameRun::Wait(0.5f);
    for (int later : {0, 1}) {  // a tap takes two pictures
        const int level = card->Level;
        Profile().Resources["xp"] = GlobalData::Configurations->Levels[level]->minExp - 1;
        const Vector2 there = Player::PlaceOf("CardInfo/Upgrade");
        Player::Press("CardInfo/Upgrade");
        Player::Wait(Player::frame * static_cast<float>(later));
        for (int taps = 0; taps < 100 && !Player::Sees("RaceLevelUpUser"); ++taps) Player::Down(there), Player::Up();
        EXPECT_EQ(card->Level, level + 1);
        Player::Press("RaceLevelUpUser/Close");
        Player::Wait(1);
    }
}

TEST_F(Garage, UpgradeBringsTheWaitingStarAndThenTheCards) {
    EarnStar();
    Give("engine_DOVAVA_common");
    Player::Press("Map/Garage");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::GarageWithCarlist); }));
    Player::Press("Ways/Improve");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::CarUpgradeCards); }));
    int stars = Car().Stars;
    Player::Press("CarStarsUpgradeInfoDialog/Upgrade");
    EXPECT_EQ(Car().Stars, stars + 1);
    EXPECT_TRUE(GameRun::IsOn(ScreenType::CarUpgradeCards));
}

TEST_F(Garage, UpgradeLeadsToTheBetterCardThatNoMarkTellsOf) {
    Profile().Resources["silver"] = 1000000;
    for (auto& config : GlobalData::Configurations->CarUpgradeCards)
        if (config->type == "engine") Give(config->id)->CarModels = {Car().Model};  // it was listed
    Car().UpgradeCards[0] = UpgradeRules::GetCardsBestFirst(0).back()->Id;
    ASSERT_TRUE(UpgradeRules::GetWaitingCards(Car(), 0).empty());
    Player::Press("Map/Garage");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::GarageWithCarlist); }));
    Player::Press("Ways/Improve");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::CarUpgradeCards); }));
    const Rect seen = RectTransform::Of(Player::Find("Inventory/Scroller")).ScreenRect();
    EXPECT_EQ(std::ranges::count_if(Player::Find("Scroller/Cards").FindAll<CardPartInventoryContainer>(),
                                    [&](auto* item) {
                                        return item->Data() == UpgradeRules::FindBetterCard(Car()) &&
                                               seen.Contains(RectTransform::Of(item->Object()).ScreenRect().Centre());
                                    }),
              1);
    EXPECT_FALSE(Player::Sees("Chosen/RaiseAndInstall")) << "which costs silver, under the finger that pressed";
}

TEST_F(Garage, AClassIsMarkedUntilItsStarIsTaken) {
    Enter();
    Player::Press("CarUpgradeCards/Cars");
    GameRun::Wait(1.5f);
    EXPECT_FALSE(Player::Sees("Classes/DoorBadge"));
    EarnStar();
    UserProfileExtensions::SetResource(Profile(), "silver", 20000);  // told, as by the market above the list
    EXPECT_TRUE(Player::Sees("Classes/DoorBadge"));
    Player::Press("Ways/Own/Stars");
    Player::Press("CarStarsUpgradeInfoDialog/Upgrade");
    ASSERT_TRUE(Player::Sees("CarListExtended/Classes"));
    EXPECT_FALSE(Player::Sees("Classes/DoorBadge"));
}

TEST_F(Garage, TheListOpensAtTheCarWhoseFiguresItShows) {
    const std::string first = Car().Model;
    for (auto& config : GlobalData::Configurations->Cars)
        if (config->id != first) Own(config->id);
    Profile().ActiveCarModel = first;  // the weakest, far down
    Enter();
    auto isChosenSeen = [] {
        const Rect seen = RectTransform::Of(Player::Find("CarListExtended/Blocks/Window")).ScreenRect();
        return std::ranges::any_of(Player::Find("CarListExtended/Own").Children(), [&](SceneObject* item) {
            return ContextOf<CarContext>(*item)->IsSelected &&
                   seen.Contains(RectTransform::Of(*item).ScreenRect().Centre());
        });
    };
    Player::Press("CarUpgradeCards/Cars");
    GameRun::Wait(2);
    Picture("car-list-far-down");
    EXPECT_TRUE(isChosenSeen());

    // Before a finger comes down on another car, at 12 pictures a second, too.
    Player::Press("CarListExtended/Close");
    GameRun::Wait(0.5f);
    Player::frame = 1 / 12.f;
    Player::Press("CarUpgradeCards/Cars");
    Player::Wait(4 * Player::frame);
    Player::frame = 0.02f;
    EXPECT_TRUE(isChosenSeen());
}

TEST_F(Garage, OnALongPhoneTheCarListMakesRoomForTabsOnlyWhereTheyAre) {
    Window::Resize(1600, 720);
    Player::Press("NavigationPanel/Cars");
    GameRun::Wait(1.5f);
    auto& list = RectTransform::Of(Player::Find("CarList/Frame"));
    const float low = list.SizeDelta().y;
    EXPECT_GT(list.AnchoredPosition().y, 30);
    Player::Press("CarList/Frame/Close");
    Player::Press("Map/Garage");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::GarageWithCarlist); }));
    Player::Press("Ways/Cars");
    GameRun::Wait(0.5f);
    auto& whole = RectTransform::Of(Player::Find("CarList/Frame"));
    EXPECT_GT(whole.SizeDelta().y, low);
    EXPECT_EQ(whole.AnchoredPosition().y, 0);
    Window::Resize(1280, 720);
}

TEST_F(Garage, TheStripMarksTheCarThatRaces) {
    const std::string first = Car().Model;
    Own("tamarin_vesper");
    Profile().ActiveCarModel = first;
    Player::Press("Map/Garage");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::GarageWithCarlist); }));
    auto marked = [] {
        std::string names;
        for (SceneObject* car : Player::Find("Strip/Row").Children())
            if (car->FindChild("Active")->IsActive()) names += car->FindChild("Name")->Get<Label>().GetText();
        return names;
    };
    EXPECT_EQ(marked(), LocalizationManager::Get(first));
    Player::Press("Arrows/PrevCar");
    Player::Press("Own/Stars");
    EXPECT_EQ(Car().Model, "tamarin_vesper") << "who works on a car takes it";
    EXPECT_EQ(marked(), LocalizationManager::Get("tamarin_vesper"));
}

TEST_F(Garage, TheCarRacesWithItsCardsAndALostRaceLeadsToMore) {
    Profile().TutorialProgress = TutorialStage::COMPLETED;
    float before = CarDataExtensions::CalculateCarParamPlayer(Car(), CarParameterType::ENGINE_POWER);
    Give("engine_DOVAVA_common");
    Give("tyre_DOVAVA_common");
    UpgradeRules::Install(Car(), "engine_DOVAVA_common");
    Player::Press("Start/Race");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Race); }));
    EXPECT_GT(RaceController::Instance()->RaceData()->PlayerMember()->Parameters->Power, before);
    UiController::Instance()->ShowDialog<RaceLooseController>("RaceLoose")->InitializeAuto(0);
    GameRun::Wait(0.5f);
    Player::Press("RaceLoose/Garage");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Garage); }));
    Player::Press(Key::Return);
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::CarUpgradeCards); }));
    OpenSlot("Tyre");
    Player::Press("Install");
    EXPECT_EQ(Car().UpgradeCards[3], "tyre_DOVAVA_common");
    Player::Press("CarUpgradeCards/Home");
    EXPECT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
}

// Two fingers press at once: the way to look at the car takes the tabs and their list away, which is taking pictures.
TEST_F(Garage, NoCoverStaysOfAListThatIsGone) {
    Enter();
    GameRun::Wait(1);  // the tabs slide in
    const Vector2 look = Player::PlaceOf("ShowModeButton/Look"), tab = Player::PlaceOf("NavigationPanel/Cars");
    for (auto kind : {InputEvent::Kind::FingerDown, InputEvent::Kind::FingerUp}) {
        Input::Inject({.kind = kind, .finger = 1, .position = look});
        Input::Inject({.kind = kind, .finger = 2, .position = tab});
        Player::Wait(0.02f);
    }
    auto isCovered = [] { return SplashScreenController::Instance()->IsActive(); };
    ASSERT_TRUE(GameRun::Until(isCovered, 1));
    EXPECT_TRUE(GameRun::Until([&] { return !isCovered(); }, 2));
}

void Garage::LookAtAll() {
    Profile().Resources["silver"] = 48250;
    int level = 1;
    for (const char* id : {"engine_DOVAVA_common", "engine_ZIVEVU_common", "engine_VOVAZ_rare", "engine_DOVAVA_epic",
                           "engine_VOVAZ_legend", "nitro_DOVAVA_rare", "tyre_DOVAVA_common", "steering_VOVAZ_legend"}) {
        Give(id, level = level % 4 + 1);
        Profile().Resources[id] = 3 * level;
    }
    UpgradeRules::Install(Car(), "engine_ZIVEVU_common");
    UpgradeRules::Install(Car(), "nitro_DOVAVA_rare");
    UpgradeRules::Install(Car(), "steering_VOVAZ_legend");
    GameRun::Wait(0.3f);
    if (Player::Sees("Rewards")) Player::Press("Rewards/Ok");  // better cards reach a tuning stage
    Picture("hub");
    Player::Press("NavigationPanel/Cars");
    GameRun::Wait(1.5f);
    Picture("cars");
    Player::Press("CarList/Close");
    Enter();
    GameRun::Wait(1);  // the tabs slide in
    Picture("garage");
    OpenSlot("Engine");
    Picture("cards");
    Player::Press("Chosen/About");
    Picture("card");
    Player::Press("CarCardInfo/Close");
    Player::Press("Slots/Engine");
    GameRun::Wait(0.5f);
    Player::Press("ShowModeButton/Stars");
    Picture("star");
    Player::Press("CarStarsUpgradeInfoDialog/Upgrade");
    Picture("blueprints");
    Player::Press("BlueprintsAlert/Close");
    Player::Press("CarStarsUpgradeInfoDialog/Close");
    Player::Press("ShowModeButton/Look");
    GameRun::Wait(0.6f);
    Player::Press("Show/MotorOn");
    Picture("show");
}

TEST_F(Garage, LooksWellInEveryForm) { LookAtAll(); }
TEST_F(Garage, LooksWellInRussian) {
    LocalizationManager::Initialize(LocalizationManager::Russian);
    EventManager::DispatchEvent(EventTypeConstants::LOCALIZATION_CHANGED);
    LookAtAll();
}
