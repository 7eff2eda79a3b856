#pragma once

#include <string>
#include <vector>

#include "tools/roads/RoadLine.h"

namespace Tools {

// What stands beside the road, seen from above, so that nothing stands in something else. What has to stand where it
// is, a lamp or a house, comes first; what was thrown by chance is left out where there is no room.
class Plots {
public:
    struct Plot {
        std::string what;
        Placement place;       // its middle on the ground
        Engine::Vector2 half;  // half as wide and as deep, in metres
        bool Meets(const Plot& other) const;
    };

    void Add(const Plot& plot) { plots.push_back(plot); }
    bool Take(const Plot& plot);  // tells whether there was room; from then on there is none
    const std::vector<Plot>& All() const { return plots; }

private:
    std::vector<Plot> plots;
};

}  // namespace Tools
