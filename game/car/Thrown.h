#pragma once

#include <optional>

#include "engine/scene/SceneObject.h"

// What a car knocks away flies off with it: the clip of the thing's animator for this "state" moves its "Flight" along
// x, and `way` says where that leads, in degrees from the car's right. 90 is past it, to its back.
namespace Game::Thrown {

void Throw(SceneObject& thing, SceneObject& by, int state, float way);
void TakeBack(SceneObject& thing, SceneObject* parent);  // whole again, and with nobody who hit it
// Behind a rival it would vanish before the player's eyes: there it flies over the nearer border of the road.
std::optional<float> WayOffRoad(const SceneObject& by);  // none when it isn't a rival

}  // namespace Game::Thrown
