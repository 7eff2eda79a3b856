#pragma once

#include <string>

#include "tools/cars/Picture.h"
#include "tools/common/ModelFile.h"

// Wheels lie with their axle along z, the outside at positive z; a car's markers turn and stretch them. Every shape
// exists for the smallest and the largest rim with the same vertices in the same order, and the game blends the two.
namespace Cars {

constexpr float SmallestRim = 0.245f, LargestRim = 0.290f;  // radius

struct RimDesign {  // content/Models/Wheels/<id>.json
    int spokes = 5;
    float pair = 0;     // degrees between two halves of a spoke at the rim; 0: one piece
    float pairHub = 0;  // the same at the hub
    float widthHub = 0.05f, widthRim = 0.03f;
    float dish = 0.035f;  // how deep the hub lies behind the rim
    float twist = 0;      // degrees from hub to rim
    float lip = 0.016f;   // breadth of the polished edge
    float cap = 0.032f;   // radius
    bool webbed = false;  // a ring joins the spokes half-way
};

RimDesign ReadRim(const std::string& file);
Tools::Model MakeRim(const std::string& id, const RimDesign& design);
Picture SpinPicture(const RimDesign& design);  // the spokes: red sharp, green and blue blurred by their turning

Tools::Model MakeTyre(const std::string& id);
void DrawTyre(const std::string& folder);  // DIF and SPIN

Tools::Model MakeBrake(bool front);
Tools::Model MakePlate();
Tools::Model MakeBarrier();  // the shell that flashes around a car under nitro

}  // namespace Cars
