#pragma once

#include "engine/core/Type.h"
#include "game/Game.h"
#include "game/data/DataEnums.h"

namespace Game {

// clang-format off
enum class CarElementType {
    body = 0, body_frame = 1, exterior = 2, numbers = 3, exhausts = 4, glass = 5, interior = 6,
    exhaust = 160, wing = 280, aero = 300, lights_glass = 320, lights = 321, headlight = 340, rearlight = 341,
    wheelFL = 350, wheelFR = 351, wheelRR = 352, wheelRL = 353,
    tyreRL_lod0 = 360, tyreRR_lod0 = 361, tyreFL_lod0 = 362, tyreFR_lod0 = 363,
    tyreRL_lod1 = 374, tyreRR_lod1 = 375, tyreFL_lod1 = 376, tyreFR_lod1 = 377,
    diskFL_inner_lod0 = 380, diskFR_inner_lod0 = 381, diskRL_inner_lod0 = 382, diskRR_inner_lod0 = 383,
    diskFL_inner_lod2 = 390, diskFR_inner_lod2 = 391, diskRL_inner_lod2 = 392, diskRR_inner_lod2 = 393,
    diskFL_spoke_lod2 = 394, diskFR_spoke_lod2 = 395, diskRL_spoke_lod2 = 396, diskRR_spoke_lod2 = 397,
    diskFL_fake = 400, diskFR_fake = 401, diskRL_fake = 402, diskRR_fake = 403,
    brakeRR = 410, brakeRL = 411, brakeFL = 412, brakeFR = 413,
    shadow = 420, shadow_ao = 421, shadowCaster = 422,
    collider = 430, collider_lightF = 431, collider_lightR = 432, rotationPoint = 440, undefined = 9999
};
// clang-format on
ENUM(CarElementType)

enum class CarMaterialType {
    body,
    brakes,
    glass,
    lights,
    lights_glass,
    decor,
    number,
    rim,
    rim_spin,
    shadow,
    shadow_ao,
    shadow_caster,
    tyre,
    tyre_spin,
    undefined,
    ghost
};

enum class CarElementVisualType { AlwaysVisual, NotVisual };  // the latter are never drawn

// Which part of a car model becomes which element. One row of CarVisualPresets, shared by all cars.
struct CarElementInfo {
    CarElementType elementType = CarElementType::undefined;
    const char* elementMeshName = "";      // for a wheel what follows the part's name; empty: no mesh
    const char* elementPositionName = "";  // the marker in the model that gives its pose; empty: the car's origin
    CarElementType parent = CarElementType::undefined;  // undefined: the car itself
    ExternalPartType partType = ExternalPartType::undefined;
    CarMaterialType materialType = CarMaterialType::undefined;
    CarElementVisualType visualType = CarElementVisualType::AlwaysVisual;
    bool withClearance = false;  // lifted with the car's ride height
    bool withOffset = true;      // moved so that a racing car turns about its rotation point
    bool shadowsOnly = false;

    bool IsVisual() const { return visualType == CarElementVisualType::AlwaysVisual; }
    bool WithMaterial() const { return materialType != CarMaterialType::undefined; }
    bool HasMesh() const { return *elementMeshName; }
    bool IsDefaultPosition() const { return !*elementPositionName; }
};

}  // namespace Game
