#pragma once

#include "engine/ui/Button.h"
#include "game/Game.h"

namespace Game {

// Answers presses in every state: `lockedClick` also while it is switched off, not only while it is locked.
class AlwaysInteractableButton : public Button {
public:
    Action& OnInactiveClick() { return lockedClick; }
    void Press() override;
    TYPE_OF(AlwaysInteractableButton, Button)
};

}  // namespace Game
