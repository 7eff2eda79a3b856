#pragma once

#include <optional>
#include <string>

#include "game/data/CarData.h"
#include "game/data/ConfigUpgrades.h"
#include "game/data/ResourceItem.h"
#include "game/rules/Purse.h"

// What a player does to his cars between races: cards in their slots, levels of slots and cards, stars. Each change is
// saved. Levels of cards are those that players see.
namespace Game::UpgradeRules {

// The car that races and the garage take.
void Choose(const std::string& model);

// ------------------------------------------------------------------------------------------------------------- cards
bool IsBetter(const CarCardData& a, const CarCardData& b);  // by level, then rarity, then the rank of its brand
List<Ptr<CarCardData>> GetCards(int slot);                  // that fit, in the order that he got them
List<Ptr<CarCardData>> GetCardsBestFirst(int slot);
// Better than what is in the slot, and not yet listed for this car. None for an empty slot.
List<Ptr<CarCardData>> GetNewCards(const CarData& car, int slot);
// What a mark tells of: all that fit into an empty slot, else the new ones.
List<Ptr<CarCardData>> GetWaitingCards(const CarData& car, int slot);
// One that the car has, whose next level raises its rating; else the one that raises it most, in a slot that he can pay
// for. None that takes another one's place for a point or two. Its slot may have no mark.
Ptr<CarCardData> FindBetterCard(const CarData& car);

// A card may sit in several cars. It replaces what was in its slot.
void Install(CarData& car, const std::string& cardId);
void Remove(CarData& car, const std::string& cardId);  // nothing while the slot holds another one

// ------------------------------------------------------------------------------------------------------------- slots
// A slot takes cards up to its own level. One that rises in it stays, but has to fit when it is put back.
int GetSlotLevelMax(const CarData& car);
int GetSlotPrice(const CarData& car, int slot, int level);  // silver, for all levels up to that one
bool Fits(const CarData& car, const CarCardData& card);     // into its slot, as it is
// Tells the level that its slot needs for a card, and what that costs: {0} and {1} of the text. Empty when it fits.
std::string GetSlotText(const char* key, const CarData& car, const CarCardData& card);
bool RaiseSlot(CarData& car, int slot, int level);  // false when the silver is short; nothing is paid then

// --------------------------------------------------------------------------------------------- what brings experience
ResourceItem GetPrice(const CarCardData& card);  // of its next level, beside the cards; nothing at the last one
// None, with nothing changed, at the last level, above the player's own, or when he can't pay.
std::optional<Purse::NewLevel> RaiseCard(CarCardData& card);

struct StarStep {
    int blueprints = 0;
    ResourceItem price;
    int bonus = 0;  // percent on all parameters, with that star
};
std::optional<StarStep> GetNextStar(const CarData& car);  // none when it has all
bool CanPayStar(const CarData& car);
std::optional<Purse::NewLevel> AddStar(CarData& car);  // none, with nothing changed, when he can't pay

// ------------------------------------------------------------------------------------------------------------- combos
// Cards of one brand that make a car better than each by itself.
struct Combo {
    struct Brand {
        Ptr<BrandsConfig> brand;
        int has = 0, needs = 0;
    };
    Ptr<CarUpgradeComboConfig> config;
    List<Brand> brands;
    bool IsActive() const;
};
std::optional<Combo> GetCombo(const CarData& car);  // of its model and stars

}  // namespace Game::UpgradeRules
