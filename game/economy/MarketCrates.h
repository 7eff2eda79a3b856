#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/data/ConfigEconomy.h"
#include "game/data/ResourceItem.h"

namespace Game {

struct MarketCrateTile {
    Ref<Image> image;
    Ref<Label> title, price, league;
    TYPE(MarketCrateTile)
};

// Crates of the player's league, one of them free every day.
class MarketCrates : public Component {
public:
    MarketCrateTile first, gold, magic, giant, daily;

    void BuyFirstCrate() { ShowInfo(LeagueCrateTypeConstants::GIANT); }
    void BuyGoldCrate() { ShowInfo(LeagueCrateTypeConstants::MARKET1); }
    void BuyMagicCrate() { ShowInfo(LeagueCrateTypeConstants::MARKET2); }
    void BuyGiantCrate() { ShowInfo(LeagueCrateTypeConstants::MARKET3); }
    void BuyDailyCrate();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(MarketCrates, Component)

private:
    static void Show(const MarketCrateTile& tile, const char* type);
    static void ShowInfo(const char* type);
    void UpdateDaily();
};

}  // namespace Game
