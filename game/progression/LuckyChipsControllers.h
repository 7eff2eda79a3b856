#pragma once

#include <functional>

#include "engine/core/ValueTypes.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/data/ConfigCompetition.h"
#include "game/ui/DialogController.h"

namespace Game {

class ProfileResourcesChangedEvent;

class ChipsEventPanelContext : public Context {
public:
    Property<float> ProgressChips;  // towards the next tile
    Property<std::string> ProgressChipsTitle;
    Property<bool> IsEventFinish, IsOpen, IsShowMarker;
    Property<Ptr<Sprite>> CarImage;
    Property<std::string> EventTimer;  // until the next day
    Property<float> Progress;          // of the day
    TYPE_OF(ChipsEventPanelContext, Context)
};

// The event of the lucky chips in the hub.
class ChipsEventPanelController : public Component {
public:
    void OnClickInfo();
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(ChipsEventPanelController, Component)

private:
    void UpdateContext();
    void UpdateTimer();
    void OnResourcesUpdated(const ProfileResourcesChangedEvent& event);
    Ptr<ChipsEventPanelContext> context;
};

class EventLuckyChipsPrizeItem : public Context {
public:
    int number = 0;
    Property<std::string> Price;
    Property<Color> PriceColor;
    Property<bool> HaveChips, IsClaimed, IsClosed;
    std::function<void(int number)> clicked;
    void OnClick() { clicked(number); }
    TYPE_OF(EventLuckyChipsPrizeItem, Context)
};

class EventLuckyChipsInfoDialogContext : public Context {
public:
    Collection<EventLuckyChipsPrizeItem> Items;
    Property<std::string> Chips;
    Property<Ptr<Sprite>> CarIcon, ClassIcon;
    Property<std::string> BodyText, RarityText;
    Property<Color> RarityColor;
    Property<std::string> Timer;
    Property<float> TimeProgress;
    TYPE_OF(EventLuckyChipsInfoDialogContext, Context)
};

// The board of today.
class EventLuckyChipsInfoDialogController : public DialogController {
public:
    Color colorCanClaim{1, 1, 1}, colorNotCanClaim{1, 0, 0};
    void ChipsPressHandler();
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(EventLuckyChipsInfoDialogController, DialogController)

private:
    void ShowCar();
    void UpdateContext();
    void UpdateTimer();
    void OnClickItem(int number);
    Ptr<EventLuckyChipsInfoDialogContext> context;
    Ptr<LuckyCarsConfig> shown;  // the day that the player sees
};

}  // namespace Game
