#pragma once

#include <functional>
#include <vector>

#include "tools/common/ModelFile.h"

namespace Cars {

using namespace Engine;

// Rows of points become a smooth sheet whose vertices never merge, so that two sizes of a part keep the same count.
// `outside` gives the direction that the sheet should face at a point.
void AddSheet(Tools::Mesh& mesh, const std::vector<std::vector<Vector3>>& rows,
              const std::function<Vector3(Vector3)>& outside, const std::function<Vector2(int, int)>& uv,
              float light = 1);

// Turns a profile of (radius, z) around the axle.
std::vector<std::vector<Vector3>> Turned(const std::vector<Vector2>& profile, int steps);

}  // namespace Cars
