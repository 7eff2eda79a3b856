#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/scene/Component.h"

namespace Engine {

struct SplinePoint {
    Vector3 position{0};
    // From the point to where the curve bends next; it arrives from the other side. Zero: smooth by its neighbours.
    Vector3 handle{0};
    TYPE(SplinePoint)
};

// A smooth way through points of its object's space:
//
//     <BezierSpline><point position="0 0 0"/><point position="5 0 40"/><point position="0 0 90"/></BezierSpline>
//
// Each place on it has a number from 0, its start, to 1, its end; every stretch between two points has an equal share.
// Numbers beyond are held within.
class BezierSpline : public Component {
public:
    List<SplinePoint> point;
    Vector3 PointAt(float t) const;    // in the world
    Vector3 TangentAt(float t) const;  // where it goes there, in metres for a whole t
    // So many metres further on from t, back when negative; t becomes the number of that place. It is found in
    // `accuracy` steps.
    Vector3 MoveAlong(float& t, float distance, int accuracy = 3) const;
    TYPE_OF(BezierSpline, Component)

private:
    struct Stretch {
        Vector3 from, leave, arrive, to;
        float share;  // of this stretch that lies behind
    };
    Stretch At(float t) const;
    Vector3 Handle(int index) const;
};

}  // namespace Engine
