#pragma once

#include "engine/core/Events.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

class CameraChangeSettingEvent : public Event {
public:
    static constexpr const char* ID = "CameraChangeSettingEvent";
    explicit CameraChangeSettingEvent(std::string settings) : Event(ID), settings(std::move(settings)) {}
    std::string settings;  // name of a view
};

// On a volume across the hub car's way: which view suits the car there.
class CareerCameraTrigger : public Component {
public:
    std::string cameraSetting = "default";
    TYPE_OF(CareerCameraTrigger, Component)
};

// On the hub's car: tells the view of each volume that the car drives into.
class CareerCarCollider : public Component {
public:
    void OnContactEnter(const Contact& contact) override;
    TYPE_OF(CareerCarCollider, Component)
};

}  // namespace Game
