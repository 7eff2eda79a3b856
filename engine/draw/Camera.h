#pragma once

#include <vector>

#include "engine/core/ValueTypes.h"
#include "engine/draw/CameraView.h"
#include "engine/draw/Material.h"
#include "engine/draw/RenderTexture.h"
#include "engine/scene/Component.h"

namespace Engine {

enum class Clear { Sky, Colour, Depth, Nothing };
ENUM(Clear)

class ImageEffect;

// Looks along its object's forward axis. Enabled ones without a target draw into the 3D picture of the frame, in their
// order; one with a target draws into that. Any can also draw at any moment with Render, even while disabled.
class Camera : public Component {
public:
    float fieldOfView = 60;  // vertical, degrees
    float near = 0.3f, far = 5000;
    bool orthographic = false;
    float orthographicSize = 5;  // half the height, metres
    Clear clear = Clear::Sky;
    Color background{0, 0, 0};
    uint32_t layers = ~0u;       // bit n: layer n is drawn
    List<float> layerDistances;  // by layer, 0 or missing: as far as it sees
    int order = 0;
    Rect part{0, 0, 1, 1};  // of the picture that it fills
    Vector2 shift{0};       // where the middle of its view appears: half pictures, right and up
    Ptr<RenderTexture> target;

    static Camera* Main();  // enabled, tagged "MainCamera", highest order; none when there is none
    CameraView View(float aspect) const;
    void Render(RenderTexture& into);  // with the full-screen effects on its object
    // A single picture to keep, smoothed and finished like those on the screen.
    Ptr<Texture> Photograph(int width, int height);

    Vector3 ToViewport(Vector3 world) const;  // x, y from 0 to 1 within the picture, z: metres ahead
    Vector3 ToScreen(Vector3 world) const;    // pixels of the screen
    void RayAt(Vector2 pixel, Vector3& from, Vector3& direction) const;
    float Aspect() const;

    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(Camera, Component)

private:
    friend struct CameraStep;
    void DrawInto(RenderTexture& into);
    std::vector<ImageEffect*> Effects();  // those that have something to do
    static void TakeDepths(const std::vector<ImageEffect*>& effects, RenderTexture& scene);  // if they need them
    static void Apply(const std::vector<ImageEffect*>& effects, RenderTexture& picture);
};

// A full-screen effect on a camera's object. Enabled ones run one after another, in the order of the components.
class ImageEffect : public Component {
public:
    virtual bool IsActive() const { return true; }     // false: costs nothing
    virtual bool NeedsDepth() const { return false; }  // true: its shaders find the scene's depths in _DepthTex
    virtual void Apply(const Ptr<RenderTexture>& source, RenderTexture& target) = 0;
    TYPE_OF(ImageEffect, Component)
};

// All passes of a material in turn, each on what the last one made.
class MaterialEffect : public ImageEffect {
public:
    Ptr<Material> material;
    bool IsActive() const override { return material && material->GetShader(); }
    void Apply(const Ptr<RenderTexture>& source, RenderTexture& target) override;
    TYPE_OF(MaterialEffect, ImageEffect)
};

}  // namespace Engine
