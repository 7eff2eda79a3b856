#pragma once

#include <any>
#include <functional>
#include <string>

#include "engine/core/ValueTypes.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/Game.h"

namespace Game {

// A button that leads to where a missing resource can be got.
class FindResourceButtonContext : public Context {
public:
    Property<bool> IsShowImage1 = true, IsShowImage2, IsShowImageCOG, IsShowImageCar;
    Property<Ptr<Sprite>> Image1, Image2, ImageCOG, ImageCar;
    Property<Color> SpriteColor = Color(1, 1, 1);
    Property<std::string> Title;
    std::any data;  // whatever the owner needs when it is pressed
    std::function<void(FindResourceButtonContext&)> Clicked;
    void OnClick();
    TYPE_OF(FindResourceButtonContext, Context)
};

}  // namespace Game
