#include "tools/roads/Plots.h"

#include <algorithm>
#include <cmath>

namespace Tools {

using namespace Engine;

// Two rectangles lie apart when they do so along a side of one of them.
bool Plots::Plot::Meets(const Plot& other) const {
    const Vector3 way = other.place.origin - place.origin;
    if (Length(Vector2(way.x, way.z)) > Length(half) + Length(other.half)) return false;  // as nearly all do
    auto reach = [](const Plot& plot, Vector3 axis) {
        return plot.half.x * std::abs(Dot(plot.place.right, axis)) +
               plot.half.y * std::abs(Dot(plot.place.forward, axis));
    };
    return std::ranges::none_of(
        std::initializer_list{place.right, place.forward, other.place.right, other.place.forward},
        [&](Vector3 axis) { return std::abs(Dot(way, axis)) >= reach(*this, axis) + reach(other, axis); });
}

bool Plots::Take(const Plot& plot) {
    if (std::ranges::any_of(plots, [&](const Plot& other) { return plot.Meets(other); })) return false;
    Add(plot);
    return true;
}

}  // namespace Tools
