#include "engine/draw/Light.h"

#include "engine/draw/Environment.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

FIELDS(Light)

void Light::Turn() {
    const Environment* environment = Environment::Current();
    if (!environment || !environment->light) return;
    Quaternion rotation = LookRotation(-environment->light->SunDirection);
    if (Object().Rotation() != rotation) Object().SetRotation(rotation);
}

}  // namespace Engine
