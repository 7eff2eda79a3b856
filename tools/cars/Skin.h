#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "tools/cars/Shape.h"

namespace Cars {

enum class Zone : uint8_t { Side, Top, Nose, Tail };  // how the paint's picture is projected

// Triangles that lie on a solid. All cutting keeps new points on the skin, or reflections would tear.
struct Skin {
    struct Triangle {
        uint32_t corner[3];
        Zone zone;
    };
    struct Edge {
        uint32_t from, to;
    };
    std::vector<Vector3> points;
    std::vector<Triangle> triangles;

    void Quad(uint32_t a, uint32_t b, uint32_t c, uint32_t d, Zone zone);  // around its border, either way
    void Append(const Skin& other);
    Skin Joined() const;               // of pieces that lie side by side, without cracks between them
    std::vector<Edge> Border() const;  // without the edges on the middle of the car
    void FaceOutwards(const Field& solid);

private:
    void WeldBorder();
    bool SplitAtNeighbours();
};

// Splits edges longer than `longest` in triangles that the line crosses, so that cuts turn corners well. A line that
// could slip between corners also needs those splits nearby: closer than `thin` times an edge's length.
Skin Refine(const Skin& skin, const Field& line, const Field& solid, float longest, float thin = 0);

struct Halves {
    Skin inside, outside;  // where the line's field is below and above zero
};
Halves Split(const Skin& skin, const Field& line, const Field& solid);

// The places where the field is zero, as chains of points, without those that lie within `tolerance` of a straight.
std::vector<std::vector<Vector3>> Trace(const Skin& skin, const Field& line, const Field& solid, float tolerance);

// A wall of parallel lines of points, each as long as the others.
struct Loft {
    std::vector<std::vector<Vector3>> lines;
    std::vector<Zone> zones;  // between two neighbours on a line; one fewer than points
    Skin ToSkin() const;
};

Loft LoftBody(const Shape& shape, int detail);  // detail 0: full
Loft LoftCabin(const Shape& shape, int detail);

}  // namespace Cars
