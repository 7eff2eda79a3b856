#include "engine/draw/Projector.h"

namespace Engine {

FIELDS(Projector, material, fieldOfView, aspect, near, far, layers)

namespace {
std::vector<Projector*> lamps;
}

const std::vector<Projector*>& Projector::Running() { return lamps; }
void Projector::OnEnabled() { lamps.push_back(this); }
void Projector::OnDisabled() { std::erase(lamps, this); }

CameraView Projector::View() const {
    CameraView view;
    view.LookFrom(Object().Position(), Object().Rotation());
    view.Perspective(fieldOfView, aspect, near, far);
    return view;
}

}  // namespace Engine
