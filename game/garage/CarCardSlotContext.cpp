#include "game/garage/CarCardSlotContext.h"

#include "game/data/ConfigUpgrades.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(CarCardSlotContext, Title, IsEmtpy, IsFilled, IsMarker, IsMarkerAnimated, MarkerCount, IsSelected, SlotLevel)

void CarCardSlotContext::Initialize(int index) {
    SlotIndex = index;
    Update(true);
}

void CarCardSlotContext::Update(bool showAnimatedMarkers) {
    Title = LocalizationManager::Get(CarUpgradeCardsConfig::GetSlotType(SlotIndex));
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
    if (!car) return;
    newCardsList.clear();
    IsFilled = !car->UpgradeCards[SlotIndex].empty();
    IsEmtpy = !IsFilled;
    SlotLevel = car->SlotLevels[SlotIndex];
    List<Ptr<CarCardData>> waiting = UpgradeRules::GetWaitingCards(*car, SlotIndex);
    IsMarker = !waiting.empty();
    IsMarkerAnimated = false;  // begins anew, in step with the other slots
    IsMarkerAnimated = IsMarker && showAnimatedMarkers;
    MarkerCount = IsFilled ? (IsMarker ? "1" : "") : std::to_string(waiting.Count());
    if (IsFilled)
        for (auto& card : waiting) newCardsList.push_back(card->Id);
}

}  // namespace Game
