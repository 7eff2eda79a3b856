#include "game/presentation/CarElement.h"

namespace Game {

ENUM_VALUES(CarElementType, body, body_frame, exterior, numbers, exhausts, glass, interior, exhaust, wing, aero,
            lights_glass, lights, headlight, rearlight, wheelFL, wheelFR, wheelRR, wheelRL, tyreRL_lod0, tyreRR_lod0,
            tyreFL_lod0, tyreFR_lod0, tyreRL_lod1, tyreRR_lod1, tyreFL_lod1, tyreFR_lod1, diskFL_inner_lod0,
            diskFR_inner_lod0, diskRL_inner_lod0, diskRR_inner_lod0, diskFL_inner_lod2, diskFR_inner_lod2,
            diskRL_inner_lod2, diskRR_inner_lod2, diskFL_spoke_lod2, diskFR_spoke_lod2, diskRL_spoke_lod2,
            diskRR_spoke_lod2, diskFL_fake, diskFR_fake, diskRL_fake, diskRR_fake, brakeRR, brakeRL, brakeFL, brakeFR,
            shadow, shadow_ao, shadowCaster, collider, collider_lightF, collider_lightR, rotationPoint, undefined)

CarElement::CarElement(const CarElementInfo& info, TransformStruct pose) : info(info), pose(pose) {}

void CarElement::CreateGeometry(SceneObject* parent, int layer) {
    SceneObject& made = SceneObject::Make(EnumToText(info.elementType), parent);
    made.layer = layer;
    made.SetLocalPosition(pose.position);
    made.SetLocalRotation(pose.rotation);
    made.SetLocalScale(pose.scale);
    sceneObject = made;
}

void CarElement::ApplyMesh(const Ptr<Mesh>& to) {
    if (!sceneObject) return;
    mesh = to;
    meshBounds = mesh->bounds;
    if (!info.IsVisual()) return;
    if (!renderer) {
        renderer = sceneObject->Add<MeshRenderer>();
        renderer->SetEnabled(!info.shadowsOnly);  // whoever draws shadows draws it by itself
    }
    renderer->mesh = mesh;
}

void CarElement::SetMaterials(const Ptr<Material>& material) {
    if (renderer) renderer->material = material;
}

void CarElement::Hide() {
    if (renderer) renderer->SetEnabled(false);
}

}  // namespace Game
