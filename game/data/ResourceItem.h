#pragma once

#include <array>
#include <string>

#include "engine/core/Type.h"

// An amount of a resource: the currency of every grant, price, prize and cost list. Passed by value.
namespace Game {

struct ResourceItem {
    std::string Id;
    int Amount = 0;
    bool operator==(const ResourceItem&) const = default;
    TYPE(ResourceItem)
};

// Ids of the resources that code names. Case matters.
namespace ResourceIdConstants {
inline constexpr const char* LEAGUE_RATING_POINTS = "league_rating_points";
inline constexpr const char* EXPERIENCE = "xp";
inline constexpr const char* EXPERIENCE_CAR = "carXP";
inline constexpr const char* EXPERIENCE_CAR_FREE = "carXP_free";
inline constexpr const char* SILVER = "silver";
inline constexpr const char* GOLD = "gold";
inline constexpr const char* LUCKY_CHIP = "lucky_chip";
inline constexpr const char* SKILLPOINTS = "skillpoints";
inline constexpr const char* TESTDRIVE_TICKET = "testdrive_ticket";
inline constexpr const char* ARENA_TICKET = "arena_ticket";
inline constexpr const char* ARENA_CURRENCY = "arena_currency";
inline constexpr const char* CHAMPIONSHIP_POINTS = "tournament_points";  // shared with tournaments
inline constexpr const char* CHAMPIONSHIP_CURRENCY = "championship_currency";
inline constexpr const char* CHAMPIONSHIP_TICKET = "championship_ticket";
inline constexpr const char* TOURNAMENT_CURRENCY = "tournament_currency";
inline constexpr const char* TOURNAMENT_TICKET = "tournament_ticket";
inline constexpr const char* EVENT_CURRENCY = "event_currency";
inline constexpr const char* EVENT_SKILLPOINTS = "event_skillpoints";
inline constexpr const char* EVENT_EXPERIENCE_CAR = "event_carXP";
inline constexpr const char* FRIENDS_CURRENCY = "friends_currency";
inline constexpr const char* PVP_POINTS = "pvp_points";
inline constexpr const char* CLAN_CURRENCY = "clan_currency";
inline constexpr const char* CLAN_BANK_CURRENCY = "clan_bank_currency";
inline constexpr const char* CLAN_ROULETTE_TICKET = "clan_roulette_ticket";
inline constexpr const char* AUTOPILOT_TICKET = "autopilot_ticket";
inline constexpr const char* SERIES_RATING_POINTS = "series_rating_points";
inline constexpr const char* CARD = "card";
inline constexpr const char* CARD_COMMON = "card_common";
inline constexpr const char* CARD_RARE = "card_rare";
inline constexpr const char* CARD_EPIC = "card_epic";
inline constexpr const char* CARD_LEGEND = "card_legend";
inline constexpr const char* CARD_BLUEPRINT = "card_blueprint";
inline constexpr const char* CARD_BLUEPRINT_COMMON = "card_blueprint_common";
inline constexpr const char* CARD_BLUEPRINT_RARE = "card_blueprint_rare";
inline constexpr const char* CARD_BLUEPRINT_EPIC = "card_blueprint_epic";
inline constexpr const char* CARD_BLUEPRINT_LEGEND = "card_blueprint_legend";
inline constexpr const char* CARD_PART = "card_part";
inline constexpr const char* CARD_PART_COMMON = "card_part_common";
inline constexpr const char* CARD_PART_RARE = "card_part_rare";
inline constexpr const char* CARD_PART_EPIC = "card_part_epic";
inline constexpr const char* CARD_PART_LEGEND = "card_part_legend";
inline constexpr std::array CARD_ALL_RARITY = {CARD_COMMON, CARD_RARE, CARD_EPIC, CARD_LEGEND};
inline constexpr std::array CARD_BLUEPRINT_ALL_RARITY = {CARD_BLUEPRINT_COMMON, CARD_BLUEPRINT_RARE,
                                                         CARD_BLUEPRINT_EPIC, CARD_BLUEPRINT_LEGEND};
inline constexpr std::array CARD_PART_ALL_RARITY = {CARD_PART_COMMON, CARD_PART_RARE, CARD_PART_EPIC, CARD_PART_LEGEND};
inline constexpr const char* CRATE = "crate";
inline constexpr const char* CRATE_TUTORIAL = "crate_tutorial";
inline constexpr const char* CRATE_DAILY = "crate_daily";
inline constexpr const char* CRATE_SILVER = "crate_silver";
inline constexpr const char* CRATE_GOLD = "crate_gold";
inline constexpr const char* CRATE_CROWN = "crate_crown";
inline constexpr const char* CRATE_MAGIC = "crate_magic";
inline constexpr const char* CRATE_GIANT = "crate_giant";
inline constexpr const char* CRATE_MARKET1 = "crate_market1";
inline constexpr const char* CRATE_MARKET2 = "crate_market2";
inline constexpr const char* CRATE_MARKET3 = "crate_market3";
inline constexpr const char* CRATE_TOURNAMENT = "crate_tournament";
inline constexpr const char* CRATE_QUESTPRIZE = "crate_questPrize";
inline constexpr const char* BOOSTER_SILVER = "booster_silver";
inline constexpr const char* BOOSTER_CRATE_TIME = "booster_crate_time";
inline constexpr const char* BOOSTER_CRATE_CARDS = "booster_crate_cards";
}  // namespace ResourceIdConstants

namespace ResourceTypeConstants {
inline constexpr const char* BLUEPRINT = "blueprint";
inline constexpr const char* UPGRADE_CARD = "ucard";
inline constexpr const char* EXPERIENCE = "experience";
inline constexpr const char* CURRENCY = "currency";
inline constexpr const char* TICKET = "ticket";
inline constexpr const char* RECHARGEABLE = "rechargeable";
inline constexpr const char* KEY = "key";
inline constexpr const char* BOOSTER = "booster";
inline constexpr const char* CRATE = "crate";
inline constexpr const char* CARD = "card";
}  // namespace ResourceTypeConstants

// Kinds of league crates.
namespace LeagueCrateTypeConstants {
inline constexpr const char* TUTORIAL = "tutorial";
inline constexpr const char* LEAGUE_UNLOCK = "league_unlock";
inline constexpr const char* DAILY = "daily";
inline constexpr const char* SILVER = "silver";
inline constexpr const char* GOLD = "gold";
inline constexpr const char* MAGIC = "magic";
inline constexpr const char* CROWN = "crown";
inline constexpr const char* GIANT = "giant";
inline constexpr const char* MARKET1 = "market1";
inline constexpr const char* MARKET2 = "market2";
inline constexpr const char* MARKET3 = "market3";
}  // namespace LeagueCrateTypeConstants

}  // namespace Game
