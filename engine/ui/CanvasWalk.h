#pragma once

#include "engine/ui/Canvas.h"

namespace Engine {

// Collects what a canvas shows: goes once through its objects and appends their triangles, in pixels.
class CanvasWalk {
public:
    explicit CanvasWalk(Canvas& canvas);
    void Run();

private:
    struct State {
        float alpha = 1;
        bool touches = true;
        Rect clip{-1e9f, -1e9f, 2e9f, 2e9f};
        // Where a point is drawn: point * zoom + shift. From rectangles that are shown larger or smaller.
        float zoom = 1;
        Vector2 shift{0};
        Vector2 Place(Vector2 point) const { return point * zoom + shift; }
    };
    void Visit(SceneObject& object, State state);
    void Draw(Graphic& graphic, const State& state);
    void Append(const UiShape::Corner* triangle, const Rect& clip);
    void AddArea(SceneObject& object, const State& state);
    Rect Bounds(const SceneObject& object, Rect rect, const State& state) const;
    Vector2 ToPlane(const SceneObject& object, Vector2 point) const;

    Canvas& canvas;
    Matrix4 toPlane{1};  // world canvases are laid out flat, in their own units
    float pixelsPerUnit;
};

}  // namespace Engine
