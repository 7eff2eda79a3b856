#pragma once

#include <string>

#include "engine/core/List.h"
#include "game/Game.h"
#include "game/data/ConfigCompetition.h"
#include "game/data/ResourceItem.h"

// What a race earns, by where it came from. Each empties the list first.
namespace Game::RaceRewardGenerators {

void GenerateRewardLeague(List<ResourceItem>& prizes, bool result, bool tutorial);
void GenerateRewardPVP(List<ResourceItem>& prizes, bool result);
void GenerateRewardTournament(List<ResourceItem>& prizes);  // nothing: tournaments pay at their end

// What the next win pays in a league, with the player's boosters.
std::string GetRatingOfWin(const LeagueConfig& league);  // "≈20": it is drawn, up to a tenth more or less
int GetSilverOfWin(const LeagueConfig& league);
std::string GetRatingOfLoss(const LeagueConfig& league);  // "≈−75", or "0" where defeats cost nothing

}  // namespace Game::RaceRewardGenerators
