#pragma once

#include "tools/roads/Land.h"
#include "tools/roads/Random.h"

// Trees and bushes in three details, 2 being the finest. UV x: how far the wind moves a point, in metres; UV y: how
// much light shines through.
namespace Tools {

void AddPalm(Mesh& mesh, const Placement& place, float height, uint32_t seed, int detail);
void AddPine(Mesh& mesh, const Placement& place, float height, uint32_t seed, int detail);
void AddLeafTree(Mesh& mesh, const Placement& place, float height, uint32_t seed, int detail);
void AddRock(Mesh& mesh, const Placement& place, float width, uint32_t seed, int detail);
void AddBush(Mesh& mesh, const Placement& place, float width, uint32_t seed, int detail);

void AddPlants(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land);

}  // namespace Tools
