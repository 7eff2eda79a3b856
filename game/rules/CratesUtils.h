#pragma once

#include <string>

#include "engine/core/Math.h"
#include "game/data/ConfigCompetition.h"
#include "game/data/ConfigEconomy.h"
#include "game/data/ProfileEconomy.h"
#include "game/data/ResourceItem.h"

// What comes out of crates.
namespace Game::CratesUtils {

// Rolls a crate, hands over what came out, counts the opening and saves; the place where it waited is free again. Who
// shows it gets the prizes in the order in which they came out.
List<ResourceItem> Open(const LeagueCratesConfig& crate, const Ptr<CrateSlotData>& slot = nullptr);

// A new roll each time; grants nothing, but counts the crates of the day that began a new car. Silver stands first.
// Cards for which the crate has too few kinds are left out.
List<ResourceItem> GenerateRandomPrizes(const LeagueCratesConfig& config);
// How many of that card or blueprint a crate gives at first: no more than the player has use for. An empty item for
// anything else.
ResourceItem GenerateRandomPrizeAmount(const std::string& resId, int maxCount);

struct Guaranty {
    std::string rarity;
    int count = 0;
};
List<Guaranty> GetGuaranties(const LeagueCratesConfig& config);
int GetCardsMultiplier();                             // by the booster of the player, 1 without
int GetCardsTotal(const LeagueCratesConfig& config);  // with it
Ptr<LeagueCratesConfig> GetLeagueCrate(const std::string& type, int leagueIndex);  // none when the league has none
Color GetTitleColor(const LeagueCratesConfig& config);                             // by its rarity
std::string GetLeagueTitle(const LeagueCratesConfig& config);     // the player reads where it comes from
Ptr<LeagueCratesConfig> GetLeagueCrate(const std::string& type);  // of the player's league
// What the market sells as "crate_gold": that of the player's league.
Ptr<LeagueCratesConfig> GetMarketCrate(const std::string& resourceId);

// Takes the blueprints of cars that the player doesn't own out of the pool.
void ClearAllNewCars(List<std::string>& prizePool);
// The same, once such a blueprint came out of it: true when this one is such a blueprint.
bool CheckClearAllNewCars(const std::string& droppedResId, List<std::string>& prizePool);

}  // namespace Game::CratesUtils
