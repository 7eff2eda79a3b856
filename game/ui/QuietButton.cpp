#include "game/ui/QuietButton.h"

#include "engine/core/Time.h"
#include "engine/input/Touches.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"

namespace Game {

FIELDS(QuietButton)

void QuietButton::OnEnabled() {
    touched = Time::Real();
    Object().Get<Button>().SetInteractable(false);
}

void QuietButton::OnFrame() {
    constexpr double Quiet = 3;  // seconds
    auto& button = Object().Get<Button>();
    for (const Touch& touch : Touches::All())  // a finger that presses it must not disable it before it is lifted
        if (!button.interactable || touch.phase == TouchPhase::Ended) touched = Time::Real();
    button.SetInteractable(Time::Real() - touched > Quiet);
}

}  // namespace Game
