#include "game/economy/CardGenericContainer.h"

#include "game/rules/ConfigurationsExtensions.h"

namespace Game {

FIELDS(CardGenericContainer, partTemplate, blueprintTemplate, currencyTemplate, boosterTemplate, cardUnknownTemplate,
       crateTemplate, itemParent, topPanelVisible, bottomPanelVisible)
FIELDS(CardCrateDialog, resContainer, AmountField)

const Ptr<Template>& CardGenericContainer::TemplateOf(const std::string& type) const {
    using namespace ResourceTypeConstants;
    if (type == UPGRADE_CARD) return partTemplate;
    if (type == BLUEPRINT) return blueprintTemplate;
    if (type == CURRENCY) return currencyTemplate;
    if (type == BOOSTER) return boosterTemplate;
    if (type == CRATE) return crateTemplate;
    return cardUnknownTemplate;
}

void CardGenericContainer::UpdateWith(const Ptr<ResourceConfig>& resource) {
    itemParent->DestroyChildren();
    SceneObject& made = Instantiate(TemplateOf(resource->type), itemParent.Get());
    card = &made.Get<CardUnknownContainer>();
    card->UpdateWith(resource);
    ChangeTopPanelVisibility(topPanelVisible);
    ChangeBottomPanelVisibility(bottomPanelVisible);
}

void CardGenericContainer::UpdateWith(const std::string& resourceId) {
    UpdateWith(ConfigurationsExtensions::GetConfiguration(ResourceItem(resourceId, 1)));
}

void CardGenericContainer::ChangeBottomPanelVisibility(bool visible) {
    if (auto* panel = dynamic_cast<ICardBottonPanel*>(card.Get())) panel->ChangeBottomPanelVisibility(visible);
}
void CardGenericContainer::ChangeTopPanelVisibility(bool visible) {
    if (auto* panel = dynamic_cast<ICardTopPanel*>(card.Get())) panel->ChangeTopPanelVisibility(visible);
}

void CardCrateDialog::UpdateWith(const ResourceItem& item) {
    auto config = ConfigurationsExtensions::GetConfiguration(item);
    resContainer->UpdateWith(config);
    AmountField->SetText("X" + ConfigurationsExtensions::GetColorAmount(*config, item.Amount));
}

}  // namespace Game
