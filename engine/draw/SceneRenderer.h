#pragma once

#include "engine/draw/CameraView.h"

namespace Engine {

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
    static int Triangles();  // of the last Draw
    // Brings shaders, textures and meshes of all renderers to the card, ahead of the first frame; of `whole` also what
    // is switched off, as the blurred wheels of a car that stands. Where few frames are drawn each comes when it is
    // seen.
    static void Warm(const SceneObject* whole = nullptr);
};

}  // namespace Engine
