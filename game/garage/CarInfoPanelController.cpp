#include "game/garage/CarInfoPanelController.h"

#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/garage/RanksInfoDialogController.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/RankRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CarInfoPanelContext, RankText, RankCurrentPoints, RankCurrentProgress, IsShowRankPrize, ImagePrizeNext,
       IsMarkerRank)
FIELDS(CarInfoPanelController, autoUpdate, usingOnResourcesUpdated, animationTime)
HANDLERS(CarInfoPanelController, OnClickRank)

namespace Names = EventTypeConstants;

void CarInfoPanelController::OnEnabled() {
    auto& bus = EventManager::Instance();
    Listen(bus, ProfileResourcesChangedEvent::ID, &CarInfoPanelController::OnResourcesUpdated);
    Listen(bus, Names::ACTIVE_CAR_MODEL_CHANGED, &CarInfoPanelController::OnActiveCarChanged);
    Listen(bus, Names::CAR_TECH_UPDATED, &CarInfoPanelController::OnTechUpdated);
    Listen(bus, Names::CAR_RANK_UPDATED, &CarInfoPanelController::OnRankUpdated);
    UpdateContext(false);
}

void CarInfoPanelController::UpdateContext(bool withAnimation) {
    if (autoUpdate) UpdateContext(UserProfileExtensions::GetActiveCar(User()), withAnimation);
}
void CarInfoPanelController::UpdateContext(const Ptr<CarData>& car, bool withAnimation) {
    carData = car;
    OnTechUpdated();
    UpdateRank(withAnimation);
}

void CarInfoPanelController::OnTechUpdated() {
    if (carData) ContextOf<CarInfoPanelContext>(Object())->ShowCog(*carData);
}
void CarInfoPanelController::OnResourcesUpdated(const ProfileResourcesChangedEvent& event) {
    if (usingOnResourcesUpdated && event.ResourceId == ResourceIdConstants::LEAGUE_RATING_POINTS) UpdateRank(true);
}

void CarInfoPanelController::UpdateRank(bool withAnimation) {
    if (!carData) return;
    StopAllTasks();
    int shown = ContextOf<CarInfoPanelContext>(Object())->RankCurrentPoints;
    if (withAnimation && shown != carData->FinishCount)
        StartTask(RankAnimation(shown, carData->FinishCount));
    else
        ShowRank(carData->FinishCount);
}

Task<> CarInfoPanelController::RankAnimation(int from, int to) {
    std::function<void(float)> count = [=, this](float part) {
        ShowRank(from + static_cast<int>(static_cast<float>(to - from) * part));
    };
    co_await CoroutineUtils::DoWithUpdate(animationTime, count);
}

void CarInfoPanelController::ShowRank(int points) {
    auto context = ContextOf<CarInfoPanelContext>(Object());
    const RankRules::Rank &reached = RankRules::Reached(points), &next = RankRules::Next(points);
    context->RankCurrentPoints = points;
    context->RankText = std::to_string(reached.index);
    context->RankCurrentProgress = RankRules::GetProgress(next, points);
    context->IsMarkerRank = RankRules::CountWaiting(*carData, points) > 0;
    context->IsShowRankPrize = next.index > reached.index;
    if (!context->IsShowRankPrize) return;
    ResourceItem prize = ConfigurationsUtils::ParseResource(RankRules::GetPrize(*carData, next));
    context->ImagePrizeNext = LoadPicture(ConfigurationsExtensions::GetConfiguration(prize)->image);
}

void CarInfoPanelController::OnClickRank() {
    if (!carData) return;
    if (GameSocialAccountUtils::CanCompete())
        UiController::Instance()->ShowDialog<RanksInfoDialogController>("RanksInfoDialog")->Initialize(carData);
    else
        UiController::Instance()->ShowDialog("Alerts/SocialLogInAlert");
}

}  // namespace Game
