#include "game/garage/CarUpgradeLevelPanel.h"

#include <algorithm>
#include <utility>

#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "game/data/GlobalData.h"
#include "game/economy/DialogUtils.h"
#include "game/frame/EventManager.h"
#include "game/presentation/AudioController.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CarUpgradeLevelPanelContext, Level, LevelMax, IsLevelMaxReached, LevelCanUpgrade, IsAnimated, LevelProgress,
       CurrentFreeExpCar)
FIELDS(CarUpgradeLevelPanel, speedAnimation)
HANDLERS(CarUpgradeLevelPanel, OnUpgradeLevel, OnCantUpgradeLevel)

using ResourceIdConstants::EXPERIENCE_CAR_FREE;
using namespace ConfigurationsExtensions;

namespace {
int FreeExperience() { return UserProfileExtensions::GetResource(User(), EXPERIENCE_CAR_FREE); }
// From the beginning of its level to that of the next one.
int StepOf(const CarData& car) { return std::max(0, GetLevelNext(car)->minExp - GetLevelCurrent(car)->minExp); }
}  // namespace

void CarUpgradeLevelPanel::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::CAR_TECH_UPDATED, &CarUpgradeLevelPanel::OnChanged);
    Listen(EventManager::Instance(), "ProfileResourcesChanged", &CarUpgradeLevelPanel::OnChanged);
    Listen(EventManager::Instance(), EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED,
           &CarUpgradeLevelPanel::OnActiveCarChanged);
    context = ContextOf<CarUpgradeLevelPanelContext>(Object());
    OnActiveCarChanged();
}
void CarUpgradeLevelPanel::OnDisabled() {
    StopAllTasks();
    EndLevelUp();
}

void CarUpgradeLevelPanel::OnActiveCarChanged() {
    carData = UserProfileExtensions::GetActiveCar(User());
    RefreshLevel(true);
}

void CarUpgradeLevelPanel::RefreshLevel(bool withAnimation) {
    if (!carData) return;
    auto current = GetLevelCurrent(*carData), next = GetLevelNext(*carData), most = GetLevelMax(*carData);
    context->Level = current->index;
    context->LevelMax = most->index;
    context->IsLevelMaxReached = current->index >= most->index;
    context->LevelCanUpgrade = CarDataExtensions::CanLevelUpgrade(*carData);
    auto free = GetConfiguration(ResourceItem(EXPERIENCE_CAR_FREE, 1));
    context->CurrentFreeExpCar = context->IsLevelMaxReached
                                     ? "MAX"
                                     : GetColorAmount(*free, Format("{0}/{1}", FreeExperience(), StepOf(*carData)));
    float target = context->IsLevelMaxReached
                       ? 1
                       : InverseLerp(static_cast<float>(current->minExp), static_cast<float>(next->minExp),
                                     static_cast<float>(carData->FinishCount));
    if (withAnimation) {
        StopAllTasks();
        EndLevelUp();
        StartTask(OnEnableLevelAnimate(target));
    } else if (!context->IsAnimated)
        context->LevelProgress = target;
}

Task<> CarUpgradeLevelPanel::OnEnableLevelAnimate(float target) {
    constexpr float Pause = 0.8f;
    context->IsAnimated = true;
    context->LevelProgress = 0;
    co_await Seconds(Pause);
    while (context->LevelProgress < target) {
        context->LevelProgress = std::min(target, context->LevelProgress + speedAnimation * Time::Delta());
        co_await NextFrame();
    }
    context->IsAnimated = false;
}

void CarUpgradeLevelPanel::OnUpgradeLevel() {
    if (context->IsAnimated || !carData) return;
    int moved = std::min(FreeExperience(), StepOf(*carData));
    context->IsAnimated = isRising = true;  // the bar runs to its end first
    CarDataExtensions::AddExperience(*carData, moved);
    CarDataExtensions::Validate(carData);
    UserProfileExtensions::RemoveResource(User(), EXPERIENCE_CAR_FREE, moved);
    SaveGame();
    StartTask(UpgradeLevelAnimate());
}

Task<> CarUpgradeLevelPanel::UpgradeLevelAnimate() {
    AudioController::Instance()->StartPlay(true, "UI/1509_loop", true);
    while (context->LevelProgress < 1) {
        context->LevelProgress = std::min(1.f, context->LevelProgress + speedAnimation * Time::Delta());
        co_await NextFrame();
    }
    AudioController::Instance()->StartPlay(true, "UI/1420");
    EndLevelUp();
}

// Also when the player leaves, or changes the car, before the bar is full.
void CarUpgradeLevelPanel::EndLevelUp() {
    context->IsAnimated = false;
    if (!std::exchange(isRising, false)) return;
    AudioController::Instance()->StopPlay("UI/1509_loop");
    EventManager::DispatchEvent(EventTypeConstants::CAR_TECH_UPDATED);
    EventManager::DispatchEvent(EventTypeConstants::CAR_RANK_UPDATED);  // a level brings the next rank closer
}

void CarUpgradeLevelPanel::OnCantUpgradeLevel() {
    if (!carData) return;
    if (context->IsLevelMaxReached)
        UiController::Instance()->ShowDialog("Alerts/CarLevelAlert");
    else
        DialogUtils::ShowAlertDialogByCurrency(EXPERIENCE_CAR_FREE, StepOf(*carData));
}

}  // namespace Game
