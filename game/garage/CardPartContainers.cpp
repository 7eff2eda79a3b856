#include "game/garage/CardPartContainers.h"

#include "engine/core/Format.h"
#include "game/data/GlobalData.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(CardPartInventoryContainer, card, SelectedBorderField, IsInstalledField, IsMarkerNewPartField,
       CogAdditionalField, cogColorPositiv, cogColorNegative)
HANDLERS(CardPartInventoryContainer, OnClick)
FIELDS(CardPartSlotContainer, slotIndex, card)
HANDLERS(CardPartSlotContainer, OnClickFilter)

void CardPartInventoryContainer::UpdateWith(const Ptr<CarCardData>& data, int slot) {
    slotIndex = slot;
    card->UpdateWith(data);
    UpdateProperties();
}

void CardPartInventoryContainer::UpdateProperties() {
    card->UpdateProperties();
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
    bool isInstalled = car->UpgradeCards[slotIndex] == Data()->Id;
    IsInstalledField->SetActive(isInstalled);
    SetNewPart(false);
    CogAdditionalField->SetText("");
    CogAdditionalField->Object().SetActive(!isInstalled);
    if (isInstalled) return;
    CarData with = *car;
    with.UpgradeCards[slotIndex] = Data()->Id;
    int gain = CarDataExtensions::GetCog(with) - CarDataExtensions::GetCog(*car);
    CogAdditionalField->SetText(Format("{0:+}", gain));
    CogAdditionalField->SetColour(gain > 0 ? cogColorPositiv : gain < 0 ? cogColorNegative : Color(1, 1, 1));
}

void CardPartInventoryContainer::OnClick() {
    if (isCanClick && OnClickAction) OnClickAction(*this);
}

void CardPartSlotContainer::OnCreated() {
    context = ContextOf<CarCardSlotContext>(Object());
    context->Initialize(slotIndex);
}

void CardPartSlotContainer::UpdateSlot(bool showAnimatedMarkers) {
    std::string id = UserProfileExtensions::GetActiveCar(User())->UpgradeCards[slotIndex];
    if (!id.empty()) card->UpdateWith(id);
    card->Object().SetActive(!id.empty());
    context->Update(showAnimatedMarkers);
}

void CardPartSlotContainer::OnClickFilter() {
    if (OnClickFilterAction) OnClickFilterAction(*this);
}

}  // namespace Game
