#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/data/ConfigEconomy.h"

namespace Game {

// Cards of one rarity that a crate holds in any case.
class CratesLootInfoItemContext : public Context {
public:
    Property<Color> ImageColor;
    Property<int> RarityIndex;
    Property<std::string> Amount, Rarity;
    TYPE_OF(CratesLootInfoItemContext, Context)
};

// What the player reads about a crate before it is opened.
class CrateInfoContext : public Context {
public:
    Property<std::string> CrateTitle, LeagueTitle;
    Property<Ptr<Sprite>> CrateImage;
    Property<int> Silver, TotalPrizes;  // money and cards in it
    Collection<CratesLootInfoItemContext> Items;
    Property<bool> IsShowAnyInfo;
    void ShowCrate(const LeagueCratesConfig& crate);
    void ShowTotal(const LeagueCratesConfig& crate);  // again: the booster that doubles cards may have ended
    TYPE_OF(CrateInfoContext, Context)
};

}  // namespace Game
