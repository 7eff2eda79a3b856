#pragma once

#include <map>
#include <string>

#include "tools/roads/Plots.h"
#include "tools/roads/Shadows.h"
#include "tools/roads/Shapes.h"

namespace Tools {

// From how far away a mesh serves. What is always drawn has no other form.
enum class Level { Always, Near, Middle, Far };

// Everything that stands along a road, sorted into pieces of about 100 m, by level and by material.
// In the model a piece is a node "piece_07" with the children "always", "near", "middle" and "far"; each of them
// has a child for every material.
class Scenery {
public:
    static constexpr float PieceLength = 100;

    Scenery(const RoadLine& line, const std::string& lights) : shadows(lights), line(line) {}

    Mesh& Get(float along, Level level, const std::string& material);
    // One thing in three levels: the function is called with the mesh and the detail, 2 to 0.
    template <class F>
    void Add(float along, const std::string& material, F build) {
        build(Get(along, Level::Near, material), 2);
        build(Get(along, Level::Middle, material), 1);
        build(Get(along, Level::Far, material), 0);
    }
    void AddLamp(Engine::Vector3 head) { lamps.push_back(head); }

    Plots plots;
    Shadows shadows;                          // of all that is tall enough to throw one on the road
    std::vector<Engine::Vector2> billboards;  // along and sideways; no tree may hide them from the road

    // Stores the light of the street lamps in the alpha of all vertex colours, and on the ground how much sun of the
    // day and of the evening reaches a point, as its UV.
    void LightUp();
    Model ToModel() const;

private:
    struct Key {
        int piece;
        Level level;
        std::string material;
        auto operator<=>(const Key&) const = default;
    };
    const RoadLine& line;
    std::map<Key, Mesh> meshes;
    std::vector<Engine::Vector3> lamps;
};

}  // namespace Tools
