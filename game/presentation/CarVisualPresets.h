#pragma once

#include <span>

#include "engine/core/Pointers.h"
#include "game/presentation/CarElementInfo.h"

namespace Game {

class CarMaterial;
struct CarData;

// Which class and shader serve a kind of material. A built car has one of each.
struct CarMaterialInfo {
    CarMaterialType type;
    Ptr<CarMaterial> (*make)();
    const char* shaderName;
};

// A part of a wheel, made between its smallest and its largest form.
struct CarWheelsInterpolateInfo {
    CarElementType type;
    const char* meshName;  // follows the name of the rim or tyre
    bool isForward;
};

// The tables by which every car is built.
struct CarVisualPresets {
    static std::span<const CarElementInfo> CarElementPatterns();  // parents before their children
    static std::span<const CarMaterialInfo> CarMaterialPatterns();
    static std::span<const CarWheelsInterpolateInfo> InterpolateInfo();
};

}  // namespace Game
