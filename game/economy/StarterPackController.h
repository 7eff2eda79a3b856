#pragma once

#include "engine/ui/Label.h"
#include "game/data/ProfileEconomy.h"
#include "game/online/BankItemButton.h"

namespace Game {

// An offer for money that is made once and runs out.
class StarterPackController : public Component {
public:
    Ref<Label> timer, price;
    Ref<SceneObject> countdown, loading, buyButton, newMarker;
    void OnCreated() override;
    TYPE_OF(StarterPackController, Component)

private:
    void ShowProduct(const StoreProduct& product);
    void UpdateTimer();
    Ptr<BankSpecialOfferData> specialOfferData;
    bool isMarketNew = false;  // not seen since its last refresh, when this was made: the store may answer later
};

}  // namespace Game
