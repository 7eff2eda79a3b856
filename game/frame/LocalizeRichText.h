#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Label.h"
#include "game/Game.h"

namespace Game {

// Shows a text by its key on the label beside it and follows the language: for keys that code chooses. Documents just
// write text="@key".
class LocalizeRichText : public Component {
public:
    std::string key;
    void SetKey(const std::string& value);

    void OnCreated() override;
    void OnEnabled() override;
    TYPE_OF(LocalizeRichText, Component)

private:
    void Refresh();
    Ref<Label> label;
};

}  // namespace Game
