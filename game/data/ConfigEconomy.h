#pragma once

#include <string>

#include "engine/core/Type.h"

// Configuration of resources, the bank, boosters, crates and promo codes.
namespace Game {

using namespace Engine;

struct ResourceConfig {
    std::string id;
    std::string type;  // of ResourceTypeConstants
    std::string rarity;
    int chance = 0;     // weight in random prizes
    std::string price;  // resource text: one missing unit; that of "card_blueprint_..." buys a whole car
    std::string image, imageType, imageBack, imageBackground;
    std::string fontColor;  // of amounts, hex
    int canUseLevel = 0;    // without effect
    TYPE(ResourceConfig)
};

struct ResourceRechargeConfig {
    std::string resource;
    int regen = 0;              // seconds for one unit; 0 = none
    int cooldown = 0;           // seconds until it is refilled; 0 = none
    List<std::string> restore;  // keys of constants: hours, in the player's zone, at which it is refilled
    bool firstTimeRestore = false;
    int maxAmount = 0;
    TYPE(ResourceRechargeConfig)
};

struct ResourceDefaultConfig {  // wallet of a new profile
    std::string id;
    int amount = 0;
    TYPE(ResourceDefaultConfig)
};

struct BankConfig {
    static constexpr int SUBSCRIPTION_DAYS = 30;
    std::string id;
    std::string mainPrize;
    List<std::string> otherPrizes;
    bool isActive = false;
    bool isOneTimeOffer = false;
    bool isPack = false;  // without effect, like all below
    std::string desc, image, background;
    TYPE(BankConfig)
};

namespace BankItemConstants {
inline constexpr const char* SUBSCRIPTION = "vip_subscription";
inline constexpr const char* DISABLE_ADS = "bankitem_pack_1";
inline constexpr const char* STARTER_PACK_3 = "bankitem_pack_3";
inline constexpr const char* STARTER_PACK_4 = "bankitem_pack_4";
inline constexpr const char* STARTER_PACK_5 = "bankitem_pack_5";
}  // namespace BankItemConstants

struct BoosterConfig {
    std::string id;
    int duration = 0;      // seconds from the start
    float value = 0;       // strength
    float valueToDay = 0;  // usable in a day; 0 or less: no limit
    std::string desc;      // text key
    TYPE(BoosterConfig)
};

struct LeagueCratesConfig {
    int leagueIndex = 0;
    bool isForAllLeagues = false;  // the same in each of them; its index is that of the first
    std::string type;              // of LeagueCrateTypeConstants
    std::string id;
    int timeToUnlock = 0;  // seconds
    int cardsTotalAmount = 0;
    int maxSlots = 0;
    List<std::string> loot;           // without effect
    int money = 0;                    // silver
    int price = 0;                    // gold
    int cupsToOpen = 0;               // league points that earn one
    List<std::string> cardsGuaranty;  // "rarity-count"
    List<std::string> blueprintsPool, partsPool;
    std::string img;
    std::string name;  // text key
    static Ptr<LeagueCratesConfig> Copy(const LeagueCratesConfig& from) { return New<LeagueCratesConfig>(from); }
    TYPE(LeagueCratesConfig)
};

struct LeagueCratesQueueConfig {
    int n = 0;  // without effect: the list's order counts
    std::string type;
    bool period = false;  // on every pass through the queue, else once in a profile
    TYPE(LeagueCratesQueueConfig)
};

struct CodesConfig {
    int id = 0;
    int code = 0;
    List<std::string> prize;
    std::string expireDate;
    TYPE(CodesConfig)
};

}  // namespace Game
