#pragma once

#include "engine/core/Events.h"
#include "game/car/RoadTriggers.h"

namespace Game {

class TrafficTriggerEvent : public Event {
public:
    static constexpr const char* RUN = "run";
    explicit TrafficTriggerEvent(int id) : Event(RUN), Id(id) {}
    int Id;
};

// Sets the traffic off that waits for it, once.
class TrafficTrigger : public Component {
public:
    int id = 0;
    TriggerProducer producer = TriggerProducer::any;  // whose car it takes
    void OnContactEnter(const Contact& contact) override;
    TYPE_OF(TrafficTrigger, Component)
};

}  // namespace Game
