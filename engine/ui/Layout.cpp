#include "engine/ui/Layout.h"

#include <algorithm>

#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

ENUM_VALUES(Side, Start, Middle, End)
FIELDS(ContentSize, width, height)
FIELDS(LayoutElement, (ignore, Set<&LayoutElement::SetIgnore>()), skipEmpty,
       (preferredWidth, Set<&LayoutElement::SetPreferredWidth>()),
       (preferredHeight, Set<&LayoutElement::SetPreferredHeight>()), minWidth,
       (minHeight, Set<&LayoutElement::SetMinHeight>()), grow)
FIELDS(LayoutGroup, padding, align, cross)
FIELDS(LineLayout, gap, stretch)
FIELDS(RowLayout)
FIELDS(ColumnLayout)
FIELDS(GridLayout, cell, gap, columns)

float ShareBefore(Side side) { return side == Side::Start ? 0 : side == Side::Middle ? 0.5f : 1; }

namespace {
void Change(float& place, float value) {
    if (place == value) return;
    place = value;
    RectTransform::LayoutChanged();
}
}  // namespace

Vector2 ContentSize::Fit(Vector2 size) const {
    auto* content = Find<Measured>();
    if (!content) return size;
    if (width) size.x = content->PreferredWidth();
    if (height) size.y = content->PreferredHeight(size.x);
    if (auto* element = Find<LayoutElement>()) size = glm::max(size, Vector2(element->minWidth, element->minHeight));
    return size;
}

void ContentSize::OnEnabled() { RectTransform::LayoutChanged(); }
void LayoutElement::OnEnabled() { RectTransform::LayoutChanged(); }
void LayoutElement::SetIgnore(const bool& value) { ignore = value, RectTransform::LayoutChanged(); }
void LayoutElement::SetPreferredWidth(const float& value) { Change(preferredWidth, value); }
void LayoutElement::SetPreferredHeight(const float& value) { Change(preferredHeight, value); }
void LayoutElement::SetMinHeight(const float& value) { Change(minHeight, value); }

void LayoutGroup::OnEnabled() { RectTransform::LayoutChanged(); }
void LayoutGroup::OnDisabled() { RectTransform::LayoutChanged(); }

std::vector<RectTransform*> LayoutGroup::Items() const {
    std::vector<RectTransform*> items;
    for (SceneObject* child : Object().Children()) {
        if (!child->IsActiveSelf()) continue;
        if (auto* element = child->Find<LayoutElement>()) {
            auto* graphic = element->skipEmpty ? child->Find<Graphic>() : nullptr;
            if (element->ignore || (graphic && graphic->IsEmpty())) continue;
        }
        items.push_back(&RectTransform::Of(*child));
    }
    return items;
}

Vector2 LayoutGroup::ItemSize(const RectTransform& item, Vector2 room) {
    Vector2 size = item.DeclaredSize(room);
    auto* element = item.Find<LayoutElement>();
    if (element && element->preferredWidth >= 0) size.x = element->preferredWidth;
    if (auto* content = item.Find<ContentSize>()) size = content->Fit(size);
    if (!element) return size;
    if (element->preferredHeight >= 0) size.y = element->preferredHeight;
    return glm::max(size, Vector2(element->minWidth, element->minHeight));
}

// ------------------------------------------------------------------------------------------------- rows and columns

// A text that has the whole width of its column may need less height.
static float HeightAt(const RectTransform& item, float width, float otherwise) {
    auto* content = item.Find<ContentSize>();
    auto* measured = content && content->height ? item.Find<Measured>() : nullptr;
    if (!measured) return otherwise;
    auto* element = item.Find<LayoutElement>();
    return std::max(measured->PreferredHeight(width), element ? element->minHeight : 0);
}

void LineLayout::Arrange(Vector2 size) {
    const int along = Axis(), across = 1 - along;
    Vector2 room = glm::max(size - Vector2(padding.x + padding.z, padding.y + padding.w), Vector2(0));
    auto items = Items();
    std::vector<Vector2> sizes;
    float used = gap * std::max<float>(items.size() - 1.f, 0), parts = 0;
    for (RectTransform* item : items) {
        Vector2 wanted = ItemSize(*item, room);
        if (stretch) wanted[across] = room[across];
        if (stretch && along == 1) wanted.y = HeightAt(*item, room.x, wanted.y);
        auto* element = item->Find<LayoutElement>();
        parts += element ? element->grow : 0;
        used += wanted[along];
        sizes.push_back(wanted);
    }
    float left = room[along] - used;
    float at = parts > 0 && left > 0 ? 0 : left * ShareBefore(align);
    for (size_t i = 0; i < items.size(); ++i) {
        auto* element = items[i]->Find<LayoutElement>();
        if (element && parts > 0 && left > 0) sizes[i][along] += left * element->grow / parts;
        float beside = (room[across] - sizes[i][across]) * ShareBefore(cross);
        float x = padding.x + (along == 0 ? at : beside);
        float down = padding.y + (along == 1 ? at : beside);
        items[i]->Place({x, size.y - down - sizes[i].y}, sizes[i]);
        at += sizes[i][along] + gap;
    }
}

float LineLayout::Preferred(int axis, Vector2 room) const {
    float sum = 0, most = 0;
    int count = 0;
    for (RectTransform* item : Items()) {
        Vector2 size = ItemSize(*item, room);
        if (stretch && Axis() == 1) size.y = HeightAt(*item, room.x, size.y);
        sum += size[axis] + (count++ ? gap : 0);
        most = std::max(most, size[axis]);
    }
    return axis == Axis() ? sum : most;
}

float LineLayout::PreferredWidth() const { return Preferred(0, Vector2(0)) + padding.x + padding.z; }
float LineLayout::PreferredHeight(float width) const {
    return Preferred(1, {std::max(width - padding.x - padding.z, 0.f), 0}) + padding.y + padding.w;
}

// ------------------------------------------------------------------------------------------------------------- grids

int GridLayout::Columns(float width) const {
    if (columns > 0) return columns;
    float step = cell.x + gap.x;
    return step <= 0 ? 1 : std::max(1, static_cast<int>((width - padding.x - padding.z + gap.x) / step + 0.001f));
}

void GridLayout::Arrange(Vector2 size) {
    auto items = Items();
    const int count = static_cast<int>(items.size()), across = std::min(Columns(size.x), std::max(count, 1));
    const int down = (count + across - 1) / across;
    Vector2 used = Vector2(across, down) * (cell + gap) - gap;
    float x = padding.x + (size.x - padding.x - padding.z - used.x) * ShareBefore(align);
    float y = padding.y + (size.y - padding.y - padding.w - used.y) * ShareBefore(cross);
    for (int i = 0; i < count; ++i) {
        Vector2 corner = Vector2(x, y) + Vector2(i % across, i / across) * (cell + gap);
        items[i]->Place({corner.x, size.y - corner.y - cell.y}, cell);
    }
}

float GridLayout::PreferredWidth() const {
    int across = columns > 0 ? columns : static_cast<int>(Items().size());
    return std::max(across * (cell.x + gap.x) - gap.x, 0.f) + padding.x + padding.z;
}
float GridLayout::PreferredHeight(float width) const {
    int count = static_cast<int>(Items().size()), across = Columns(width);
    return std::max((count + across - 1) / across * (cell.y + gap.y) - gap.y, 0.f) + padding.y + padding.w;
}

}  // namespace Engine
