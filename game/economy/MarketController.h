#pragma once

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

class MarketController : public DialogController {
public:
    void Initialize(MarketControllerTab tab);  // also on an open market, to go to another section
    MarketControllerTab Tab() const { return tab; }
    TYPE_OF(MarketController, DialogController)

private:
    MarketControllerTab tab = MarketControllerTab::Crates;
};

}  // namespace Game
