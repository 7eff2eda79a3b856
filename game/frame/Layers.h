#pragma once

#include "engine/physics/LayerTable.h"
#include "game/Game.h"

// Layers and tags that the code knows.
namespace Game {

namespace Layers {

struct Layer {
    const char* name;
    operator int() const { return LayerTable::Number(name); }
    uint32_t Mask() const { return LayerTable::Mask(name); }
};
inline constexpr Layer CAR_COLLIDERS{"CarColliders"};
inline constexpr Layer CARS{"Cars"};
inline constexpr Layer DEFAULT{"Default"};
inline constexpr Layer HUD{"HUD"};
inline constexpr Layer OBSTACLES{"Obstacles"};
inline constexpr Layer PRERENDERS{"Prerenders"};
inline constexpr Layer REFLECTION{"Reflection"};
inline constexpr Layer SHADOW_CASTER{"ShadowCaster"};
inline constexpr Layer SKY{"Sky"};
inline constexpr Layer TRACK{"Track"};
inline constexpr Layer TRACK_BORDER{"TrackBorder"};
inline constexpr Layer TRACK_OBJECTS{"TrackObjects"};
inline constexpr Layer TRAJECTORIES{"Trajectories"};
inline constexpr Layer TRIGGERS{"Triggers"};
inline constexpr Layer VFX{"VFX"};

}  // namespace Layers

namespace Tags {

inline constexpr const char* UNTAGGED = "Untagged";
inline constexpr const char* ROAD_BORDER_LEFT = "RoadZaborLeft";
inline constexpr const char* ROAD_BORDER_RIGHT = "RoadZaborRight";
inline constexpr const char* FINISH = "Finish";
inline constexpr const char* FINISH_POINT = "FinishPoint";
inline constexpr const char* NICHT = "Nicht";
inline constexpr const char* NITRO = "Nitro";
inline constexpr const char* DRIFT = "Drift";
inline constexpr const char* OBSTACLES = "Obstacles";
inline constexpr const char* PRIZE = "Prize";
inline constexpr const char* CHECKPOINT = "Checkpoint";
inline constexpr const char* TRAFFIC = "Traffic";
inline constexpr const char* TUTORIAL = "Tutorial";
inline constexpr const char* REALTIMESUN = "RealtimeSun";

}  // namespace Tags

}  // namespace Game
