#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Math.h"

// Writes models as glTF 2.0 (.glb), the form in which an artist could replace them. Everything here is in the
// game's own space (left-handed, y up, z forward, clockwise fronts, v up); the file turns it into glTF's.
namespace Tools {

struct Mesh {
    std::vector<Engine::Vector3> positions;
    std::vector<Engine::Vector3> normals;  // as many as positions, or none; the same for all below
    std::vector<Engine::Vector2> uvs, uvs2;
    std::vector<Engine::Vector4> colors;  // 0..1, stored as bytes
    std::vector<uint32_t> indices;        // triangles

    int AddVertex(Engine::Vector3 position, Engine::Vector3 normal = {}, Engine::Vector2 uv = {},
                  Engine::Vector4 color = Engine::Vector4(1));
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c) { indices.insert(indices.end(), {a, b, c}); }
    void Append(const Mesh& other);
};

struct Node {
    std::string name;
    int parent = -1;       // index in Model::nodes
    int mesh = -1;         // index in Model::meshes; a node without one is a marker
    std::string material;  // the game looks up "Materials/<name>"; empty: the code sets one
    Engine::Vector3 position{0};
    Engine::Quaternion rotation = Engine::NoRotation;
    Engine::Vector3 scale{1};
};

struct Model {
    std::vector<Mesh> meshes;  // named after the first node that shows them
    std::vector<Node> nodes;

    int Add(Node node, Mesh mesh);  // returns the node
    int Add(Node node);
    void Save(const std::string& file) const;  // throws when the file can't be written
};

}  // namespace Tools
