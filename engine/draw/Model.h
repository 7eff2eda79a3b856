#pragma once

#include <string>
#include <vector>

#include "engine/draw/Mesh.h"

namespace Engine {

// A glTF file as the game sees it: left-handed, clockwise fronts, v up. Cached; its meshes are shared.
class Model {
public:
    struct Node {
        std::string name;
        int parent;  // -1: top
        Vector3 position{0}, scale{1};
        Quaternion rotation = NoRotation;
        struct Part {
            Ptr<Mesh> mesh;
            std::string material;  // name of the glTF material; empty when code gives one
        };
        std::vector<Part> parts;
    };
    static Ptr<Model> Load(const std::string& name);  // none when missing (a warning) or broken (an error)

    std::string name;
    std::vector<Node> nodes;                            // parents before their children
    Ptr<Mesh> FindMesh(const std::string& node) const;  // none when there is no such node, or one without a mesh
    const Node* Find(const std::string& node) const;
};

}  // namespace Engine
