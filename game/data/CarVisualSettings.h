#pragma once

#include "game/Game.h"

namespace Game {

// Which light groups of a car are on.
enum class CarLightTypes { None = 0, Headlight = 1, Rearlight = 2, ParkingLight = 4, All = 7 };
// Which effects its lights may use where the car is shown.
enum class CarLightMode { None = 0, LensFlare = 1, Ground = 2, Projector = 4, Glow = 8, All = 15 };

constexpr CarLightMode operator|(CarLightMode a, CarLightMode b) {
    return static_cast<CarLightMode>(static_cast<int>(a) | static_cast<int>(b));
}
constexpr bool Has(CarLightTypes flags, CarLightTypes flag) {
    return (static_cast<int>(flags) & static_cast<int>(flag)) != 0;
}
constexpr bool Has(CarLightMode flags, CarLightMode flag) {
    return (static_cast<int>(flags) & static_cast<int>(flag)) != 0;
}

// How a car is shown; filled by whoever builds it.
struct CarVisualSettings {
    CarLightTypes carLightType = CarLightTypes::All;
    CarLightMode carLightMode = CarLightMode::All;
    float multiplerLightF = 1, multiplerLightR = 1;
    float defaultSteerAngle = 0;     // degrees, of a car on display
    int defaultSpinStage = -1;       // a CarWheelSpinStageType, of a car that is only photographed
    bool idleSmoke = false;          // from the exhausts
    float shadowTransparent = 0.3f;  // alpha of the shadow on the ground
    bool disableCollisionCollider = false;
    bool isGhost = false;
    float vinylTextureScale = 1;  // of 1024 pixels
    bool generateVinyls = true;
};

// Lamps as most places want them, where the car and what is around it shall stay visible beside them.
inline constexpr CarVisualSettings SoftLamps{.multiplerLightF = 0.5f, .multiplerLightR = 0.3f};

}  // namespace Game
