#pragma once

#include "engine/core/Task.h"
#include "game/online/OutsideServices.h"

namespace Game {

class BankItemButton;

// Between the bank's offers and the store that sells them. It lives for the whole run.
class BankStoreManager {
public:
    static BankStoreManager& Instance();  // opens the store when it is first asked for
    static bool IsInstantiated();         // the store was opened

    void Open();  // again, after it failed. What was paid for and never arrived is granted now
    bool IsOpening() const { return isOpening; }
    bool IsReady() const { return !products.empty(); }

    const StoreProduct* GetProduct(const std::string& productId) const;  // none while the store isn't ready
    void InitiatePurchase(const std::string& productId, const std::string& marketType);
    bool HasProductInCatalog(const std::string& productId) const { return GetProduct(productId); }

    // The buttons on the screen learn their product when the store opens, and again after it was bought.
    void AddButton(BankItemButton& button);
    void RemoveButton(BankItemButton& button);

private:
    static BankStoreManager& Only();
    void OnPurchaseSuccess(const StorePurchase& purchase, std::function<void()> delivered);
    Task<> Deliver(std::function<void()> delivered);        // once the save holds it
    List<Started<>> deliveries;                             // each lives as long as its handle
    void UpdateButtons(const std::string& productId = "");  // none: all of them
    void AddItem(const struct BankConfig& item);

    Ptr<Store> store;
    List<StoreProduct> products;
    List<Ref<BankItemButton>> activeButtons;
    std::string marketType;  // where in the shop the last purchase began, for the analytics
    bool isOpening = false;
};

}  // namespace Game
