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

// A place on the hub car's way: tells which view suits it, each time that the car comes near.
class CareerCameraTrigger : public Component {
public:
    std::string cameraSetting = "default";
    float reach = 3;  // metres
    void OnFrame() override;
    void OnDisabled() override { isInside = false; }
    TYPE_OF(CareerCameraTrigger, Component)

private:
    bool isInside = false;
};

}  // namespace Game
