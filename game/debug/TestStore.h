#pragma once

#include "game/online/OutsideServices.h"

namespace Game {

// Sells the whole bank for nothing, so that developers can buy where there is no store.
class TestStore : public Store {
public:
    void Open(std::function<void(List<StoreProduct>, std::string)> answer, Bought completed) override;
    void Buy(const std::string& productId, std::function<void(std::string)> failed) override;

    static void Switch(bool on);  // leaves a store that works alone

private:
    Bought bought;
};

}  // namespace Game
