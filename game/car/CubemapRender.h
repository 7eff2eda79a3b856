#pragma once

#include "engine/draw/RenderCube.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

// What the cars of a race mirror. With the setting "Static" the cube that its place brings; with "Dynamic" the road and
// the sky around the player's car, one face a frame.
class CubemapRender : public Component {
public:
    int resolution = 64;       // pixels a side of a face
    float farClipPlane = 400;  // metres
    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override;
    TYPE_OF(CubemapRender, Component)

private:
    void ApplySettings();
    Ptr<RenderCube> cubemap;  // none: static
    int updateNum = 0;        // the face that was drawn last
    bool isFilled = false;    // all faces have been drawn
};

}  // namespace Game
