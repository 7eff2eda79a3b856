#pragma once

#include "engine/ui/Canvas.h"

namespace Engine {

// How an object looked when it went: stands in its place and fades away. Nothing of it can be pressed.
class Afterimage : public Component {
public:
    static void Leave(SceneObject& object);  // before it is hidden; one that nobody saw yet leaves none

    void OnFrame() override;
    void OnDisabled() override;  // hidden with what is around it: it mustn't stand there again later
    TYPE_OF(Afterimage, Component)

private:
    float age = 0;
};

}  // namespace Engine
