#pragma once

#include "engine/core/Events.h"

namespace Game {

// An amount has really changed. A new event for every change: a listener may change resources itself, and the ones
// after it must still read what they were called for.
class ProfileResourcesChangedEvent : public Engine::Event {
public:
    static constexpr const char* ID = "ProfileResourcesChanged";
    ProfileResourcesChangedEvent(std::string resourceId, int previous, int current)
        : Event(ID), ResourceId(std::move(resourceId)), Previous(previous), Current(current) {}
    const std::string ResourceId;
    const int Previous, Current;
};

}  // namespace Game
