#include "game/camera/CameraMotion.h"

#include "engine/core/Random.h"

namespace Game::CameraMotion {

Vector3 RandomInSphere() {
    while (true) {
        Vector3 point(Random::Aside(-1.f, 1.f), Random::Aside(-1.f, 1.f), Random::Aside(-1.f, 1.f));
        if (Length(point) <= 1) return point;
    }
}

Quaternion Tremble::Next(float seconds) {
    if (time >= Cycle) {
        time = 0;
        pitch = -Sign(pitch) * Random::Aside(0.f, most);
        yaw = -Sign(pitch) * Random::Aside(0.f, most);
    }
    Quaternion shown = LerpRotation(rest, Strongest(), Clamp01(time / Cycle));
    time += seconds;
    return shown;
}

}  // namespace Game::CameraMotion
