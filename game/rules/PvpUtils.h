#pragma once

#include "game/data/CarData.h"
#include "game/data/ProfileRaces.h"
#include "game/data/ResourceItem.h"
#include "game/rules/EntryRules.h"

// Duels: the player is offered three rivals at a time, each with a car like his own, a kind of race and a stake.
namespace Game {

// The player's cards of one type, on the average.
struct PvpAvgCard {
    int count = 0;
    std::string type;
    int brand = 0;   // sort index
    int level = 0;   // as players see it, like the two below
    int rarity = 0;  // sort index
    int minLevel = 0, maxLevel = 0;
};
struct PvpAvgCar {
    int count = 0, stars = 0, rarity = 0;
};

namespace PvpUtils {

// The next rival of the offer, different from those that stand in the profile already.
Ptr<PvpSlot> GetPvpRival(PvpSlotEnum slot);
Ptr<CarData> GetCarData(PvpSlotEnum slot);
List<std::string> GenerateCards(PvpSlotEnum slot);  // by slot "id:level", the level as players see it; empty: no card
std::string GenerateRaceType();                     // name of a RaceOrigin
ResourceItem GenerateRate();                        // the stake
List<PvpAvgCard> GetAvgCards(bool log);
PvpAvgCar GetAvgCar(bool log);
int GetRoundBrand(int average);  // the sort index of a brand that is near it

// A rival's entries as cards with the levels that rules count with, none for an empty slot. TakeCards leaves plain ids
// in the car, as every other car has them.
List<Ptr<CarCardData>> ReadCards(const CarData& rival);
List<Ptr<CarCardDataBase>> TakeCards(CarData& rival);
int CogOf(const PvpSlot& rival);
EntryRules RulesOf(const PvpSlot& rival);  // the player's car may be as good as the rival's

constexpr int LifeTime = 60;  // of an offer, seconds
bool CheckPvpSlots();         // whether the offer still holds; if not it is gone
void MakeOffer();             // three new rivals
void DropOffer();
// Pays the stake, notes the rival and ends the offer, in one step. False, with nothing changed, when the player can't
// pay it; then he is told what is missing.
bool Start(const Ptr<PvpSlot>& rival);

}  // namespace PvpUtils

}  // namespace Game
