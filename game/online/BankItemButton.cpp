#include "game/online/BankItemButton.h"

#include "game/frame/Console.h"
#include "game/online/BankStoreManager.h"

namespace Game {

FIELDS(BankItemButton, productId, marketType)
HANDLERS(BankItemButton, PurchaseProduct)

void BankItemButton::OnEnabled() {
    BankStoreManager::Instance().AddButton(*this);
    UpdateInfo();
}
void BankItemButton::OnDisabled() { BankStoreManager::Instance().RemoveButton(*this); }

void BankItemButton::UpdateInfo() {
    const StoreProduct* product = GetProduct();
    if (!product) return Console::Error("Store product returned null: " + productId, ConsoleChannelType::Purchase);
    for (auto& told : productUpdated) told(*product);
}

const StoreProduct* BankItemButton::GetProduct() const { return BankStoreManager::Instance().GetProduct(productId); }

void BankItemButton::PurchaseProduct() {
    Console::Log(productId, ConsoleChannelType::Purchase);
    BankStoreManager::Instance().InitiatePurchase(productId, marketType);
}

}  // namespace Game
