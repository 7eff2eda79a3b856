#include "game/presentation/CarWheel.h"

#include <algorithm>

#include "engine/core/Errors.h"

namespace Game {

namespace {

using enum CarElementType;
enum class Shown { Detailed, Blurred, Always };
struct Part {
    CarElementType corners[4];  // front left, front right, rear left, rear right
    bool isSpin;                // the blurred ones only look as if they turned
    Shown shown;
};
constexpr Part parts[] = {
    {{tyreFL_lod0, tyreFR_lod0, tyreRL_lod0, tyreRR_lod0}, true, Shown::Detailed},
    {{tyreFL_lod1, tyreFR_lod1, tyreRL_lod1, tyreRR_lod1}, false, Shown::Blurred},
    {{diskFL_inner_lod0, diskFR_inner_lod0, diskRL_inner_lod0, diskRR_inner_lod0}, true, Shown::Detailed},
    {{diskFL_inner_lod2, diskFR_inner_lod2, diskRL_inner_lod2, diskRR_inner_lod2}, false, Shown::Blurred},
    {{diskFL_spoke_lod2, diskFR_spoke_lod2, diskRL_spoke_lod2, diskRR_spoke_lod2}, false, Shown::Blurred},
    {{brakeFL, brakeFR, brakeRL, brakeRR}, false, Shown::Always},
};

}  // namespace

CarWheel::CarWheel(WheelType type, WheelSide side, const std::vector<Ptr<CarElement>>& elements)
    : type(type), side(side) {
    if (elements.empty()) return;
    int corner = 2 * static_cast<int>(type) + static_cast<int>(side);
    for (int part = 0; part < static_cast<int>(std::size(parts)); ++part) {
        CarElementType wanted = parts[part].corners[corner];
        auto found = std::ranges::find_if(elements, [&](auto& element) { return element->ElementType() == wanted; });
        if (found == elements.end()) throw ResourceError("the car's model has no place for " + EnumToText(wanted));
        SceneObject& object = *(*found)->sceneObject;
        wheelElements.push_back({object, object.LocalRotation(), object.LocalPosition(), part});
    }
}

Vector3 CarWheel::WheelPosition() const { return wheelElements.at(0).transform->Position(); }

void CarWheel::SwitchLOD(bool isDetailed) {
    for (auto& element : wheelElements) {
        Shown shown = parts[element.part].shown;
        if (element.transform && shown != Shown::Always)
            element.transform->SetActive((shown == Shown::Detailed) == isDetailed);
    }
}

void CarWheel::UpdateWheelRotation(Quaternion turn, Quaternion cant, Quaternion rotate) {
    for (auto& element : wheelElements) {
        Quaternion pose = turn * cant;
        if (parts[element.part].isSpin) pose = pose * rotate;
        element.transform->SetLocalRotation(pose * element.rotation);
    }
}

void CarWheel::UpdateWheelPosition(Vector3 offset) {
    for (auto& element : wheelElements) element.transform->SetLocalPosition(element.position + offset);
}

}  // namespace Game
