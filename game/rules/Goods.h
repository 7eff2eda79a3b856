#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/data/ConfigEconomy.h"
#include "game/data/ProfileEconomy.h"
#include "game/rules/Purse.h"

namespace Game {

// What a purchase or a prize hands over. It is looked up while nothing has changed yet, so that handing it over can't
// say no; the player sees it when all is done.
class Goods {
public:
    Goods() = default;  // there is nothing to hand over
    explicit Goods(const ResourceItem& item);
    explicit Goods(const Ptr<LeagueCratesConfig>& crate, const Ptr<CrateSlotData>& slot = nullptr);  // opened at once
    explicit Goods(const Ptr<BoosterConfig>& booster);                                               // runs at once

    Goods& operator+=(const Goods& more);  // handed over together; what isn't there adds nothing

    std::string reason;  // told where they are shown, when the player didn't ask for them himself

    explicit operator bool() const { return !parts.empty(); }

    // In one step: `mark` notes that they are sold or taken, they are handed over, the price is paid. False, with
    // nothing changed, when there are none or the player can't pay; then he is told what is missing.
    bool Sell(const Purse::Price& price, const std::function<void()>& mark = {}) const;
    bool Give(const std::function<void()>& mark = {}) const { return Sell({}, mark); }

private:
    struct Handed {  // what there is to show afterwards
        List<ResourceItem> rewards;
        std::vector<std::function<void()>> crates;
    };
    std::vector<std::function<void(Handed&)>> parts;
};

// What a prize of the configuration stands for: cards and crates are crates to open, those of that league. None for a
// text that the game has nothing for.
Goods FindPrize(const std::string& prizeStr, const LeagueConfig& leagueConfig);
// Pays such a prize; `mark` notes in the same step that it is taken. False, with nothing changed, when there is none.
bool GenerateCratePrizeAndShowDialog(const std::string& prizeStr, const LeagueConfig& leagueConfig,
                                     const std::function<void()>& mark);

}  // namespace Game
