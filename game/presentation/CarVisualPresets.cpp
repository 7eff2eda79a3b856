#include "game/presentation/CarVisualPresets.h"

#include "game/presentation/CarMaterialNumber.h"
#include "game/presentation/CarMaterials.h"

namespace Game {

namespace {

using E = CarElementType;
using P = ExternalPartType;
using M = CarMaterialType;

constexpr CarElementInfo Group(E type, CarElementVisualType visual = CarElementVisualType::AlwaysVisual) {
    return {.elementType = type, .visualType = visual, .withOffset = false};
}
constexpr CarElementInfo OnBody(E type, const char* mesh, const char* place, M material, P part = P::undefined,
                                CarElementVisualType visual = CarElementVisualType::AlwaysVisual) {
    return {.elementType = type,
            .elementMeshName = mesh,
            .elementPositionName = place,
            .parent = E::body,
            .partType = part,
            .materialType = material,
            .visualType = visual,
            .withClearance = true};
}
constexpr CarElementInfo OnWheel(E type, const char* mesh, const char* place, E wheel, P part, M material) {
    return {.elementType = type,
            .elementMeshName = mesh,
            .elementPositionName = place,
            .parent = wheel,
            .partType = part,
            .materialType = material};
}
constexpr auto Unseen = CarElementVisualType::NotVisual;

constexpr CarElementInfo elements[] = {
    Group(E::body, Unseen),
    OnBody(E::body_frame, "body", "body", M::body),
    OnBody(E::exterior, "exterior", "exterior", M::decor),
    OnBody(E::glass, "glass", "glass", M::glass, P::glass),
    OnBody(E::interior, "interior", "interior", M::decor, P::interior),
    OnBody(E::numbers, "number_F", "position_number", M::number),
    OnBody(E::exhaust, "", "position_exhaust", M::undefined, P::undefined, Unseen),
    OnBody(E::lights, "lights", "lights", M::lights),
    OnBody(E::lights_glass, "lights_glass", "lights_glass", M::lights_glass),
    OnBody(E::headlight, "", "position_lightF", M::undefined),
    OnBody(E::rearlight, "", "position_lightR", M::undefined),
    Group(E::wheelFL),
    Group(E::wheelFR),
    Group(E::wheelRR),
    Group(E::wheelRL),
    OnWheel(E::tyreFL_lod0, "_lod0", "position_wheelFL", E::wheelFL, P::tyre, M::tyre),
    OnWheel(E::tyreFR_lod0, "_lod0", "position_wheelFR", E::wheelFR, P::tyre, M::tyre),
    OnWheel(E::tyreRL_lod0, "_lod0", "position_wheelRL", E::wheelRL, P::tyre, M::tyre),
    OnWheel(E::tyreRR_lod0, "_lod0", "position_wheelRR", E::wheelRR, P::tyre, M::tyre),
    OnWheel(E::tyreFL_lod1, "_lod1", "position_wheelFL", E::wheelFL, P::tyre, M::tyre_spin),
    OnWheel(E::tyreFR_lod1, "_lod1", "position_wheelFR", E::wheelFR, P::tyre, M::tyre_spin),
    OnWheel(E::tyreRL_lod1, "_lod1", "position_wheelRL", E::wheelRL, P::tyre, M::tyre_spin),
    OnWheel(E::tyreRR_lod1, "_lod1", "position_wheelRR", E::wheelRR, P::tyre, M::tyre_spin),
    OnWheel(E::diskFL_inner_lod0, "_inner_lod0", "position_wheelFL", E::wheelFL, P::disk, M::rim),
    OnWheel(E::diskFR_inner_lod0, "_inner_lod0", "position_wheelFR", E::wheelFR, P::disk, M::rim),
    OnWheel(E::diskRL_inner_lod0, "_inner_lod0", "position_wheelRL", E::wheelRL, P::disk, M::rim),
    OnWheel(E::diskRR_inner_lod0, "_inner_lod0", "position_wheelRR", E::wheelRR, P::disk, M::rim),
    OnWheel(E::diskFL_inner_lod2, "_inner_lod2", "position_wheelFL", E::wheelFL, P::disk, M::rim),
    OnWheel(E::diskFR_inner_lod2, "_inner_lod2", "position_wheelFR", E::wheelFR, P::disk, M::rim),
    OnWheel(E::diskRL_inner_lod2, "_inner_lod2", "position_wheelRL", E::wheelRL, P::disk, M::rim),
    OnWheel(E::diskRR_inner_lod2, "_inner_lod2", "position_wheelRR", E::wheelRR, P::disk, M::rim),
    OnWheel(E::diskFL_spoke_lod2, "_spoke_lod2", "position_wheelFL", E::wheelFL, P::disk, M::rim_spin),
    OnWheel(E::diskFR_spoke_lod2, "_spoke_lod2", "position_wheelFR", E::wheelFR, P::disk, M::rim_spin),
    OnWheel(E::diskRL_spoke_lod2, "_spoke_lod2", "position_wheelRL", E::wheelRL, P::disk, M::rim_spin),
    OnWheel(E::diskRR_spoke_lod2, "_spoke_lod2", "position_wheelRR", E::wheelRR, P::disk, M::rim_spin),
    OnWheel(E::brakeFL, "breaksFront", "position_breaksFL", E::wheelFL, P::brakeF, M::brakes),
    OnWheel(E::brakeFR, "breaksFront", "position_breaksFR", E::wheelFR, P::brakeF, M::brakes),
    OnWheel(E::brakeRL, "breaksRear", "position_breaksRL", E::wheelRL, P::brakeR, M::brakes),
    OnWheel(E::brakeRR, "breaksRear", "position_breaksRR", E::wheelRR, P::brakeR, M::brakes),
    {.elementType = E::shadow,
     .elementMeshName = "shadow_ao",
     .elementPositionName = "shadow_ao",
     .materialType = M::shadow},
    {.elementType = E::shadow_ao,
     .elementMeshName = "shadow_ao",
     .elementPositionName = "shadow_ao",
     .materialType = M::shadow_ao},
    {.elementType = E::shadowCaster,
     .elementMeshName = "collider",
     .elementPositionName = "collider",
     .materialType = M::shadow_caster,
     .shadowsOnly = true},
    OnBody(E::collider, "collider", "collider", M::undefined, P::undefined, Unseen),
    OnBody(E::collider_lightF, "collider_lightF", "collider_lightF", M::undefined, P::lightF, Unseen),
    OnBody(E::collider_lightR, "collider_lightR", "collider_lightR", M::undefined, P::lightR, Unseen),
    {.elementType = E::rotationPoint,
     .elementPositionName = "position_rotation",
     .visualType = Unseen,
     .withOffset = false},
};

template <class T>
Ptr<CarMaterial> Make() {
    return New<T>();
}

constexpr CarMaterialInfo materials[] = {
    {M::body, Make<CarMaterialBody>, "Custom/Car/Body"},
    {M::brakes, Make<CarMaterialBrakes>, "Custom/Car/Brakes"},
    {M::decor, Make<CarMaterialDecor>, "Custom/Car/Decor"},
    {M::glass, Make<CarMaterialGlass>, "Custom/Car/Glass"},
    {M::lights, Make<CarMaterialLights>, "Custom/Car/Lights"},
    {M::lights_glass, Make<CarMaterialLightsGlass>, "Custom/Car/LightsGlass"},
    {M::number, Make<CarMaterialNumber>, "Custom/Car/Number"},
    {M::shadow, Make<CarMaterialShadow>, "Custom/Car/Shadow"},
    {M::shadow_ao, Make<CarMaterialShadowAO>, "Custom/Car/ShadowAO"},
    {M::shadow_caster, Make<CarMaterialShadowCaster>, "Custom/Car/ShadowCaster"},
    {M::rim, Make<CarMaterialRim>, "Custom/Car/Rim"},
    {M::rim_spin, Make<CarMaterialRimSpin>, "Custom/Car/RimSpin"},
    {M::tyre, Make<CarMaterialTyre>, "Custom/Car/Tyre"},
    {M::tyre_spin, Make<CarMaterialTyreSpin>, "Custom/Car/TyreSpin"},
    {M::ghost, Make<CarMaterialGhost>, "Custom/Car/Ghost"},
};

constexpr CarWheelsInterpolateInfo wheelParts[] = {
    {E::diskFL_inner_lod0, "_inner_lod0", true},
    {E::diskFR_inner_lod0, "_inner_lod0", true},
    {E::diskRL_inner_lod0, "_inner_lod0", false},
    {E::diskRR_inner_lod0, "_inner_lod0", false},
    {E::diskFL_inner_lod2, "_inner_lod2", true},
    {E::diskFR_inner_lod2, "_inner_lod2", true},
    {E::diskRL_inner_lod2, "_inner_lod2", false},
    {E::diskRR_inner_lod2, "_inner_lod2", false},
    {E::diskFL_spoke_lod2, "_spoke_lod2", true},
    {E::diskFR_spoke_lod2, "_spoke_lod2", true},
    {E::diskRL_spoke_lod2, "_spoke_lod2", false},
    {E::diskRR_spoke_lod2, "_spoke_lod2", false},
    {E::tyreFL_lod0, "_lod0", true},
    {E::tyreFR_lod0, "_lod0", true},
    {E::tyreRL_lod0, "_lod0", false},
    {E::tyreRR_lod0, "_lod0", false},
    {E::tyreFL_lod1, "_lod1", true},
    {E::tyreFR_lod1, "_lod1", true},
    {E::tyreRL_lod1, "_lod1", false},
    {E::tyreRR_lod1, "_lod1", false},
};

}  // namespace

std::span<const CarElementInfo> CarVisualPresets::CarElementPatterns() { return elements; }
std::span<const CarMaterialInfo> CarVisualPresets::CarMaterialPatterns() { return materials; }
std::span<const CarWheelsInterpolateInfo> CarVisualPresets::InterpolateInfo() { return wheelParts; }

}  // namespace Game
