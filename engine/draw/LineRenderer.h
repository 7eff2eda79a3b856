#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/draw/MeshRenderer.h"

namespace Engine {

// A line through points that faces the camera, with a material like "Effects/Line" whose shader gives it its width.
class LineRenderer : public MeshRenderer {
public:
    List<Vector3> points;  // of the object, or of the world
    bool worldPoints = true, closed = false;
    float startWidth = 0.1f, endWidth = 0.1f;  // metres
    Color startColor{1, 1, 1}, endColor{1, 1, 1};

    void SetPoints(List<Vector3> points);
    void Changed();  // after writing any of these
    void OnEnabled() override;
    TYPE_OF(LineRenderer, MeshRenderer)
};

// The way that its object took during the last seconds, as a line that gets older towards its end.
class TrailRenderer : public LineRenderer {
public:
    float time = 1;              // seconds that a point lives; can change at any time, 0: no trail
    float pointDistance = 0.1f;  // metres between two points

    void Clear();
    void OnLateFrame() override;
    void OnDisabled() override;
    TYPE_OF(TrailRenderer, LineRenderer)

private:
    std::vector<double> born;  // game time of each point, the newest first
};

}  // namespace Engine
