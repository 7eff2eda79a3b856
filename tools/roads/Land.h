#pragma once

#include "tools/roads/Scenery.h"

namespace Tools {

enum class LandKind { Sea, Town, Hills, Valley, Meadow, Forest, Bridge };
constexpr int LandKinds = 7;

// The ground beside the road, from the kerb to the far hills.
class LandShape {
public:
    static constexpr float Kerb = 14.5f;  // the pavement ends here

    LandShape(const RoadPlan& plan, const RoadLine& line);

    float Water() const { return water; }
    LandKind Kind(float along, float sideways) const;
    bool Wild(float along, float sideways) const;                   // no pavement, no lamps; a rail instead of a wall
    float Share(LandKind kind, float along, float sideways) const;  // 0..1, softly where one kind follows another
    float Lit(float along) const;  // 1 where street lamps stand on both sides, 0 where it is dark
    float Height(float along, float sideways, Engine::Vector3 position) const;
    Engine::Vector3 Ground(float along, float sideways) const;  // the point on the ground there
    // Beside the road it is drawn with a corner every few metres: so far from the middle, and so far along the road.
    // The last ones dip under the far land.
    static constexpr float Columns[] = {Kerb, 19, 25, 33, 45, 62, 84}, Row = 10, Dip = 4;
    Engine::Vector3 Drawn(float along, float sideways) const;  // the same on the faces that are drawn, to stand on
    // Far from the road the land is a net of flat triangles; the height on it, for what stands there.
    static constexpr float Cell = 72;
    Engine::Vector3 Node(int x, int z, Nearest& nearest) const;
    // Behind the road's ends no finer ground covers the far land.
    bool IsPastEnds(Engine::Vector3 position, const Nearest& nearest) const;
    float FarHeight(Engine::Vector3 position) const;
    Engine::Vector3 FarNormal(Engine::Vector3 position) const;
    Engine::Vector3 Color(float along, float sideways, Engine::Vector3 position, float steepness) const;

private:
    const RoadLine& line;
    std::vector<Zone> lamps;
    uint32_t seed;
    float water;
    struct Stretch {
        float from;
        LandKind side[2];
    };
    std::vector<Stretch> stretches;
};

void AddRoadSurface(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land);
void AddBarriers(Scenery& scenery, const RoadLine& line, const LandShape& land);
void AddGround(Scenery& scenery, const RoadLine& line, const LandShape& land);  // near the road
Model FarLand(const RoadLine& line, const LandShape& land);                     // hills and sea

void AddBridges(Scenery& scenery, const RoadPlan& plan, const RoadLine& line);

// What cars feel of the barriers: "<road>_colliderL" and so on, facing the road.
Model Walls(const RoadLine& line, const std::string& road);

}  // namespace Tools
