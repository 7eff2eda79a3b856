#pragma once

#include <random>
#include <string>
#include <vector>

#include "game/data/UserData.h"

// How the player comes back to his save: with the next version of the game, or twice in a row with a clock that is
// behind. No such start may take anything from him. What the device knows is kept in a file, since each run is a
// process of its own.
class ComeBack {
public:
    ComeBack(const std::string& file, Game::Ptr<Game::UserData> saved, std::mt19937& random);  // none: a new player

    void SetClock() const;             // before the game begins
    void SetVersion() const;           // when it has, and before it reads the save
    std::vector<std::string> Taken();  // what he had and hasn't any more, once it is loaded
    void Leave();                      // for a while, without an end of the game: then the same holds
    void GivePoints() const;           // before clocks go wrong: who has few can't lose them
    void Pass(Engine::TimeSpan time);  // whatever the clock shows
    void KeepClock();                  // for the next run

private:
    std::string Told() const;
    std::string file;
    Game::Ptr<Game::UserData> saved;
    Engine::DateTime latest;               // that any clock of his has shown
    int daysBehind = 0, behindStarts = 0;  // this one included
    static constexpr int Unknown = -1;
    int points = 0;                // of the league, before the last one of those
    Engine::DateTime lastRight;    // before the first one
    std::string owner = "nobody";  // when his profile was made
    bool isRightAgain = false;     // at the first start after those
    bool isLater = false;          // the version
};
