#pragma once

#include <string>

#include "game/Game.h"

namespace Game {

// Plays the game by itself for a while, as a player would, and leaves pictures of what it sees.
class Demonstration {
public:
    explicit Demonstration(std::string folder) : folder(std::move(folder)) {}
    int Run();  // the exit code: 0 when everything went as it should

private:
    void Wait(float seconds);
    void Picture(const std::string& name);
    std::string folder;
};

}  // namespace Game
