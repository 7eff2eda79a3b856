#pragma once

#include "engine/scene/Component.h"

namespace Engine {

// The sun as an object, for whatever asks where its light goes. It turns to the sun of the scene's Environment.
class Light : public Component {
public:
    void OnEnabled() override { Turn(); }
    void OnFrame() override { Turn(); }  // the hour of a scene can change
    TYPE_OF(Light, Component)

private:
    void Turn();
};

}  // namespace Engine
