#include "game/ui/QuietButton.h"

#include "engine/core/Time.h"
#include "engine/input/Touches.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"

namespace Game {

FIELDS(QuietButton, seconds)

void QuietButton::OnEnabled() {
    touched = Time::Real();
    Object().Get<Button>().SetInteractable(false);
}

void QuietButton::OnFrame() {
    for (const Touch& touch : Touches::All())
        if (touch.phase == TouchPhase::Ended) touched = Time::Real();
    Object().Get<Button>().SetInteractable(Time::Real() - touched > seconds);
}

}  // namespace Game
