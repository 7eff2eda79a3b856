#pragma once

#include "tools/roads/RoadPlan.h"

namespace Tools {

// Writes the documents with which the game puts a road together, below Prefabs and Materials.
void WriteRoadDocuments(const RoadPlan& plan);

}  // namespace Tools
