#pragma once

#include "engine/core/Math.h"
#include "game/Game.h"

// How a camera that somebody holds moves a little.
namespace Game::CameraMotion {

inline constexpr float HandsDuration = 4;  // seconds from one pose to the next

Vector3 RandomInSphere();  // within 1 of the middle

// Shakes a rotation by up to so many degrees, to the other side every moment.
class Tremble {
public:
    Tremble(Quaternion rest, float degrees) : rest(rest), most(degrees), pitch(degrees), yaw(degrees) {}
    Quaternion Next(float seconds);
    Quaternion Strongest() const { return rest * Euler(pitch, yaw, 0); }  // that it is on its way to

private:
    static constexpr float Cycle = 0.05f;
    Quaternion rest;
    float most, pitch, yaw;
    float time = Cycle;
};

}  // namespace Game::CameraMotion
