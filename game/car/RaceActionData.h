#pragma once

#include "engine/core/Events.h"
#include "game/Game.h"
#include "game/rules/RaceTypes.h"

namespace Game {

// What somebody did at a place of the road; replays are lists of them.
struct RaceActionData {
    float time = 0;  // on the centre line
    CarAction action = CarAction::DownLeft;
    TYPE(RaceActionData)
};

class RaceActionRecordEvent : public Event {
public:
    static constexpr const char* RACE_RECORD_ACTION = "RaceRecordAction";
    RaceActionRecordEvent(Game::CarAction action, float time)
        : Event(RACE_RECORD_ACTION), CarAction(action), Time(time) {}
    Game::CarAction CarAction;
    float Time;
};

}  // namespace Game
