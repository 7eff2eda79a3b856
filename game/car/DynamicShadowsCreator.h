#pragma once

#include "engine/draw/RenderTexture.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

// Draws the shadows that cars cast in the sun, for the road and the floors to take ("_ShadowsTex", white where one
// falls). In a race around the player's car, elsewhere around its own object. Draws nothing at night, nor while the
// settings ask for the simple soft patch (CarShadow).
class DynamicShadowsCreator : public Component {
public:
    int shadowResolution = 512;  // pixels a side
    float reach = 15;            // metres to each side of the middle
    void OnLateFrame() override;
    void OnDisabled() override;
    TYPE_OF(DynamicShadowsCreator, Component)

private:
    Vector3 Middle() const;
    void Draw(Vector3 sun);
    Ptr<RenderTexture> shadowTexture;
    bool isShown = false;
};

}  // namespace Game
