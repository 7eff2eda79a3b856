#include "engine/draw/EdgeSmoothing.h"

#include "engine/draw/Quality.h"

namespace Engine {

FIELDS(EdgeSmoothing)

void EdgeSmoothing::OnCreated() { material = New<Material>("Custom/Utils/Smooth"); }
bool EdgeSmoothing::IsActive() const { return Quality::Antialiasing() <= 1 && MaterialEffect::IsActive(); }

}  // namespace Engine
