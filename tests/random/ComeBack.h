#pragma once

#include <random>
#include <string>
#include <vector>

#include "game/data/UserData.h"

// How the player comes back to his save: with the next version of the game, or twice in a row with a clock that is
// ahead or behind. No such start may take anything from him. What the device knows is kept in a file, since each run is
// a process of its own.
class ComeBack {
public:
    ComeBack(const std::string& file, Game::Ptr<Game::UserData> saved, std::mt19937& random);  // none: a new player

    void SetClock() const;             // before the game begins
    void SetVersion() const;           // when it has, and before it reads the save
    std::vector<std::string> Taken();  // what he had and hasn't any more, once it is loaded
    void Leave();                      // for a while, without an end of the game: then the same holds
    void GivePoints() const;           // before clocks go wrong: who has few can't lose them
    void Pass(Engine::TimeSpan time);  // whatever the clock shows
    void KeepClock() const;            // for the next run

private:
    static constexpr int FirstWrong = 2, LastWrong = 3;  // starts of a row; later the clock is right again
    bool IsWrong() const { return start >= FirstWrong && start <= LastWrong; }
    Engine::DateTime Right() const;  // what a right clock shows
    std::string Told() const;
    std::string file;
    Game::Ptr<Game::UserData> saved;
    Engine::DateTime right;        // when this process began
    int start = 0, daysAhead = 0;  // 0: no such row; below 0 the clock is behind
    int points = 0;                // of the league, before the first wrong one
    Engine::DateTime lastRight;    // and when that was
    std::string owner = "nobody";  // when his profile was made
    bool isLater = false;          // the version
};
