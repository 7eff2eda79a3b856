#pragma once

#include <map>
#include <string>
#include <vector>

#include "tools/roads/RoadLine.h"

namespace Tools {

// What keeps the sun off the road. The sun stands still, so its shadows are found once and kept in a picture.
class Shadows {
public:
    enum Time { Day, Evening, Times };

    // Where the light comes from by day and in the evening, read from the presets in the given folder.
    explicit Shadows(const std::string& lights);

    void AddBox(const Placement& place, Engine::Vector3 low, Engine::Vector3 high);
    // Round about a vertical line: a post, a trunk, or a cone when the radii differ.
    void AddPost(Engine::Vector3 foot, float height, float below, float above);
    void AddCrown(Engine::Vector3 middle, Engine::Vector3 radii, float density);
    void AddFronds(Engine::Vector3 middle, float radius);  // a palm's, spread flat like a star

    // 0 in the shade, 1 in the sun. Thin things count only for the fine picture.
    float Sunlight(Engine::Vector3 point, Time time, bool fine) const { return Sunlight(point, suns[time], fine); }

    // Red: the sun of the day, green: of the evening. Rows run along the road; Road.glsl knows their order.
    void Paint(const RoadLine& line, const std::string& file) const;

private:
    enum class Form { Box, Post, Crown, Fronds };
    struct Body {
        Form form;
        Placement place;
        Engine::Vector3 low, high;  // a post: radius below, height, radius above; a crown, fronds: radii
        float density;
    };
    float Sunlight(Engine::Vector3 point, Engine::Vector3 sun, bool fine) const;
    void Add(const Body& body, float reach);
    static float Cover(const Body& body, Engine::Vector3 point, Engine::Vector3 sun, bool fine);
    static float CoverOfFronds(const Body& body, Engine::Vector3 from, Engine::Vector3 sun);

    static constexpr float Square = 24;
    Engine::Vector3 suns[Times];
    std::vector<Body> bodies;
    std::map<std::pair<int, int>, std::vector<int>> squares;
    float highest = -1e9f;
};

}  // namespace Tools
