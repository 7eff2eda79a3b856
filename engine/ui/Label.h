#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/TextLayout.h"

namespace Engine {

// A text. One line that shrinks a little and then ends in "…"; with wrap as many lines as it needs. ContentSize beside
// it gives its rectangle the size of the text.
class Label : public Graphic, public Measured {
public:
    std::string text;
    float size = 16;
    bool bold = false, italic = false;
    Side align = Side::Start, vertical = Side::Middle;
    bool wrap = false;
    bool plain = false;    // shown as it is: for names from outside, which must not bring tags along
    float shrink = 0.85f;  // how small a long text may get; never below 14 units

    const std::string& GetText() const { return text; }
    void SetText(const std::string& value);
    void SetSize(const float& value);
    void SetBold(const bool& value);
    void SetPlain(const bool& value);
    void Mute(bool muted, Color by) override;  // in regular letters too

    const TextLayout& Lines() const;  // as it stands in its rectangle
    bool IsCut() const { return Lines().isCut; }
    Vector2 PlaceOf(size_t letter) const;  // baseline before that letter, in its own space
    size_t LetterAt(Vector2 point) const;  // nearest to a point of its own space

    float PreferredWidth() const override;
    float PreferredHeight(float width) const override;
    bool IsEmpty() const override { return text.empty(); }
    TYPE_OF(Label, Graphic)

protected:
    void Build(UiShape& shape, Rect rect, float pixelsPerUnit) override;
    virtual std::string Shown() const { return text; }
    void TextChanged();

private:
    StyledText Styled() const;
    TextLayout::Fit FitFor(float width, float height) const;
    Vector2 Corner(const TextLayout::Line& line, Rect rect) const;  // where its pen starts
    mutable TextLayout lines, measured;
    mutable Vector2 linesFor{-1};
    mutable float measuredFor = -1;
    mutable bool linesKnown = false, measureKnown = false;
};

}  // namespace Engine
