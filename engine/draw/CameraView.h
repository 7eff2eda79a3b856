#pragma once

#include <cstdint>

#include "engine/core/Math.h"

namespace Engine {

class SceneObject;

// From where, with what and how much of the scene is drawn.
struct CameraView {
    Matrix4 view{1}, projection{1};
    Vector3 position{0}, forward{0, 0, 1};
    bool mirrored = false;                  // fronts are counter-clockwise
    uint32_t mask = ~0u;                    // layers that are drawn
    const float* layerDistances = nullptr;  // of the 32 layers, metres; 0: as far as the camera sees
    const SceneObject* without = nullptr;   // this object and what stands below it is left out
    bool sky = true;
    bool forReflections = false;  // for a cube that objects reflect: it holds light, not screen colours

    void LookFrom(Vector3 position, Quaternion rotation);
    void Perspective(float fieldOfView, float aspect, float near, float far);  // vertical, degrees
    void Orthographic(float halfHeight, float aspect, float near, float far);
    void MirrorAt(float height);  // at a level floor
    bool Sees(Vector3 min, Vector3 max) const;
};

}  // namespace Engine
