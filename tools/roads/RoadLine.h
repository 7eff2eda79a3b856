#pragma once

#include <vector>

#include "tools/roads/RoadPlan.h"

// The road's shape in space, from its plan. It goes on before the first point and after the last one, so that
// nobody sees where it ends.
namespace Tools {

struct Placement {  // a place with level ground axes
    Engine::Vector3 origin, right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1};
    Engine::Vector3 Point(float x, float y, float z) const { return origin + right * x + up * y + forward * z; }
    Engine::Vector3 Direction(float x, float y, float z) const { return right * x + up * y + forward * z; }
    Placement Moved(float x, float y, float z) const { return {Point(x, y, z), right, up, forward}; }
    Placement Turned(float degrees) const;  // clockwise seen from above
};

struct Nearest {
    float along = 0;
    float sideways = 0;  // right is positive
};

class RoadLine {
public:
    static constexpr int Points = 10001;  // of the race's own part, evenly spaced
    static constexpr float Before = 320, After = 900;
    static constexpr float LaneCentres[4] = {-5.25f, -1.75f, 1.75f, 5.25f};

    explicit RoadLine(const RoadPlan& plan);

    float Length() const { return length; }
    float First() const { return -Before; }
    float Last() const { return length + After; }
    float Curvature(float along) const;                          // 1/m, right is positive
    Engine::Vector3 Surface(float along, float sideways) const;  // on the asphalt and the pavement beside it
    Engine::Vector3 Point(int index, float sideways) const;      // the same at a point of the race's part
    Placement At(float along, float sideways = 0) const;         // stands upright on the surface, facing along
    Nearest Find(Engine::Vector3 position) const;                // to within a few metres

private:
    struct Sample {
        float x, y, z, heading, curvature;
    };
    Sample Between(float along) const;
    static Engine::Vector3 Beside(const Sample& sample, float sideways);

    float length, step;
    int before;  // samples ahead of the race's first point
    std::vector<Sample> samples;
};

}  // namespace Tools
