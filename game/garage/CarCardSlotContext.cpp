#include "game/garage/CarCardSlotContext.h"

#include "game/data/ConfigUpgrades.h"
#include "game/data/GlobalData.h"
#include "game/data/UserProfileExtensions.h"
#include "game/frame/LocalizationManager.h"
#include "game/garage/CarCardInfoController.h"
#include "game/garage/UpgradeRules.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CarCardSlotContext, Title, IsEmtpy, IsFilled, IsMarker, MarkerCount, IsMarkerCanInstall, IsMarkerNewPart,
       IsSelected, SlotLevel)
HANDLERS(CarCardSlotContext, OnClick)

void CarCardSlotContext::Initialize(int index) {
    SlotIndex = index;
    Title = LocalizationManager::Get(CarUpgradeCardsConfig::GetSlotType(index));
    Update(true);
}

void CarCardSlotContext::Update(bool showAnimatedMarkers) {
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(*GlobalData::UserProfile);
    if (!car) return;
    newCardsList.clear();
    IsFilled = !car->UpgradeCards[SlotIndex].empty();
    IsEmtpy = !IsFilled;
    SlotLevel = car->SlotLevels[SlotIndex];
    int waiting = 0;
    if (IsFilled) {
        for (auto& card : UpgradeRules::GetNewCards(*car, SlotIndex)) newCardsList.push_back(card->Id);
        waiting = newCardsList.empty() ? 0 : 1;
    } else
        waiting = UpgradeRules::GetCards(SlotIndex).Count();
    IsMarker = waiting > 0;
    MarkerCount = IsFilled && waiting == 0 ? "" : std::to_string(waiting);
    IsMarkerCanInstall = IsEmtpy && waiting > 0 && showAnimatedMarkers;
    IsMarkerNewPart = IsFilled && waiting > 0 && showAnimatedMarkers;
}

void CarCardSlotContext::OnClick() {
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(*GlobalData::UserProfile);
    if (car && !car->UpgradeCards[SlotIndex].empty())
        UiController::Instance()
            ->ShowDialog<CarCardInfoController>("CarCardInfo")
            ->Initialize(car->UpgradeCards[SlotIndex], false, true);
}

}  // namespace Game
