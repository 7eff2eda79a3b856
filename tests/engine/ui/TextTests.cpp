#include <gtest/gtest.h>

#include "engine/ui/TextLayout.h"

using namespace Engine;

namespace {

std::string Shown(const StyledText& text) {
    std::u32string letters;
    for (auto& letter : text.letters) letters += letter.code;
    return ToUtf8(letters);
}

std::vector<std::string> Lines(const TextLayout& layout) {
    std::vector<std::string> lines;
    for (auto& line : layout.lines) {
        std::u32string letters;
        for (auto& letter : line.letters) letters += letter.code;
        lines.push_back(ToUtf8(letters));
    }
    return lines;
}

TEST(RichText, TagsStyleWhatTheyHoldAndBrokenOnesAreShown) {
    const struct {
        const char *text, *shown;
        size_t styles;
    } cases[] = {
        {"a <b>b</b> c", "a b c", 2},
        {"<color=#FF0000>red <b>bold</b></color> plain", "red bold plain", 3},
        {"<COLOR=#FF0000>ИТОГ</COLOR>", "ИТОГ", 2},  // the whole text was put into capitals
        {"<color=orange>x</color>", "x", 2},
        {"<size=30>big</size>", "big", 2},
        {"<color=nosuch>x</color>", "<color=nosuch>x</color>", 1},
        {"<b>never closed", "<b>never closed", 1},
        {"</b>", "</b>", 1},
        {"1 < 2 > 0", "1 < 2 > 0", 1},
        {"<u>x</u> <", "<u>x</u> <", 1},
        {"<size=9999>x</size>", "<size=9999>x</size>", 1},
    };
    for (auto& one : cases) {
        StyledText text = StyledText::Read(one.text, {});
        EXPECT_EQ(Shown(text), one.shown) << one.text;
        EXPECT_EQ(text.styles.size(), one.styles) << one.text;
    }
    StyledText nested = StyledText::Read("<b>a<color=#00FF00>b</color>c</b>d", {.size = 20});
    auto style = [&](int letter) { return nested.styles[nested.letters[letter].style]; };
    EXPECT_TRUE(style(0).bold);
    EXPECT_EQ(style(1), (TextStyle{.colour = {0, 1, 0}, .bold = true, .size = 20}));
    EXPECT_EQ(style(2), style(0));
    EXPECT_FALSE(style(3).bold);
    EXPECT_EQ(Shown(StyledText::Plain("<b>nick</b>", {})), "<b>nick</b>");
}

TEST(RichText, BrokenUtf8NeverReadsPastItsEnd) {
    EXPECT_EQ(FromUtf8("Я\xC2\xA0x"), U"Я\u00A0x");
    for (const char* broken : {"\xD0", "a\xE2\x82", "\xFF", "\xC0\x80", "\xED\xA0\x80", "\xF4\x90\x80\x80"})
        EXPECT_NE(FromUtf8(broken).find(U'\xFFFD'), std::u32string::npos);
}

// First it shrinks, never below 85 % or 14 units, then it is cut.
TEST(TextFit, LongTextsShrinkThenEndInDots) {
    const std::string word = "Настройки гонки";
    auto text = [&](float size) { return StyledText::Plain(word, {.size = size}); };
    const float whole = TextLayout::Make(text(20), {}).width;
    auto fitted = [&](float size, float part) {
        return TextLayout::Make(text(size), {.width = whole * size / 20 * part});
    };
    EXPECT_EQ(fitted(20, 1).scale, 1);
    EXPECT_NEAR(fitted(20, 0.9f).scale, 0.9f, 1e-3);
    EXPECT_FALSE(fitted(20, 0.9f).isCut);
    TextLayout cut = fitted(20, 0.6f);
    EXPECT_FLOAT_EQ(cut.scale, 0.85f);
    EXPECT_TRUE(cut.isCut);
    EXPECT_LE(cut.width, whole * 0.6f + 0.1f);
    EXPECT_TRUE(Lines(cut)[0].ends_with("…"));
    EXPECT_EQ(fitted(14, 0.9f).scale, 1);
    EXPECT_TRUE(fitted(14, 0.9f).isCut);
    EXPECT_FLOAT_EQ(fitted(15, 0.8f).scale, 14.f / 15);
}

TEST(TextFit, LinesThatNeverBreakShrinkByTheHeightToo) {
    TextLayout low = TextLayout::Make(StyledText::Plain("one\ntwo", {.size = 20}), {.width = 500, .height = 47});
    EXPECT_NEAR(low.scale, 47.f / 52, 1e-3);
    EXPECT_EQ(low.lines.size(), 2u);
    EXPECT_FALSE(low.isCut);
}

TEST(TextFit, MessagesBreakAtBlanks) {
    auto lines = [](const char* text, TextLayout::Fit fit) {
        fit.wrap = true;
        return Lines(TextLayout::Make(StyledText::Plain(text, {.size = 20}), fit));
    };
    using Texts = std::vector<std::string>;
    EXPECT_EQ(lines("one two three", {.width = 80}), (Texts{"one two ", "three"}));
    EXPECT_EQ(lines("one\ntwo", {.width = 500}), (Texts{"one", "two"}));
    EXPECT_EQ(lines("10\u00A0km further", {.width = 75}).front(), "10\u00A0km ");
    Texts broken = lines("Wwwwwwwwwwwwww", {.width = 80});  // longer than a line
    EXPECT_GT(broken.size(), 1u);
    Texts cut = lines("one two three four five six seven", {.width = 60, .height = 50});
    EXPECT_EQ(cut.size(), 2u);
    EXPECT_TRUE(cut.back().ends_with("…"));
}

}  // namespace
