#pragma once

#include <unordered_map>

#include "tools/cars/Skin.h"
#include "tools/common/ModelFile.h"

namespace Cars {

using Normals = std::function<Vector3(Vector3)>;

Normals NormalsOf(Field solid);
// Not looking far down: the lower edge of a bumper is seen along its surface from behind, and would glitter.
Vector3 Levelled(Vector3 normal);

// Collects triangles of one half of a car (x above zero). Corners become one vertex only when position, normal, uv
// and colour agree.
class Writer {
public:
    // A place in the picture of colours that trim and lamps point at: 4 x 4 squares, counted from the lower left.
    static Vector2 Swatch(int index) { return {(index % 4 + 0.5f) / 4, (index / 4 + 0.5f) / 4}; }

    uint32_t Add(Vector3 position, Vector3 normal, Vector2 uv, float light = 1);
    void Triangle(uint32_t a, uint32_t b, uint32_t c);  // turned so that it faces along its normals
    void Surface(const Skin& skin, const Normals& normals, int swatch, float light = 1);
    void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 viewer, int swatch, float light = 1);
    void Box(Vector3 centre, Vector3 size, int swatch, const Quaternion& turn = NoRotation, float taper = 1);
    void Tube(Vector3 from, Vector3 to, float radius, int sides, int swatch, bool closed);
    // Lies along a line on a solid; `round` lets it shine like half a tube.
    void Ribbon(const std::vector<Vector3>& line, const Field& solid, float width, float lift, int swatch,
                float round = 0);
    void Mirror();  // adds the other half

    Tools::Mesh mesh;

private:
    std::unordered_map<std::string, uint32_t> known;
};

}  // namespace Cars
