#include "game/hub/NavigationPanelController.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/economy/MarketController.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/TimeUtils.h"
#include "game/online/BankStoreManager.h"
#include "game/rules/CarContextManager.h"
#include "game/rules/CarUtils.h"
#include "game/rules/MarketOffers.h"
#include "game/rules/NavigationMarkers.h"
#include "game/rules/PrizesWaiting.h"
#include "game/rules/RankRules.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/PanelFigures.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(NavigationPanelContext, IsVip, RacesMarker, EventsMarker, PlayerProfileMarker, DailyMissionsMarker,
       PlayerAvatarChangeMarker, CanUpgrade, MarketMark, SilverAmount, GoldAmount, RatingSeries, CarsCount, DailyCount,
       Experience, ExperienceProgress, Avatar, Name, ProfileTimer)
FIELDS(NavigationPanelController, racesButton, eventsButton, carListButton, dailyMissionButton, marketButton,
       profileButton, garageInfoTrans, dailyInfoTrans, marketInfoTrans, playerInfoTrans, garagePanelsInfo,
       dailyPanelsInfo, marketPanelsInfo, playerPanelsInfo, speedInfoPanels, pauseInfoPanels)
HANDLERS(NavigationPanelController, MapButtonHandler, SelectCarButtonHandler, DailyMissionsButtonHandler,
         ProfileInfoButtonHandler, MarketButtonHandler, ShowMap, StartAnimationInfoPanels, ActivateGarageInfoPanels,
         ActivateDailyInfoPanels, ActivateMarketInfoPanels, ActivatePlayerInfoPanels)

namespace Names = EventTypeConstants;

namespace {

void Show(const Ref<Image>& highlight, bool active) {
    if (highlight) highlight->Object().SetActive(active);
}
bool IsShown(const Ref<Image>& highlight) { return highlight && highlight->Object().IsActiveSelf(); }

ScreenType CurrentScreen() {
    auto* screen = UiController::Instance()->GetCurrentScreen();
    return screen ? screen->Type : ScreenType::Map;
}

}  // namespace

// ------------------------------------------------------------------------------------------------------------ life

void NavigationPanelController::OnCreated() { context = ContextOf<NavigationPanelContext>(Object()); }

void NavigationPanelController::OnEnabled() {
    auto& bus = EventManager::Instance();
    Listen(bus, "FBLogPurchase", &NavigationPanelController::UpdateVipStatus);
    Listen(bus, Names::AVATAR_CHANGED, &NavigationPanelController::OnAvatarUpdated);
    Listen(bus, Names::NICKNAME_CHANGED, &NavigationPanelController::UpdateNickname);
    Listen(bus, ProfileResourcesChangedEvent::ID, &NavigationPanelController::OnResourcesUpdated);
    Listen(bus, Names::ACHIEVEMENT_UPDATED, &NavigationPanelController::UpdateMissionsMarker);
    Listen(bus, Names::MARKET_REFRESHED, &NavigationPanelController::OnCarsChanged);
    Listen(bus, Names::CAR_TECH_UPDATED, &NavigationPanelController::OnCarsChanged);
    Listen(bus, NavigationPanelMarketEvent::ID, &NavigationPanelController::OnMarketEvent);
    Listen(bus, Names::NAVIGATION_PANEL_CARS, &NavigationPanelController::SelectCarButtonHandler);
    Listen(bus, Names::NAVIGATION_PANEL_MISSIONS, &NavigationPanelController::DailyMissionsButtonHandler);
    Listen(bus, Names::NAVIGATION_PANEL_CLOSE_CURRENT, &NavigationPanelController::OnCloseCurrent);
    Listen(bus, Names::NAVIGATION_PANEL_RACES_NEED, &NavigationPanelController::MapButtonHandler);
    Listen(bus, Names::ACTIVE_CAR_MODEL_CHANGED, &NavigationPanelController::OnActiveCarChanged);
    Listen(bus, Names::NEW_DAY_STARTED, &NavigationPanelController::OnNewDay);
    UpdateVipStatus();
    UpdateNickname();
    UpdateExperience();
    OnAvatarUpdated();
    UpdateUpgradeMarker();
    UpdateMissionsMarker();
    UpdateMarketsMarker();
    UpdateUserProfileMarker();
    InvalidateSelections();
    // A dialog that waited on the screen while the player was away stays in front.
    auto* screen = FindInParents<ScreenController>();
    if (!screen || !screen->FindInChildren<DialogController>()) OnScreen().MoveToLast();
    InvokeRepeating(&NavigationPanelController::UpdateTimers, 0, 1);
}

void NavigationPanelController::OnStart() { InvalidateSelections(); }  // a new screen is the current one only now

void NavigationPanelController::OnDisabled() {
    CloseCurrentDialog();
    CancelInvoke();
    StopAllTasks();
}

// What stands right on the screen: the panel itself, or what holds it there.
SceneObject& NavigationPanelController::OnScreen() const {
    auto isScreen = [](const SceneObject& object) {
        return object.Find<ScreenController>() || object.Find<UiController>();
    };
    SceneObject* standing = &Object();
    while (standing->Parent() && !isScreen(*standing->Parent())) standing = standing->Parent();
    return *standing;
}

// Over the dialog that it opened, so that the tabs stay in reach.
void NavigationPanelController::OnFrame() {
    if (!dialog || dialog->Object().Parent() != OnScreen().Parent()) return;
    int place = dialog->Object().SiblingIndex();
    if (OnScreen().SiblingIndex() < place) OnScreen().SetSiblingIndex(place);
}

// ------------------------------------------------------------------------------------------------------------ tabs

void NavigationPanelController::MapButtonHandler() {
    Press("CarList", racesButton, Names::NAVIGATION_PANEL_RACES_HAPPENED);
}
void NavigationPanelController::SelectCarButtonHandler() { Press("CarList", carListButton); }
void NavigationPanelController::DailyMissionsButtonHandler() { Press("QuestMissions", dailyMissionButton); }
void NavigationPanelController::ProfileInfoButtonHandler() { Press("UserProfile", profileButton); }

void NavigationPanelController::MarketButtonHandler() {
    if (!IsOpen("Market")) return OpenMarketAt(MarketControllerTab::Crates);
    CloseCurrentDialog();
    InvalidateSelections();
}

void NavigationPanelController::Press(const std::string& name, const Ref<Image>& highlight, const char* event) {
    bool wasOpen = IsOpen(name);
    CloseCurrentDialog();
    if (!wasOpen) {
        if (event) EventManager::DispatchEvent(event);
        if (Take(name, UiController::Instance()->ShowDialog(name))) {
            Show(highlight, true);
            return ShowRacesMarker();
        }
    }
    InvalidateSelections();
}

void NavigationPanelController::OpenMarketAt(MarketControllerTab tab) {
    if (IsOpen("Market")) return dialog->Object().Get<MarketController>().Initialize(tab);
    CloseCurrentDialog();
    Take("Market", MarketController::Open(tab));
    InvalidateSelections();
}

bool NavigationPanelController::Take(const std::string& name, const Hold<DialogController>& opened) {
    if (!opened) return false;
    dialog = opened.Body();
    dialogName = name;
    OnFrame();
    StartTask(WatchDialog(opened));
    return true;
}

// Dialogs have a button of their own to close them.
Task<> NavigationPanelController::WatchDialog(Hold<DialogController> opened) {
    co_await opened->Wait();
    if (!dialogName.empty() && !IsDialogOpen()) OnCloseCurrent();
}

// The dialog is forgotten before it is closed: one that hides raises an event that closes the panel's current dialog,
// and by then that may be the next one.
void NavigationPanelController::CloseCurrentDialog() {
    Ref<DialogController> closed = std::exchange(dialog, nullptr);
    dialogName.clear();
    if (closed && closed->IsOpened()) closed->Close(false);
    for (auto& highlight : {racesButton, carListButton, dailyMissionButton, marketButton, profileButton})
        Show(highlight, false);
}

void NavigationPanelController::InvalidateSelections() {
    bool isOpen = IsDialogOpen();
    ScreenType screen = CurrentScreen();
    Show(racesButton, !isOpen && screen == ScreenType::Map);
    Show(carListButton, isOpen ? dialogName == "CarList" : screen == ScreenType::CarUpgradeCards);
    Show(dailyMissionButton, IsOpen("QuestMissions"));
    Show(marketButton, IsOpen("Market"));
    Show(profileButton, IsOpen("UserProfile"));
    UpdateRacesMarker();
}

void NavigationPanelController::OnMarketEvent(const NavigationPanelMarketEvent& event) { OpenMarketAt(event.Tab); }

void NavigationPanelController::OnCloseCurrent() {
    CloseCurrentDialog();
    InvalidateSelections();
}

// --------------------------------------------------------------------------------------------------------- figures

void NavigationPanelController::UpdateVipStatus() {
    context->IsVip = UserProfileExtensions::IsSubscriptionActive(User());
}

void NavigationPanelController::UpdateNickname() { context->Name = Profile().Nickname; }

void NavigationPanelController::UpdateExperience() {
    auto level = PanelFigures::LevelAt(PanelFigures::Held("xp"));
    context->Experience = level.index;
    context->ExperienceProgress = level.progress;
}

void NavigationPanelController::OnAvatarUpdated() {
    context->Avatar = PanelFigures::Avatar();
    context->PlayerAvatarChangeMarker = NavigationMarkers::IsFlagWaiting(Profile());
}

void NavigationPanelController::UpdateUpgradeMarker() {
    context->CanUpgrade = CarUtils::GetGarageMarker();
    auto* all = CarContextManager::Instance();
    if (all->cars.empty()) all->CreateListCars();
    context->CarsCount = Format("{0}/{1}", User().Cars.Count(), all->cars.Count());
}

void NavigationPanelController::UpdateMissionsMarker() {
    context->DailyCount = "0/0";
    context->DailyMissionsMarker = PrizesWaiting::OfAchievements() || PrizesWaiting::OfSlots();
}

// A pack that the player hasn't looked at, and that he can buy. The hub opens the store, when it is ready for what that
// may bring: here it is only asked once it is open.
static bool IsPackNew() {
    auto isNew = [](auto& offer) {
        return !offer->IsChecked && BankStoreManager::Instance().HasProductInCatalog(offer->ItemId);
    };
    return BankStoreManager::IsInstantiated() && std::ranges::any_of(MarketOffers::GetStarterPacks(), isNew);
}

void NavigationPanelController::UpdateMarketsMarker() {
    context->SilverAmount = PanelFigures::ColourAmount("silver");
    context->GoldAmount = PanelFigures::ColourAmount("gold");
    context->MarketMark = NavigationMarkers::IsMarketWaiting(User()) || IsPackNew();
}

void NavigationPanelController::UpdateRacesMarker() {
    context->RatingSeries = 0;
    racesMarker = RankRules::IsTourWaiting();
    ShowRacesMarker();
}

void NavigationPanelController::ShowRacesMarker() { context->RacesMarker = racesMarker && !IsShown(racesButton); }

void NavigationPanelController::UpdateUserProfileMarker() { context->PlayerProfileMarker = false; }

void NavigationPanelController::UpdateTimers() {
    context->ProfileTimer = TimeUtils::ToLowString(SeriesUtils::GetCurrentSeasonEndTime() - GameDateTime::UtcNow());
    UpdateMissionsMarker();  // cars come back by themselves, and the VIP status ends so
    UpdateMarketsMarker();   // offers are taken and run out
    UpdateVipStatus();
}

void NavigationPanelController::OnResourcesUpdated(const ProfileResourcesChangedEvent&) {
    UpdateExperience();
    UpdateRacesMarker();
    UpdateUpgradeMarker();
    UpdateMarketsMarker();
    UpdateUserProfileMarker();
}

void NavigationPanelController::OnCarsChanged() {
    UpdateMarketsMarker();
    UpdateUpgradeMarker();
}

void NavigationPanelController::OnActiveCarChanged() {
    UpdateUpgradeMarker();
    UpdateRacesMarker();
}

void NavigationPanelController::OnNewDay() {
    UpdateMissionsMarker();
    UpdateMarketsMarker();
    UpdateRacesMarker();
}

// ----------------------------------------------------------------------------------------------------- info panels

void NavigationPanelController::ShowNext(const List<Ref<RectTransform>>& panels, int& index) {
    if (index >= panels.Count()) index = 0;
    for (int i = 0; i < panels.Count(); ++i)
        if (panels[i]) panels[i]->Object().SetActive(i == index);
    ++index;
}

Task<> NavigationPanelController::StartAnimationInfoPanels() {
    for (auto& container : {garageInfoTrans, dailyInfoTrans, marketInfoTrans, playerInfoTrans})
        if (container) container->Object().SetLocalScale(Vector3(1));
    ActivateGarageInfoPanels();
    ActivateDailyInfoPanels();
    ActivateMarketInfoPanels();
    while (true) {
        co_await Seconds(pauseInfoPanels);
        co_await TurnInfoPanels(garageInfoTrans, &NavigationPanelController::ActivateGarageInfoPanels);
        co_await TurnInfoPanels(dailyInfoTrans, &NavigationPanelController::ActivateDailyInfoPanels);
        co_await TurnInfoPanels(marketInfoTrans, &NavigationPanelController::ActivateMarketInfoPanels);
    }
}

// Folds flat, and opens again with the next one.
Task<> NavigationPanelController::TurnInfoPanels(Ref<RectTransform> container,
                                                 void (NavigationPanelController::*showNext)()) {
    if (!container) co_return;
    SceneObject& object = container->Object();
    for (float height = 1; height > 0; height -= speedInfoPanels * Time::Delta()) {
        object.SetLocalScale({1, height, 1});
        co_await NextFrame();
    }
    (this->*showNext)();
    for (float height = 0; height < 1; height += speedInfoPanels * Time::Delta()) {
        object.SetLocalScale({1, height, 1});
        co_await NextFrame();
    }
    object.SetLocalScale(Vector3(1));
}

// --------------------------------------------------------------------------------------------------------- screens

Task<> NavigationPanelController::ShowMap() {
    if (CurrentScreen() != ScreenType::Map) {
        co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::BLACK);
        UiController::Instance()->ShowScreen(ScreenType::Map);
    }
    OnCloseCurrent();
    EventManager::DispatchEvent(Names::NAVIGATION_PANEL_RACES_HAPPENED);
}

Task<> NavigationPanelController::ShowShowcase(Ptr<CarConfig> config) {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    auto& ui = *UiController::Instance();
    if (CurrentScreen() == ScreenType::Showcase) ui.CloseScreen(*ui.GetCurrentScreen(), false);
    ui.ShowScreen(ScreenType::Showcase, config->id, false);
}

Task<> NavigationPanelController::ShowCarUpgrade(Ptr<CarConfig> config, bool canClaim) {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    auto& ui = *UiController::Instance();
    if (canClaim)
        ui.ShowScreen(ScreenType::CarClaim, config->id, false);
    else if (CurrentScreen() != ScreenType::CarUpgradeCards)
        ui.ShowScreen(ScreenType::CarUpgradeCards, {}, false);
    else {
        OnCloseCurrent();
        SplashScreenController::Instance()->Hide();  // no new screen does it
    }
}

}  // namespace Game
