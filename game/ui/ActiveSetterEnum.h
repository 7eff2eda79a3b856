#pragma once

#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

struct EnumActiveSetterItem {
    std::string enumValue;
    Ref<SceneObject> target;
    bool inverted = false;  // shown for all other values
    TYPE(EnumActiveSetterItem)
};

// Shows objects by the name of an enumeration's value:
//     <ActiveSetterEnum value="{Type}"><Targets enumValue="Drag" target="Lights"/></ActiveSetterEnum>
class ActiveSetterEnum : public Component {
public:
    std::string value;
    List<EnumActiveSetterItem> Targets;
    void SetValue(const std::string& name);
    void OnCreated() override { SetValue(value); }
    TYPE_OF(ActiveSetterEnum, Component)
};

}  // namespace Game
