#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/Game.h"

namespace Game {

class ConsoleLogEvent;

// Shows the latest line of the game's log over everything for a few seconds.
class ConsoleController : public Component {
public:
    float duration = 5;  // real seconds

    void OnStart() override;
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(ConsoleController, Component)

private:
    void OnLine(const ConsoleLogEvent& event);
    void Hide();
    Ref<Label> label;
    Ref<Image> image;
    float turnOffTimer = 0;
};

}  // namespace Game
