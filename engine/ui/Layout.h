#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/scene/Component.h"

namespace Engine {

enum class Side { Start, Middle, End };  // start: left and top
ENUM(Side)
float ShareBefore(Side side);  // of the room that is left: 0, 0.5, 1

// What can tell how much room it needs: texts and groups. ContentSize gives it to them.
class Measured {
public:
    virtual ~Measured() = default;
    virtual float PreferredWidth() const = 0;
    virtual float PreferredHeight(float width) const = 0;  // with that width
};

// The rectangle takes the size that its text or its group needs, in the directions that are switched on.
class ContentSize : public Component {
public:
    bool width = true, height = true;
    Vector2 Fit(Vector2 declared) const;
    void OnEnabled() override;
    TYPE_OF(ContentSize, Component)
};

// What a group does with this object. Without one it takes the size that its rect gives.
class LayoutElement : public Component {
public:
    bool ignore = false;                              // the group passes it over
    bool skipEmpty = false;                           // ... while its picture or text is empty
    float preferredWidth = -1, preferredHeight = -1;  // below 0: as its rect says
    float minWidth = 0, minHeight = 0;
    float grow = 0;  // its part of the room that is left along a row or column
    void SetIgnore(const bool& value);
    void SetPreferredWidth(const float& value);
    void SetPreferredHeight(const float& value);
    void SetMinHeight(const float& value);
    void OnEnabled() override;
    TYPE_OF(LayoutElement, Component)
};

// Lays out its children, in their order, each time one is added, shown or resized.
class LayoutGroup : public Component, public Measured {
public:
    Vector4 padding{0};  // left, top, right, bottom
    Side align = Side::Start, cross = Side::Start;
    virtual void Arrange(Vector2 size) = 0;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(LayoutGroup, Component)

protected:
    std::vector<class RectTransform*> Items() const;
    static Vector2 ItemSize(const RectTransform& item, Vector2 room);
};

// RowLayout and ColumnLayout: one after the other. align places all of them along the group, cross each one across
// it; stretch gives each the whole breadth.
class LineLayout : public LayoutGroup {
public:
    float gap = 0;
    bool stretch = false;
    void Arrange(Vector2 size) override;
    float PreferredWidth() const override;
    float PreferredHeight(float width) const override;
    TYPE_OF(LineLayout, LayoutGroup)

protected:
    virtual int Axis() const = 0;  // 0 along x, 1 along y

private:
    float Preferred(int axis, Vector2 room) const;
};
class RowLayout : public LineLayout {
public:
    TYPE_OF(RowLayout, LineLayout)
protected:
    int Axis() const override { return 0; }
};
class ColumnLayout : public LineLayout {
public:
    TYPE_OF(ColumnLayout, LineLayout)
protected:
    int Axis() const override { return 1; }
};

// Cells of one size, row by row.
class GridLayout : public LayoutGroup {
public:
    Vector2 cell{100}, gap{0};
    int columns = 0;  // 0: as many as fit
    int Columns(float width) const;
    void Arrange(Vector2 size) override;
    float PreferredWidth() const override;
    float PreferredHeight(float width) const override;
    TYPE_OF(GridLayout, LayoutGroup)
};

}  // namespace Engine
