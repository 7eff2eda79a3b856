#pragma once

#include <functional>
#include <string>

#include "engine/scene/Component.h"
#include "game/online/OutsideServices.h"

namespace Game {

// Sells one offer of the bank through the store. Who shows it learns the product, with its price, as soon as the store
// tells it.
class BankItemButton : public Component {
public:
    std::string productId;   // of a BankConfig
    std::string marketType;  // where in the shop it stands, for the analytics
    List<std::function<void(const StoreProduct&)>> productUpdated;

    void UpdateInfo();
    const StoreProduct* GetProduct() const;  // none while the store isn't ready
    void PurchaseProduct();

    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(BankItemButton, Component)
};

}  // namespace Game
