#pragma once

#include <array>
#include <string>
#include <vector>

#include "game/rules/RaceData.h"

// How a race will end, told by the cars in it: a formula, since months of races can't all be driven.
namespace Figures {

struct Forecast {
    // Of the wins in a row that are at stake, and of a player who dozes for this share of the time.
    Forecast(const Game::RaceData& race, int wins, float dozes);
    std::string kind;
    std::array<float, 7> facts;
    float chance;  // of a win
};

struct DrivenRace {
    Forecast forecast;
    int wins;  // in a row, before it
    bool isWon;
};
// How far the formula is off, and what to write into it instead.
void PrintForecasts(const std::vector<DrivenRace>& races);

}  // namespace Figures
