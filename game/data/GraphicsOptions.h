#pragma once

#include <string>

#include "game/data/GameSettings.h"

// What a player can press to change the picture, for every screen that offers it.
namespace Game {

enum class GraphicsSettingsType { Low, Middle, High, Custom };  // custom: like none of the three
ENUM(GraphicsSettingsType)

struct GraphicsOption {
    void (*next)(GraphicsPresset& settings);  // to the next value, round and round
    std::string (*text)(const GraphicsPresset& settings);
};

namespace GraphicsOptions {
extern const GraphicsOption AntialiasingMenu, AntialiasingTrack;
extern const GraphicsOption CarLights, CarShadow, ShaderDetails, Reflections, FrameRate;
extern const GraphicsOption FogMenu, FogTrack, Exhaust, Skidmarks, Smoke, PostProcess, Water;
}  // namespace GraphicsOptions

}  // namespace Game
