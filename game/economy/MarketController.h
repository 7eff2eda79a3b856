#pragma once

#include "engine/core/Events.h"
#include "engine/scene/Template.h"
#include "engine/ui/ScrollView.h"
#include "game/ui/DialogController.h"

namespace Game {

// Sections of the market.
enum class MarketControllerTab {
    Parts = 1,
    Blueprints = 2,
    ConvertGold = 8,  // gold into silver
    Gold = 12,
    Cards = 13,
    VipSubscription = 14,
    Crates = 16,
};
ENUM(MarketControllerTab)

// Asks the navigation panel for a section of the market.
class NavigationPanelMarketEvent : public Event {
public:
    static constexpr const char* ID = "NavigationPanelMarketEvent";
    explicit NavigationPanelMarketEvent(MarketControllerTab tab) : Event(ID), Tab(tab) {}
    const MarketControllerTab Tab;
};

// One long page of sections.
class MarketController : public DialogController {
public:
    Ref<ScrollView> scroll;
    Ref<SceneObject> content;              // of the sections
    Ref<SceneObject> contentSingleParent;  // above them: what is offered for a short time
    Ref<SceneObject> debugRefresh;
    Ptr<Template> starterPack3, starterPack4, starterPack5, newCar, cards, boosters, crates, gold, exchange;

    static Hold<MarketController> Open(MarketControllerTab tab);
    void Initialize(MarketControllerTab tab);  // also on an open market, to go to another section
    MarketControllerTab Tab() const { return tab; }
    void RefreshDebug();

    void OnEnabled() override;
    TYPE_OF(MarketController, DialogController)

private:
    void Build();
    Task<> ScrollToTab();
    MarketControllerTab tab = MarketControllerTab::Crates;
    Ref<SceneObject> goldSection, exchangeSection;
};

}  // namespace Game
