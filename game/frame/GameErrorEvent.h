#pragma once

#include <string>

#include "engine/core/Events.h"
#include "game/Game.h"

namespace Game {

// An error that the player must see. The text gets a line that names the open screen, missing details become the
// current stack trace; both only once the UI root exists. Everything is logged.
class GameErrorEvent : public Event {
public:
    static constexpr const char* ID = "GameErrorEvent";
    explicit GameErrorEvent(std::string text, std::string techInfo = "");

    std::string text;
    std::string techInfo;
};

}  // namespace Game
