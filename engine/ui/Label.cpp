#include "engine/ui/Label.h"

#include <cmath>

#include "engine/ui/Font.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/UiAtlas.h"

namespace Engine {

FIELDS(Label, (text, Set<&Label::SetText>()), (size, Set<&Label::SetSize>()), (bold, Set<&Label::SetBold>()), italic,
       align, vertical, wrap, (plain, Set<&Label::SetPlain>()), shrink)

void Label::TextChanged() {
    linesKnown = measureKnown = false;
    Changed();
    if (Find<ContentSize>() || Find<LayoutElement>()) RectTransform::LayoutChanged();
}

void Label::SetText(const std::string& value) {
    if (text == value) return;
    text = value;
    TextChanged();
}
void Label::SetSize(const float& value) {
    if (size != value) size = value, TextChanged();
}
void Label::SetBold(const bool& value) {
    if (bold != value) bold = value, TextChanged();
}
void Label::SetPlain(const bool& value) {
    if (plain != value) plain = value, TextChanged();
}

void Label::Mute(bool to, Color by) {
    if (to != IsMuted()) linesKnown = measureKnown = false;
    Graphic::Mute(to, by);
}

StyledText Label::Styled() const {
    TextStyle style{Tint(), bold && !IsMuted(), italic, size};
    return plain ? StyledText::Plain(Shown(), style) : StyledText::Read(Shown(), style);
}

TextLayout::Fit Label::FitFor(float width, float height) const {
    return {.width = width, .height = height, .wrap = wrap, .least = shrink};
}

const TextLayout& Label::Lines() const {
    Vector2 box = Size();
    if (!linesKnown || linesFor != box) {
        lines = TextLayout::Make(Styled(), FitFor(box.x, box.y));
        linesKnown = true, linesFor = box;
    }
    return lines;
}

float Label::PreferredWidth() const {
    if (!measureKnown || measuredFor != 0) {
        measured = TextLayout::Make(Styled(), {.lineHeight = FitFor(0, 0).lineHeight});
        measureKnown = true, measuredFor = 0;
    }
    return std::ceil(measured.width);
}

float Label::PreferredHeight(float width) const {
    if (!wrap) return PreferredWidth(), measured.height;
    if (!measureKnown || measuredFor != width) {
        measured = TextLayout::Make(Styled(), FitFor(width, 0));
        measureKnown = true, measuredFor = width;
    }
    return measured.height;
}

Vector2 Label::Corner(const TextLayout::Line& line, Rect rect) const {
    return {rect.x + (rect.width - line.width) * ShareBefore(align),
            rect.Top() - (rect.height - Lines().height) * ShareBefore(vertical) - line.baseline};
}

Vector2 Label::PlaceOf(size_t letter) const {
    Rect rect = RectTransform::Of(Object()).GetRect();
    const TextLayout::Line* last = nullptr;
    for (auto& line : Lines().lines)
        if (!last || line.first <= letter) last = &line;
    Vector2 place = Corner(*last, rect);
    size_t index = letter - last->first;
    if (index < last->letters.size())
        place.x += last->letters[index].x;
    else if (!last->letters.empty())
        place.x += last->letters.back().x + last->letters.back().width;
    return place;
}

size_t Label::LetterAt(Vector2 point) const {
    Rect rect = RectTransform::Of(Object()).GetRect();
    const TextLayout::Line* nearest = nullptr;
    for (auto& line : Lines().lines)
        if (!nearest || Corner(line, rect).y + line.size >= point.y) nearest = &line;
    float x = point.x - Corner(*nearest, rect).x;
    size_t index = 0;
    while (index < nearest->letters.size() && nearest->letters[index].x + nearest->letters[index].width / 2 < x)
        ++index;
    return nearest->first + index;
}

void Label::Build(UiShape& shape, Rect rect, float pixelsPerUnit) {
    constexpr float Slant = 0.2f;
    constexpr float Small = 16;  // pixels: there a blank is so narrow that whole ones would lose it
    shape.texture = UiAtlas::Shared().GetTexture();
    shape.sharp = UiShape::Sharp::Whole;
    StyledText styled = Styled();
    const TextLayout& layout = Lines();
    if (layout.lines.empty()) return;
    // Rounded once, where its edge and its first line are: texts side by side then stand on the same pixel.
    shape.origin = {rect.x + rect.width * ShareBefore(align), Corner(layout.lines.front(), rect).y};
    for (auto& line : layout.lines) {
        Vector2 pen = (Corner(line, rect) - shape.origin) * pixelsPerUnit;
        pen.y = std::round(pen.y);
        for (auto& letter : line.letters) {
            const TextStyle& style = styled.styles[letter.style];
            const float pixels = style.size * layout.scale * pixelsPerUnit, steps = pixels < Small ? 4 : 1;
            const float x = std::round((pen.x + letter.x * pixelsPerUnit) * steps) / steps, whole = std::floor(x);
            auto& picture = Font::Default(style.bold)->Picture(letter.code, pixels, x - whole);
            if (picture.size.x == 0) continue;
            Vector2 low = (Vector2(whole, pen.y) + picture.corner) / pixelsPerUnit;
            Vector2 size = picture.size / pixelsPerUnit;
            size_t first = shape.corners.size();
            shape.Add({low.x, low.y, size.x, size.y}, picture.uv, style.colour);
            if (!style.italic) continue;
            for (size_t i = first; i < shape.corners.size(); ++i)
                shape.corners[i].position.x += (shape.corners[i].position.y - pen.y / pixelsPerUnit) * Slant;
        }
    }
}

}  // namespace Engine
