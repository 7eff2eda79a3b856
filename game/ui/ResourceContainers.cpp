#include "game/ui/ResourceContainers.h"

#include "game/frame/Console.h"
#include "game/frame/DataErrors.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/rules/CardUtils.h"
#include "game/rules/ConfigurationsExtensions.h"

namespace Game {

FIELDS(ResourceContainer)
FIELDS(ResourcePriceContainer, ImageTypeField, AmountField)
FIELDS(ResourcePrizeContainer, ImageIconField, ImageTypeField, AmountField, TitleField)
ENUM_VALUES(ResourceContainerUpdaterEvents, CARD_PART_UPGRADE_PRICE, CAR_STARS_UPGRADE_PRICE, PROFILE_RESOURCE)
FIELDS(ResourceContainerUpdater, eventType, eventName)
FIELDS(ResourceContext, Text, Icon, IconType, BackgroundIcon, BackgroundTitle, TextColor, Name, ProgressText,
       IsCanCraft, IsSelected, IsShowProgress)

Ptr<Sprite> LoadPicture(const std::string& name) {
    return name.empty() ? Ptr<Sprite>() : ResourcesManager::Load<Sprite>("Sprites/{0}", name);
}

static void SetPicture(const Ref<Image>& image, const std::string& name) {
    if (image) image->SetSprite(LoadPicture(name));
}
static void SetText(const Ref<Label>& label, const std::string& text) {
    if (label) label->SetText(text);
}

void ResourceContainer::UpdateWith(const ResourceItem& to) {
    item = to;
    resourceConfig = ConfigurationsExtensions::GetConfiguration(item);
    isNeedUpdate = !Object().IsActive();
    if (!isNeedUpdate) Show();
}

void ResourceContainer::OnEnabled() {
    if (std::exchange(isNeedUpdate, false)) Show();
}

void ResourcePriceContainer::Show() {
    SetPicture(ImageTypeField, resourceConfig ? resourceConfig->imageType : "");
    SetText(AmountField, ConfigurationsExtensions::GetAmount(item.Amount));
}

void ResourcePrizeContainer::Show() {
    SetPicture(ImageIconField, resourceConfig ? resourceConfig->image : "");
    SetPicture(ImageTypeField, resourceConfig ? resourceConfig->imageType : "");
    SetText(AmountField, ConfigurationsExtensions::GetAmount(item.Amount));
    SetText(TitleField, resourceConfig ? CardUtils::GetTitlecard(*resourceConfig, item.Amount) : "");
}

// -------------------------------------------------------------------------------------------------------- by events

std::string ResourceContainerUpdater::Listened() const {
    using Events = ResourceContainerUpdaterEvents;
    if (eventType == Events::CARD_PART_UPGRADE_PRICE) return EventTypeConstants::UPDATE_CARD_PART_UPGRADE_PRICE;
    if (eventType == Events::CAR_STARS_UPGRADE_PRICE) return EventTypeConstants::UPDATE_CAR_STARS_UPGRADE_PRICE;
    return eventName;
}

void ResourceContainerUpdater::OnCreated() {
    if (!Find<IResourceContainer>()) {
        SetEnabled(false);
        return Console::Warning("[ResourceContainerUpdater] IResourceContainer listener not found. ");
    }
    if (!Listened().empty()) Listen(EventManager::Instance(), Listened(), &ResourceContainerUpdater::OnEvent);
}

void ResourceContainerUpdater::OnEvent(const Event& event) {
    auto* update = dynamic_cast<const EventWithData*>(&event);
    auto* item = update ? std::any_cast<ResourceItem>(&update->Data) : nullptr;
    if (item) Find<IResourceContainer>()->UpdateWith(*item);
}

// -------------------------------------------------------------------------------------------------------- in rows

ResourceContext::ResourceContext(const ResourceItem& item) : Source(ConfigurationsExtensions::GetConfiguration(item)) {
    if (Source)
        ApplyVisuals(item.Amount);
    else
        ShowDataError("error_config_not_found", "resource " + item.Id);
}

void ResourceContext::ApplyVisuals(int amount) {
    Text = ConfigurationsExtensions::GetColorAmount(*Source, amount);
    Icon = LoadPicture(Source->image);
    IconType = LoadPicture(Source->imageType);
    BackgroundIcon = BackgroundTitle = LoadPicture(Source->imageBackground);
}

}  // namespace Game
