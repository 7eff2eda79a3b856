#pragma once

#include <cstdint>

#include "engine/core/Math.h"
#include "engine/draw/Material.h"

namespace Engine {

class SceneObject;

// From where, with what and how much of the scene is drawn.
struct CameraView {
    Matrix4 view{1}, projection{1};
    Vector3 position{0}, forward{0, 0, 1};
    bool mirrored = false;                  // fronts are counter-clockwise
    uint32_t mask = ~0u;                    // layers that are drawn
    const float* layerDistances = nullptr;  // 32, 0: as far as the camera sees
    const SceneObject* without = nullptr;   // this object and what stands below it is left out
    Ptr<Material> replacement;              // draws everything, instead of its own material
    bool sky = true;
    bool forReflections = false;  // gives light as cubes hold it, not screen colours

    void LookFrom(Vector3 position, Quaternion rotation);
    void Perspective(float fieldOfView, float aspect, float near, float far);  // vertical, degrees
    void Orthographic(float halfHeight, float aspect, float near, float far);
    void MirrorAt(float height);  // at a level floor
    bool Sees(Vector3 min, Vector3 max) const;
};

// For a component beside a MeshRenderer: told each time that a camera is about to draw it, in time to draw the textures
// that it shows.
class DrawListener {
public:
    virtual void OnBeforeDrawn(const CameraView& view) = 0;

protected:
    DrawListener();
    DrawListener(const DrawListener&) = delete;
    virtual ~DrawListener();
};

// Draws the scene into what is drawn into now.
class SceneRenderer {
public:
    static void Draw(const CameraView& view);
    static void SetFrame(const CameraView& view);  // the Frame block of the shaders, without drawing
    static int Triangles();                        // of the last Draw
    // Brings shaders, textures and meshes of all renderers to the card, ahead of the first frame. Where few frames are
    // drawn each comes when it is seen.
    static void Warm();
};

}  // namespace Engine
