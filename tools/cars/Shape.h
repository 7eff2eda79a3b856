#pragma once

#include <functional>
#include <vector>

#include "engine/core/Math.h"
#include "tools/cars/Proportions.h"

// A car as two solids. Each is a field: negative inside, zero on the skin. Metres; the origin lies on the ground,
// midway between the axles. Both halves are the same, so x counts as its amount.
namespace Cars {

using namespace Engine;
using Field = std::function<float(Vector3)>;

float Step(float from, float to, float x);            // smooth in its first two derivatives
float SmoothMax(float a, float b, float rounding);    // joins two surfaces with a rounded edge
Vector3 Gradient(const Field& field, Vector3 point);  // by central difference
Vector3 OnSkin(const Field& solid, Vector3 point);    // the nearest place on the skin of a solid

// Natural cubic spline; straight on beyond its ends.
class Curve {
public:
    Curve() = default;
    explicit Curve(std::vector<Vector2> points);  // (z, value), in any order
    float At(float z) const;

private:
    std::vector<Vector2> points;
    std::vector<float> bends;
};

class Shape {
public:
    explicit Shape(const Proportions& proportions);

    float Body(Vector3 p) const;
    float Top(Vector3 p) const;  // height of hood, waist and deck, before their edges are rounded
    // Height of the underside. It rises behind the rear wheels, most at the corners: a race shows the tyres there.
    float Floor(Vector3 p) const;
    float Cabin(Vector3 p) const;
    // The plain surfaces that the cabin is joined from.
    float Windscreen(Vector3 p) const;
    Vector3 OnWindscreen(float height) const;  // in the middle of the car
    float Roof(Vector3 p) const;
    float RearWindow(Vector3 p) const;
    float SideWindow(Vector3 p) const;
    float CabinSide(Vector3 p) const;  // the same, widened where it meets the body

    const Proportions size;
    const float half;                    // half the width
    const float frontAxle, rearAxle;     // z
    const float nose, tail;              // z of both ends
    const float lipFront, lipRear;       // heights from which the parts of a bumper are measured
    const float windscreen, rearWindow;  // z of the foot of both windows, on the centre line
    Curve width, crease, centre, edge;   // half width; heights of the crease, the centre line and the shoulder
};

}  // namespace Cars
