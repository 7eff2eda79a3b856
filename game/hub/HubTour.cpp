#include "game/hub/HubTour.h"

#include <utility>

#include "engine/scene/Scene.h"
#include "game/data/GlobalData.h"
#include "game/economy/CrateOpeningDialogController.h"
#include "game/economy/RecipientReservedPrizesController.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/hub/MapArenaScreenController.h"
#include "game/hub/NavigationPanelController.h"
#include "game/race/RaceStarter.h"
#include "game/rules/CarUtils.h"
#include "game/rules/CrateSlotsUtils.h"
#include "game/rules/TutorialExtensions.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"
#include "game/ui/WayToHub.h"

namespace Game {

FIELDS(HubTour, panels, animation_time)
HANDLERS(HubTour, OnClickNext)
FIELDS(MapTutorial)
FIELDS(MapTutorial2)

namespace {

// The first one ends with a car that waits, or with the list of all cars; the second one begins when the player is
// back.
Task<> PlayBoth() {
    co_await WayToHub::Open();  // he may ask for it in the garage
    EventManager::DispatchEvent(EventTypeConstants::NAVIGATION_PANEL_CLOSE_CURRENT);
    co_await Until(RecipientReservedPrizesController::IsAllTold);
    auto first = UiController::Instance()->ShowDialog<MapTutorial>("MapTutorial");
    co_await first->Wait();
    if (!first->Result) co_return;
    co_await Until(RecipientReservedPrizesController::IsAllTold);
    UiController::Instance()->ShowDialog<MapTutorial2>("MapTutorial2");
}

Ptr<CrateSlotData> OpenCrateSlot() {
    return First(Profile().CrateSlots, [](auto& slot) { return slot.IsOpen(); });
}

}  // namespace

// Only who has completed the tutorial is offered a tour: he stays there.
static void CompleteStage() {
    TutorialStage& stage = Profile().TutorialProgress;
    stage = TutorialExtensions::GetNext(stage);
    SaveGame();
}

void HubTour::PlayAll() {
    static Started<> tour;
    tour.Stop();  // one at a time: its second part may still wait for the player
    for (HubTour* open : Scenes::FindAll<HubTour>()) open->Close(false);
    tour = UiController::Instance()->StartTask(PlayBoth());
}

void HubTour::OnCreated() {
    for (auto& panel : panels) panel->Object().SetActive(false);
}
void HubTour::OnStart() { StartTask(Play()); }
// The hub is left: a car that a crate brought leads away.
void HubTour::OnDisabled() {
    if (IsOpened()) Close(true);  // the next part begins when the player is back
}

Task<> HubTour::Play() {
    std::vector<Step> steps = Steps();
    for (size_t i = 0; i < steps.size() && i < panels.size(); ++i) {
        if (steps[i].isThere && !steps[i].isThere()) continue;
        if (steps[i].pause > 0) co_await Seconds(steps[i].pause);
        Object().MoveToLast();
        co_await Fade(panels[i], true);
        isPressed = false;
        co_await Until([this] { return isPressed; });
        co_await Fade(panels[i], false);
        if (steps[i].go) co_await steps[i].go();
    }
    Close(true);
}

Task<> HubTour::Fade(Ref<CanvasGroup> panel, bool isComing) {
    panel->Object().SetActive(true);
    panel->SetInteractable(false);
    std::function<void(float)> fade = [=](float part) { panel->SetAlpha(isComing ? part : 1 - part); };
    co_await CoroutineUtils::DoWithUpdate(animation_time, fade);
    panel->SetAlpha(1);
    panel->SetInteractable(isComing);
    panel->Object().SetActive(isComing);
}

Task<> HubTour::OpenCrate() {
    EventManager::DispatchEvent(EventTypeConstants::NAVIGATION_PANEL_CLOSE_CURRENT);
    CrateSlotsUtils::Open(OpenCrateSlot());
    co_await NextFrame();
    co_await Until([] { return !UiController::Instance()->FindInChildren<CrateOpeningDialogController>(); });
}

// ----------------------------------------------------------------------------------------------------------- the parts

std::vector<HubTour::Step> MapTutorial::Steps() {
    auto market = [this]() -> Task<> {
        EventManager::DispatchEvent(NavigationPanelMarketEvent(MarketControllerTab::Blueprints));
        Object().MoveToLast();
        co_return;
    };
    auto cars = [this]() -> Task<> {
        EventManager::DispatchEvent(EventTypeConstants::NAVIGATION_PANEL_CARS);
        Object().MoveToLast();
        co_return;
    };
    auto claim = []() -> Task<> {
        CompleteStage();
        UiController::Instance()->StartTask(CarUtils::CheckForClaimCars());
        co_return;
    };
    return {{.go = market, .pause = Pause},
            {.isThere = [] { return static_cast<bool>(OpenCrateSlot()); }, .go = [this] { return OpenCrate(); }},
            {.go = cars, .pause = Pause},
            {.isThere = CarUtils::CanClaimCars, .go = claim}};
}

// The car that he began with is only shown: the next race counts, also for who leaves the tour or the game by then.
std::vector<HubTour::Step> MapTutorial2::Steps() {
    auto map = [this]() -> Task<> {
        auto* splash = SplashScreenController::Instance();
        co_await splash->ShowByType(SplashScreenType::BLACK);
        auto* hub = UiController::Instance()->GetOpenedScreen<MapArenaScreenController>(ScreenType::Map);
        isFirstCarShown = hub && !User().Cars.empty();
        if (isFirstCarShown) hub->LookAt(User().Cars.front()->Model);
        co_await splash->Hide();
    };
    auto race = [this]() -> Task<> {
        CompleteStage();
        ShowOwnCar();
        RaceStarter::Start(RaceOrigin::CrowdRaces, RaceStarter::Rivals::Kept);
        co_return;
    };
    return {{.go = map, .pause = Pause}, {}, {.go = race, .pause = Pause}};
}

void MapTutorial2::ShowOwnCar() {
    if (std::exchange(isFirstCarShown, false))
        EventManager::DispatchEvent(EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED);
}
void MapTutorial2::Close(bool result) {
    if (!result) ShowOwnCar();
    HubTour::Close(result);
}

}  // namespace Game
