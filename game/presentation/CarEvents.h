#pragma once

#include "engine/core/Events.h"
#include "game/Game.h"

// What is told on a car to its lights and exhausts.
namespace Game {

// How bright its lamps are, front and rear.
class MultiplerLightEvent : public Event {
public:
    static constexpr const char* ID = "MultiplerLight";
    static constexpr float Unchanged = -1;
    MultiplerLightEvent(float front, float rear) : Event(ID), MultiplerF(front), MultiplerR(rear) {}
    float MultiplerF, MultiplerR;
};

class IdleSmokeActiveEvent : public Event {
public:
    static constexpr const char* ID = "IdleSmokeActive";
    explicit IdleSmokeActiveEvent(bool active) : Event(ID), Active(active) {}
    bool Active;
};

class SmokePlayEvent : public Event {
public:
    static constexpr const char* ID = "SmokePlay";
    SmokePlayEvent() : Event(ID) {}
};

}  // namespace Game
