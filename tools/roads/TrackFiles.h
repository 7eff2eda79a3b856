#pragma once

#include <string>

#include "tools/roads/RoadLine.h"

namespace Tools {

// Writes what the race reads about a road into its folder below Trajectories: the lines "center", "jitter" and
// "lane_1" to "lane_4", and the records "data", "traffic" and "obstacles".
void WriteTrackFiles(const RoadPlan& plan, const RoadLine& line, const std::string& folder);

}  // namespace Tools
