#pragma once

#include <string>

#include "tools/roads/RoadLine.h"

namespace Tools {

// Writes how the rivals drive: lists of steering, nitro and drift actions by the time on the centre line, one file for
// each style that races ask for. Traffic and obstacles of the road are driven around.
void WriteReplays(const RoadPlan& plan, const std::string& folder);

}  // namespace Tools
