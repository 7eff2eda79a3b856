#pragma once

#include <string>

#include "game/Game.h"

namespace Game {

// Plays the game by itself for a while, as a new player would, and leaves pictures of what it sees. It begins anew in
// a data folder of its own, so the player's progress is safe.
class Demonstration {
public:
    explicit Demonstration(std::string folder) : folder(std::move(folder)) {}
    int Run();  // the exit code: 0 when everything went as it should

private:
    void Play();
    void Race();
    void Minigames();
    void Picture(const std::string& name);
    std::string folder;
};

}  // namespace Game
