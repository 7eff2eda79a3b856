#pragma once

#include <string>

#include "tools/cars/Shape.h"
#include "tools/cars/Source.h"
#include "tools/common/ModelFile.h"

// Every car has the same kinds of bumpers, each cut out of its own body: below a seam under the lamps, ahead of the
// front wheels and behind the rear ones. Whatever a form changes lies inside these seams, so all forms fit.
namespace Cars {

constexpr int BumperForms = 3;  // the first is the maker's own

// Negative inside. The corner of a bumper, where both limits meet, is sharp.
float FrontBumper(const Shape& shape, float seam, Vector3 p);
float RearBumper(const Shape& shape, float seam, Vector3 p);

Source WithBumpers(const Source& source, int form);  // both of that form

struct Split3 {
    Tools::Mesh rest, front, rear;
};
Split3 TakeBumpers(const Tools::Mesh& mesh, const Shape& shape, const Source& source);

}  // namespace Cars
