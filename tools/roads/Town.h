#pragma once

#include "tools/roads/Land.h"

namespace Tools {

// All that stands beside the road.
void Furnish(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land);

// Houses along the town's side of the road: shops in front, higher houses and towers behind.
void AddTown(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land);

// Lamps, signs, arrow boards outside bends, gantries, benches and parked cars.
void AddRoadside(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land);

void AddLandmarks(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land);
void AddPeople(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land);

// A picture out of Textures/Scene/Signs.png: x, y, width and height in parts of the sheet, y up.
struct SignPicture {
    float x, y, width, height;
};
void AddSign(Mesh& mesh, const std::vector<Engine::Vector3>& corners, SignPicture picture,
             float glow);  // clockwise from the lower left

namespace Signs {                   // cells of the sheet, see content/Textures/Scene/Signs.svg
SignPicture Shop(int number);       // 8, four times as wide as high
SignPicture Upright(int number);    // 4, four times as high as wide
SignPicture Board(int number);      // 3, for gantries, twice as wide as high
SignPicture Billboard(int number);  // 4, twice as wide as high
SignPicture Arrow(bool right);
constexpr int Shops = 8, Uprights = 4, Boards = 3, Billboards = 4;
}  // namespace Signs

}  // namespace Tools
