#include "game/ui/AlwaysInteractableButton.h"

namespace Game {

FIELDS(AlwaysInteractableButton)

void AlwaysInteractableButton::Press() {
    if (IsRunning() && !IsInteractable())
        lockedClick(*this);
    else
        Button::Press();
}

}  // namespace Game
