#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/draw/Material.h"
#include "game/Game.h"

// Tunnels over a road, for whoever builds its scenery. No race reads them.
namespace Game {

struct TunnelData {
    float startTime = 0, endTime = 1;  // on the centre line
    int sectionCount = 10;
    Color color{1, 1, 1, 1};
    Ptr<Material> material;
    TYPE(TunnelData)
};

struct TunnelDataAsset {
    std::string sceneName, roadName;
    float tunnelWidth = 10, tunnelHeight = 5;  // metres
    List<TunnelData> tunnels;
    TYPE(TunnelDataAsset)
};

}  // namespace Game
