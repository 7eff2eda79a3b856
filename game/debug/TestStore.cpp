#include "game/debug/TestStore.h"

#include "game/data/GlobalData.h"
#include "game/online/BankStoreManager.h"

namespace Game {

void TestStore::Open(std::function<void(List<StoreProduct>, std::string)> answer, Bought completed) {
    bought = std::move(completed);
    List<StoreProduct> products;
    for (const auto& item : GlobalData::Configurations->Bank) products.push_back({item->id, "0 XTS", 0, "XTS"});
    answer(products, "");
}

void TestStore::Buy(const std::string& productId, std::function<void(std::string)>) {
    bought({productId, ""}, [] {});
}

void TestStore::Switch(bool on) {
    static Ptr<Store> replaced;
    bool isOn = bool(Cast<TestStore>(OutsideServices::Store));
    if (on && !isOn && !BankStoreManager::Instance().IsReady())
        replaced = std::exchange(OutsideServices::Store, New<TestStore>());
    else if (!on && isOn)
        OutsideServices::Store = std::exchange(replaced, nullptr);
    BankStoreManager::Instance();  // takes notice
}

}  // namespace Game
