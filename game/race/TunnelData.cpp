#include "game/race/TunnelData.h"

namespace Game {

FIELDS(TunnelData, startTime, endTime, sectionCount, color, material)
FIELDS(TunnelDataAsset, sceneName, roadName, tunnelWidth, tunnelHeight, tunnels)

}  // namespace Game
