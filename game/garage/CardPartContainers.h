#pragma once

#include <functional>

#include "game/economy/CardContainers.h"
#include "game/garage/CarCardSlotContext.h"

namespace Game {

// A card of the player in the list for a slot.
class CardPartInventoryContainer : public Component {
public:
    Ref<CardPartContainer> card;
    Ref<SceneObject> SelectedBorderField, IsInstalledField, IsMarkerNewPartField;
    Ref<Label> CogAdditionalField;  // what the car's rating would gain
    Color cogColorPositiv, cogColorNegative;

    std::function<void(CardPartInventoryContainer&)> OnClickAction;
    bool isCanClick = true;

    void UpdateWith(const Ptr<CarCardData>& data, int slotIndex);
    void UpdateProperties();
    void OnClick();
    const Ptr<CarCardData>& Data() const { return card->cardData; }
    bool IsInstalled() const { return IsInstalledField->IsActiveSelf(); }
    void SetSelected(bool selected) { SelectedBorderField->SetActive(selected); }
    void SetNewPart(bool isNew) { IsMarkerNewPartField->SetActive(isNew); }
    TYPE_OF(CardPartInventoryContainer, Component)

private:
    int slotIndex = 0;
};

// A slot of the active car with the card in it.
class CardPartSlotContainer : public Component {
public:
    int slotIndex = 0;
    Ref<CardPartContainer> card;
    std::function<void(CardPartSlotContainer&)> OnClickFilterAction;

    void UpdateSlot(bool showAnimatedMarkers);
    void OnClickFilter();
    const Ptr<CarCardSlotContext>& GetContext() const { return context; }
    void OnCreated() override;
    TYPE_OF(CardPartSlotContainer, Component)

private:
    Ptr<CarCardSlotContext> context;
};

}  // namespace Game
