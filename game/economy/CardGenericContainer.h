#pragma once

#include "engine/scene/Template.h"
#include "game/data/ResourceItem.h"
#include "game/economy/CardContainers.h"

namespace Game {

// The card that a resource of any kind asks for.
class CardGenericContainer : public Component, public ICardBottonPanel, public ICardTopPanel {
public:
    Ptr<Template> partTemplate, blueprintTemplate, currencyTemplate, boosterTemplate, cardUnknownTemplate,
        crateTemplate;
    Ref<SceneObject> itemParent;
    bool topPanelVisible = true, bottomPanelVisible = true;  // of each new card

    void UpdateWith(const Ptr<ResourceConfig>& resource);
    void UpdateWith(const std::string& resourceId);
    void ChangeBottomPanelVisibility(bool visible) override;
    void ChangeTopPanelVisibility(bool visible) override;
    CardUnknownContainer* Card() const { return card.Get(); }
    TYPE_OF(CardGenericContainer, Component)

private:
    const Ptr<Template>& TemplateOf(const std::string& type) const;
    Ref<CardUnknownContainer> card;
};

// A prize: its card and how much of it there is.
class CardCrateDialog : public Component {
public:
    Ref<CardGenericContainer> resContainer;
    Ref<Label> AmountField;
    void UpdateWith(const ResourceItem& item);
    TYPE_OF(CardCrateDialog, Component)
};

}  // namespace Game
