#pragma once

#include <vector>

#include "engine/ui/Graphic.h"

namespace Engine {

enum class CanvasKind { Screen, Top, World };  // Top is drawn over all others
ENUM(CanvasKind)

// What UI objects stand on: 1000 units wide, as high as the screen's form makes it (450 on a long phone, 563, 750 on a
// tablet); never lower than 450, so wider than 1000 on a very wide screen. Objects are drawn in the order of the tree,
// the last one on top. A world canvas stands in the scene like any object, its units scaled by that object.
class Canvas : public Component {
public:
    static constexpr float Width = 1000;
    CanvasKind kind = CanvasKind::Screen;
    int order = 0;  // among canvases of the same kind

    static Vector2 ScreenSize();  // in pixels
    static float ScreenScale();   // pixels a unit, on all but world canvases
    Vector2 Size() const;         // in units
    float PixelsPerUnit() const;
    static Canvas* Of(const SceneObject& object);  // the one that it stands on; none when there is none

    // The topmost object that catches a touch there; none when the point is free.
    SceneObject* ObjectAt(Vector2 pixel);
    static SceneObject* AnyObjectAt(Vector2 pixel);  // on all canvases, by what is seen
    static std::vector<Canvas*> InOrder();           // of drawing

    // Brings layout and picture up to date; costs next to nothing when nothing changed.
    void Refresh();
    struct Run {  // triangles that are drawn in one go
        Ptr<Texture> texture;
        size_t first, count;
    };
    const std::vector<UiShape::Corner>& Corners() const { return corners; }
    const std::vector<Run>& Runs() const { return runs; }
    unsigned Version() const { return version; }  // changes with the two above
    // The triangles of an object and all below it, as they were last seen; none when their letters are gone.
    std::vector<UiShape> LastDrawn(const SceneObject& object) const;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(Canvas, Component)

private:
    friend class CanvasWalk;
    struct Area {  // what catches touches
        SceneObject* object;
        Vector2 corners[4];
        Rect clip;
    };
    struct Seen {
        const SceneObject* object;
        unsigned moves;
        size_t first = 0, end = 0;  // its corners, with those of all that stands below
    };
    void FitScreen();
    bool IsUpToDate() const;

    std::vector<UiShape::Corner> corners;
    std::vector<Run> runs;
    std::vector<Area> areas;
    std::vector<Seen> seen;
    Vector2 screen{0};
    unsigned layout = 0, picture = 0, letters = 0, version = 0;
};

bool IsOver(Vector2 pixel, const SceneObject& object);  // whether a finger there meets it, or what stands on it

// Opacity and touches of everything below.
class CanvasGroup : public Component {
public:
    float alpha = 1;
    bool interactable = true;           // whether what can be pressed reacts
    bool blocksTouches = true;          // whether touches stop here; otherwise they go through to what lies behind
    void SetAlpha(const float& value);  // held within 0..1
    void SetInteractable(const bool& value);
    void SetBlocksTouches(const bool& value);
    static bool IsInteractable(const SceneObject& object);  // by all groups above
    void OnEnabled() override { Graphic::PictureChanged(); }
    void OnDisabled() override { Graphic::PictureChanged(); }
    TYPE_OF(CanvasGroup, Component)
};

// Cuts what stands below at its rectangle; at the filled part, when there is a filled image beside it.
class Mask : public Component {
public:
    void OnEnabled() override { Graphic::PictureChanged(); }
    void OnDisabled() override { Graphic::PictureChanged(); }
    TYPE_OF(Mask, Component)
};

}  // namespace Engine
