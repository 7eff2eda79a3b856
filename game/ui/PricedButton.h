#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Sprite.h"
#include "game/ui/SoundControllers.h"

namespace Game {

// Turns a ButtonPrimary whose price the player can't pay into a plain one. The enter key passes it over, and a press
// takes nothing, but opens the alert that tells what is missing.
class PricedButton : public Component {
public:
    bool canPay = true;
    Ptr<Sprite> normal, pressed;  // of the look that isn't shown
    void SetCanPay(const bool& value);
    TYPE_OF(PricedButton, Component)

private:
    bool careful = false;
    ButtonSoundType sound = ButtonSoundType::COMMON;
};

}  // namespace Game
