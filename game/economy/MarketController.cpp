#include "game/economy/MarketController.h"

namespace Game {

ENUM_VALUES(MarketControllerTab, Parts, Blueprints, ConvertGold, Gold, Cards, VipSubscription, Crates)
FIELDS(MarketController)

void MarketController::Initialize(MarketControllerTab to) { tab = to; }

}  // namespace Game
