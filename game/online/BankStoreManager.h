#pragma once

#include "game/online/OutsideServices.h"

namespace Game {

// Between the bank's offers and the store that sells them. It lives for the whole run.
class BankStoreManager {
public:
    static BankStoreManager& Instance();  // opens the store when it is first asked for

    void Open();  // again, after it failed. What was paid for and never arrived is granted now
    bool IsOpening() const { return isOpening; }
    bool IsReady() const { return !products.empty(); }

    const StoreProduct* GetProduct(const std::string& productId) const;  // none while the store isn't ready
    void InitiatePurchase(const std::string& productId, const std::string& marketType);
    void OnPurchaseSuccess(const std::string& productId);

private:
    void AddItem(const struct BankConfig& item);

    Ptr<Store> store;
    List<StoreProduct> products;
    std::string marketType;  // where in the shop the last purchase began, for the analytics
    bool isOpening = false;
};

}  // namespace Game
