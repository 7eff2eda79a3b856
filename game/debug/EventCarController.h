#pragma once

#include "game/debug/StageDialog.h"

namespace Game {

// The set-up for events, which no screen has yet: the player's car with its engine running.
class EventCarController : public StageDialog {
public:
    void OnEngine(bool on);
    void OnCreated() override;
    TYPE_OF(EventCarController, StageDialog)
};

}  // namespace Game
