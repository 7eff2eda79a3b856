#include "engine/ui/TextLayout.h"

#include <algorithm>

#include "engine/ui/Font.h"

namespace Engine {

namespace {

constexpr float Tolerance = 0.01f;  // a text that made its own box still fits into it
constexpr char32_t Ellipsis = 0x2026;

bool IsBreak(char32_t code) { return code == U' ' || code == U'\t'; }

float WidthOf(const TextStyle& style, char32_t code, float scale) {
    return Font::Default(style.bold)->Advance(code) * style.size * scale;
}

class Breaker {
public:
    Breaker(const StyledText& text, const TextLayout::Fit& fit, float scale) : text(text), fit(fit), scale(scale) {}

    TextLayout Run() {
        layout.scale = scale;
        Begin(0);
        for (size_t i = 0; i < text.letters.size(); ++i) {
            auto [code, style] = text.letters[i];
            if (code == U'\r') continue;
            if (code == U'\n') {
                End();
                Begin(i + 1);
                continue;
            }
            float width = WidthOf(text.styles[style], code, scale);
            if (fit.wrap && fit.width > 0 && pen + width > fit.width + Tolerance && !IsBreak(code)) Wrap(i);
            line->letters.push_back({code, style, pen, width});
            pen += width;
        }
        End();
        return std::move(layout);
    }

private:
    void Begin(size_t first) {
        layout.lines.emplace_back().first = first;
        line = &layout.lines.back();
        pen = 0;
    }

    void End() {
        size_t last = line->letters.size();
        while (last > 0 && IsBreak(line->letters[last - 1].code)) --last;
        line->width = last ? line->letters[last - 1].x + line->letters[last - 1].width : 0;
        float largest = 0;
        for (auto& letter : line->letters) largest = std::max(largest, text.styles[letter.style].size);
        line->size = (largest > 0 ? largest : text.styles.front().size) * scale;
        float height = line->size * fit.lineHeight;
        float cap = Font::Default(false)->CapHeight() * line->size;
        line->baseline = layout.height + (height + cap) / 2;
        layout.height += height;
        layout.width = std::max(layout.width, line->width);
    }

    // The word that does not fit goes to the next line; one that is longer than a line breaks where it must.
    void Wrap(size_t index) {
        auto& letters = line->letters;
        size_t start = letters.size();
        while (start > 0 && !IsBreak(letters[start - 1].code)) --start;
        if (start == 0) start = letters.size();
        if (letters.empty()) return;
        std::vector<TextLayout::Letter> carried(letters.begin() + static_cast<std::ptrdiff_t>(start), letters.end());
        letters.resize(start);
        End();
        Begin(index - carried.size());
        for (auto& letter : carried) {
            letter.x = pen;
            pen += letter.width;
            line->letters.push_back(letter);
        }
    }

    const StyledText& text;
    const TextLayout::Fit& fit;
    float scale, pen = 0;
    TextLayout layout;
    TextLayout::Line* line = nullptr;
};

bool Fits(const TextLayout& layout, const TextLayout::Fit& fit) {
    return (fit.width <= 0 || layout.width <= fit.width + Tolerance) &&
           (fit.height <= 0 || layout.lines.size() == 1 || layout.height <= fit.height + Tolerance);
}

void Cut(TextLayout::Line& line, const StyledText& text, float scale, float width) {
    auto dots = [&] {
        uint16_t style = line.letters.empty() ? 0 : line.letters.back().style;
        return TextLayout::Letter{Ellipsis, style, line.width, WidthOf(text.styles[style], Ellipsis, scale)};
    };
    while (!line.letters.empty() &&
           (IsBreak(line.letters.back().code) || (width > 0 && line.width + dots().width > width + Tolerance))) {
        line.letters.pop_back();
        line.width = line.letters.empty() ? 0 : line.letters.back().x + line.letters.back().width;
    }
    line.letters.push_back(dots());
    line.width += line.letters.back().width;
}

// As large as fits, down to the least; that one even when it doesn't.
TextLayout Shrink(TextLayout layout, const StyledText& text, const TextLayout::Fit& fit) {
    float smallest = text.styles.front().size;
    for (auto& style : text.styles) smallest = std::min(smallest, style.size);
    const float least = std::min(1.f, std::max(fit.least, TextLayout::SmallestText / smallest));
    if (least == 1) return layout;
    if (!fit.wrap) {
        float scale = 1;
        if (fit.width > 0) scale = std::min(scale, fit.width / layout.width);
        if (fit.height > 0 && layout.lines.size() > 1) scale = std::min(scale, fit.height / layout.height);
        return Breaker(text, fit, std::max(least, scale)).Run();
    }
    constexpr int Tries = 4;  // how lines break changes with the scale
    for (int i = 1; i <= Tries && !Fits(layout, fit); ++i)
        layout = Breaker(text, fit, 1 - (1 - least) * i / Tries).Run();
    return layout;
}

void CutLines(TextLayout& layout, const StyledText& text, const TextLayout::Fit& fit) {
    float height = 0;
    size_t count = 0;
    for (auto& line : layout.lines) {
        height += line.size * fit.lineHeight;
        if (count > 0 && height > fit.height + Tolerance) break;
        ++count;
    }
    if (count == layout.lines.size()) return;
    layout.lines.resize(count);
    Cut(layout.lines.back(), text, layout.scale, fit.width);
    layout.isCut = true;
}

}  // namespace

TextLayout TextLayout::Make(const StyledText& text, const Fit& fit) {
    TextLayout layout = Breaker(text, fit, 1).Run();
    if (!Fits(layout, fit)) layout = Shrink(std::move(layout), text, fit);
    if (Fits(layout, fit)) return layout;

    if (fit.height > 0) CutLines(layout, text, fit);
    layout.width = layout.height = 0;
    for (auto& line : layout.lines) {
        if (fit.width > 0 && line.width > fit.width + Tolerance) {
            Cut(line, text, layout.scale, fit.width);
            layout.isCut = true;
        }
        layout.width = std::max(layout.width, line.width);
        layout.height += line.size * fit.lineHeight;
    }
    return layout;
}

}  // namespace Engine
