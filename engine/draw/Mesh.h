#pragma once

#include <climits>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Pointers.h"

namespace Engine {

struct Bounds {
    Vector3 min{0}, max{0};
    Vector3 Centre() const { return (min + max) * 0.5f; }
    Vector3 Size() const { return max - min; }
    void Include(Vector3 point);
};

// Readable and writable at any time. After writing call Changed; the card gets it before the next draw.
class Mesh {
public:
    Mesh() = default;
    Mesh(const Mesh&) = delete;
    ~Mesh();
    Ptr<Mesh> Copy() const;

    std::string name;
    std::vector<Vector3> vertices, normals;  // the lists beside vertices are as long as it, or empty
    std::vector<Vector4> tangents;
    std::vector<Vector2> uv, uv2;
    std::vector<uint32_t> colors;  // four bytes r g b a
    std::vector<uint32_t> triangles;
    Bounds bounds;

    void Changed();                               // also computes the bounds
    unsigned Version() const { return version; }  // another one after each change, and for each mesh
    void RecalculateNormals();
    void Draw(int most = INT_MAX);  // so many triangles, with the program in use
    void LeaveToCard();             // it will only be drawn: the lists, as large again, are empty from now on
    int TriangleCount() const { return static_cast<int>((isLeftToCard ? indices : triangles.size()) / 3); }
    static uint32_t Pack(Color color);

private:
    void Upload();
    bool uploaded = false, isLeftToCard = false;
    static inline unsigned versions = 0;
    unsigned version = ++versions;
    unsigned array = 0, vertexBuffer = 0, indexBuffer = 0;
    unsigned corners = 0, indices = 0;  // on the card
    bool isSmall = false;               // two bytes number its corners
    bool isColored = false;
};

}  // namespace Engine
