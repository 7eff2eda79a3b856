#pragma once

#include <vector>

#include "engine/core/ValueTypes.h"
#include "engine/scene/Component.h"

namespace Engine {

class Texture;

// Triangles of one widget in its own space, in canvas units.
struct UiShape {
    struct Corner {
        Vector2 position, uv;
        Color colour;
    };
    std::vector<Corner> corners;  // three a triangle
    Vector2 origin{0, 0};         // where their 0, 0 lies, seen from the pivot; a whole shape has this on a pixel
    Ptr<Texture> texture;
    // What is brought to whole pixels, so that it stays sharp: each corner, or the shape as a whole.
    enum class Sharp { Not, Corners, Whole } sharp = Sharp::Not;

    void Add(Rect place, Rect uv, Color colour);  // uv: lower left corner and size
    void AddTriangle(const Corner& a, const Corner& b, const Corner& c) { corners.insert(corners.end(), {a, b, c}); }
};

// What is drawn of a widget. Its shape is built again only when something of it changed.
class Graphic : public Component {
public:
    Color colour{1, 1, 1};  // tints all of it
    bool touch = false;     // stops touches from reaching what lies below
    bool mutes = true;      // a ground behind letters doesn't: both in one colour can't be read
    void SetColour(const Color& value);

    // Another colour for a while, as buttons give to what they hold while they can't be pressed.
    virtual void Mute(bool muted, Color by);

    Vector2 Size() const;
    const UiShape& Shape(float pixelsPerUnit);
    virtual bool IsEmpty() const { return false; }  // has nothing to show; groups can pass it over

    void Changed() { built = false, PictureChanged(); }
    static void PictureChanged() { ++changes; }  // some canvas has to collect its shapes anew
    static unsigned PictureChanges() { return changes; }

    void OnEnabled() override;
    void OnDisabled() override { PictureChanged(); }
    TYPE_OF(Graphic, Component)

protected:
    virtual void Build(UiShape& shape, Rect rect, float pixelsPerUnit) = 0;
    Color Tint() const { return muted ? Color(mute.r, mute.g, mute.b, colour.a * mute.a) : colour; }
    bool IsMuted() const { return muted; }

private:
    static inline unsigned changes = 1;
    UiShape shape;
    Rect builtFor;
    float builtAt = 0;
    unsigned builtFrom = 0;  // which generation of the letters' pictures
    bool built = false, muted = false;
    Color mute;
};

}  // namespace Engine
