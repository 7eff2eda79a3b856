#pragma once

#include "engine/draw/CameraView.h"
#include "engine/scene/Component.h"

namespace Engine {

// Throws light on whatever stands ahead of its object, as a head-light does on the road. Needs a material like
// "Effects/Projector", whose _MainTex is the picture that is thrown.
class Projector : public Component {
public:
    Ptr<Material> material;
    float fieldOfView = 40, aspect = 1;  // vertical, degrees; width by height
    float near = 0.5f, far = 30;         // metres: the light fades towards the far end
    uint32_t layers = ~0u;               // bit n: it falls on layer n

    CameraView View() const;
    static const std::vector<Projector*>& Running();
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(Projector, Component)
};

}  // namespace Engine
