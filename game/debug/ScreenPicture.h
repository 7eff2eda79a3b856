#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

// A picture over everything, until it is pressed.
class ScreenPicture : public Component {
public:
    static SceneObject& Show(const Ptr<Texture>& picture);
    void OnClick();
    TYPE_OF(ScreenPicture, Component)
};

}  // namespace Game
