#pragma once

#include "engine/core/Events.h"
#include "engine/core/ValueTypes.h"
#include "engine/scene/Context.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/data/ConfigEconomy.h"
#include "game/data/ResourceItem.h"

// Widgets that show a price, a prize or any other amount of a resource.
namespace Game {

// "Sprites/{0}"; none for an empty name.
Ptr<Sprite> LoadPicture(const std::string& name);

class IResourceContainer {
public:
    virtual ~IResourceContainer() = default;
    virtual void UpdateWith(const ResourceItem& item) = 0;
};

// A hidden one takes the last item over when it is shown.
class ResourceContainer : public Component, public IResourceContainer {
public:
    void UpdateWith(const ResourceItem& item) override;
    void OnEnabled() override;
    TYPE_OF(ResourceContainer, Component)

protected:
    virtual void Show() {}
    ResourceItem item;
    Ptr<ResourceConfig> resourceConfig;  // none for a resource that the game doesn't know

private:
    bool isNeedUpdate = false;
};

class ResourcePriceContainer : public ResourceContainer {
public:
    Ref<Image> ImageTypeField;
    Ref<Label> AmountField;
    TYPE_OF(ResourcePriceContainer, ResourceContainer)

protected:
    void Show() override;
};

class ResourcePrizeContainer : public ResourceContainer {
public:
    Ref<Image> ImageIconField, ImageTypeField;
    Ref<Label> AmountField, TitleField;
    TYPE_OF(ResourcePrizeContainer, ResourceContainer)

protected:
    void Show() override;
};

enum class ResourceContainerUpdaterEvents { CARD_PART_UPGRADE_PRICE, CAR_STARS_UPGRADE_PRICE, PROFILE_RESOURCE };
ENUM(ResourceContainerUpdaterEvents)

// Shows in the container beside it what an event brings along.
class ResourceContainerUpdater : public Component {
public:
    ResourceContainerUpdaterEvents eventType = ResourceContainerUpdaterEvents::CARD_PART_UPGRADE_PRICE;
    std::string eventName;  // for PROFILE_RESOURCE
    void OnCreated() override;
    TYPE_OF(ResourceContainerUpdater, Component)

private:
    std::string Listened() const;
    void OnEvent(const Event& event);
};

// The same for rows that are made by binding.
class ResourceContext : public Context {
public:
    Property<std::string> Text;  // the amount, in the colour of the resource
    Property<Ptr<Sprite>> Icon, IconType, BackgroundIcon, BackgroundTitle;
    Property<Color> TextColor = Color(1, 1, 1);
    Property<std::string> Name, ProgressText;
    Property<bool> IsCanCraft, IsSelected, IsShowProgress;
    Ptr<ResourceConfig> Source;

    ResourceContext() = default;
    explicit ResourceContext(const ResourceItem& item);
    TYPE_OF(ResourceContext, Context)

private:
    void ApplyVisuals(int amount);
};

}  // namespace Game
