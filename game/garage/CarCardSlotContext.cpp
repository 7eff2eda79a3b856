#include "game/garage/CarCardSlotContext.h"

#include "game/data/ConfigUpgrades.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(CarCardSlotContext, Title, IsEmtpy, IsFilled, IsMarker, MarkerCount, IsSelected, SlotLevel)

void CarCardSlotContext::Initialize(int index) {
    SlotIndex = index;
    Update();
}

void CarCardSlotContext::Update() {
    Title = LocalizationManager::Get(CarUpgradeCardsConfig::GetSlotType(SlotIndex));
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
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
}

}  // namespace Game
