#pragma once

#include <string>

#include "engine/core/List.h"
#include "engine/core/Type.h"
#include "game/Game.h"

namespace Game {

// How good players are when a board opens, and how good they get until it closes.
struct BoardPace {
    int start = 0;  // without playing
    int best = 0;   // of those who hardly do anything else
    int few = 10;   // the more, the fewer come near them
    TYPE(BoardPace)
};

// Fills a board with made-up players until enough real ones are there. Their values spread over all that a season can
// bring, so that whoever plays an hour a day ends among the first hundred and a first place stays rare. They follow
// from a seed, so they stay for the life of the board and take no room.
struct BoardCrowd {
    static constexpr int Size = 1000;

    int64_t seed = 0;
    BoardPace value;       // best below start where low wins
    BoardPace cog;         // of their cars
    BoardPace experience;  // of the players
    TYPE(BoardCrowd)

    int Value(int number) const;
    // JSON texts: a row (SeasonDefaultTopLightData) and the details (SeasonDefaultTopHeavyData).
    std::string Row(const std::string& board, int number) const;
    std::string Details(const std::string& board, int number) const;

    // For a new board of that id. Seasons begin with what such a player has.
    struct Beginner {
        int leaguePoints = 0, carCog = 0, garageCog = 0, experience = 0;
        int quickestCog = 0;  // of others in a championship, where that is more
    };
    static BoardCrowd For(const std::string& board, const Beginner& player);
    static BoardCrowd ForAll(const std::string& board);  // where many players meet, new ones and old ones

private:
    float Rank(int number) const;  // 0 the last, 1 the first
    int Cog(int number) const;
    int Experience(int number) const;
};

}  // namespace Game
