#pragma once

#include "engine/core/DateTime.h"
#include "game/data/CarData.h"
#include "game/data/ConfigCompetition.h"
#include "game/data/ProfileRaces.h"
#include "game/rules/RaceData.h"

// The championships of the day: drive against the clock, and be paid by the place that the time has kept when the day
// is over. A day lasts from reset to reset (GameDateTime). The profile keeps one entry for each championship that the
// player has started.
namespace Game::Championships {

Ptr<ChampionshipConfig> ConfigOf(const std::string& id);  // none when the game no longer has it
List<Ptr<ChampionshipConfig>> Today();
std::string BoardOf(const std::string& id, DateTime start);      // of the day in which a run began
Ptr<ChampionshipConfig> OfBoard(const std::string& board);       // none for any other board
float ParTime(const ChampionshipConfig& championship, int cog);  // of a clean run, seconds
int BestCog(const ChampionshipConfig& championship);             // that the player can enter with; 0: not at all

// Each championship has a tile; what is left over from earlier days shows on the tile of the same number.
enum class EnumChampionshipItemType {
    Complete,  // a won time of a day that is over waits for its prize
    Current,   // one of the player's cars may enter
    Next,      // he has none
};
EnumChampionshipItemType StateOf(const ChampionshipConfig& tile);
// It is one of today's, and no prize waits on its tile: a new run would take the place of the won one.
bool IsOpen(const ChampionshipConfig& championship);
List<std::string> OverIn(int slot);                  // ids of the entries whose day is over
int CountPrizes();                                   // tiles on which one waits
bool IsNew(const ChampionshipConfig& championship);  // today's: not driven yet, and a car of the player may enter
int CountNew();
// Forgets runs of earlier days that were never won. True when there were any. What the configuration doesn't know now,
// it may know again.
bool Tidy();
const List<std::string>& PrizesFor(const ChampionshipConfig& championship, int place);  // resource texts
void Take(const std::string& id);                                                       // the entry is paid

std::string CarToBuy(const ChampionshipConfig& championship);  // a model that would open it; empty when there is none

// The race, and the note that it was begun; only while it is open. The car wears the cards of this race.
Ptr<RaceData> MakeRace(const ChampionshipConfig& championship, const Ptr<CarData>& car);
float BestTime(const ChampionshipSaveData& entry);      // the day's place goes by it; 0: never won
Ptr<CarData> CarOf(const ChampionshipSaveData& entry);  // that drove it; his active one where that isn't known
int BoardValue(float seconds);                          // whole milliseconds
// Of the championship last started. Gives the time before, 0 when there was none.
float StoreTime(float seconds, const CarData& car);

}  // namespace Game::Championships
