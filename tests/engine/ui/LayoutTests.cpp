#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/draw/Window.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"

using namespace Engine;

namespace {

class LayoutTest : public testing::Test {
protected:
    void TearDown() override { Loop::Reset(); }
    // A parent of 400 x 200 with what the text says in it.
    SceneObject& Make(const std::string& inside) {
        return Instantiate(
            Template::Parse("test", "test.xml", "<object name='Parent' rect='centre 400 200'>" + inside + "</object>"));
    }
    // From the parent's lower left corner.
    static Rect Place(const SceneObject& object) {
        auto& rect = RectTransform::Of(const_cast<SceneObject&>(object));
        auto& parent = RectTransform::Of(*object.Parent());
        Rect own = rect.GetRect();
        Vector3 at = object.LocalPosition();
        return {at.x + own.x + parent.Width() * parent.Pivot().x, at.y + own.y + parent.Height() * parent.Pivot().y,
                own.width, own.height};
    }
};

TEST_F(LayoutTest, AnchorWordsPlaceTheRectangle) {
    const struct {
        const char* rect;
        Rect expected;
    } cases[] = {
        {"centre 100 50 10 20", {160, 95, 100, 50}},
        {"top 100 50 10 20", {160, 130, 100, 50}},
        {"bottom 100 50 0 20", {150, 20, 100, 50}},
        {"left 100 50 7", {7, 75, 100, 50}},
        {"right 100 50 7", {293, 75, 100, 50}},
        {"topleft 100 50 7 9", {7, 141, 100, 50}},
        {"bottomright 100 50 7 9", {293, 9, 100, 50}},
        {"fill 10 20 30 40", {10, 40, 360, 140}},
        {"fill", {0, 0, 400, 200}},
        {"top-strip 52", {0, 148, 400, 52}},
        {"top-strip 52 8 24 16", {24, 140, 360, 52}},
        {"bottom-strip 3 1 6 6", {6, 1, 388, 3}},
        {"left-strip 60 4 10 20", {4, 20, 60, 170}},
        {"right-strip 60 4 10 20", {336, 20, 60, 170}},
    };
    for (auto& one : cases) {
        SceneObject& parent = Make("<object name='Child' rect='" + std::string(one.rect) + "'/>");
        EXPECT_EQ(Place(parent.Child(0)), one.expected) << one.rect;
    }
    EXPECT_THROW(RectTransform::Of(SceneObject::Make("x")).SetRect("middle 3 4"), std::exception);
    EXPECT_THROW(RectTransform::Of(SceneObject::Make("x")).SetRect("top 3 wide"), std::exception);
}

TEST_F(LayoutTest, AnchorsPivotAndOffsetsAgreeWithEachOther) {
    SceneObject& parent = Make("<object name='Child' rect='centre 100 50'/>");
    auto& rect = RectTransform::Of(parent.Child(0));
    rect.SetPivot({0, 1});
    rect.SetAnchorMin({0, 1});
    rect.SetAnchorMax({1, 1});
    rect.SetOffsetMax({0, 0});
    rect.SetOffsetMin({0, -60});
    EXPECT_EQ(Place(parent.Child(0)), (Rect{0, 140, 400, 60}));
    rect.SetAnchoredPosition({0, -30});
    EXPECT_EQ(Place(parent.Child(0)), (Rect{0, 110, 400, 60}));
    EXPECT_EQ(rect.OffsetMin(), Vector2(0, -90));
    // Code that moves the object moves the rectangle, and a later layout keeps it.
    parent.Child(0).SetLocalPosition(parent.Child(0).LocalPosition() + Vector3(5, 0, 0));
    EXPECT_EQ(rect.AnchoredPosition(), Vector2(5, -30));
    RectTransform::Of(parent).SetSizeDelta({500, 200});
    EXPECT_EQ(Place(parent.Child(0)), (Rect{5, 110, 500, 60}));
}

TEST_F(LayoutTest, GroupsPlaceTheirChildren) {
    const std::string three = "<object rect='centre 50 20'/><object rect='centre 60 30'/><object rect='centre 50 20'/>";
    const struct {
        const char* group;
        std::string children;
        Rect places[3];
    } cases[] = {
        {"<RowLayout gap='10' padding='5 10 5 10'/>", three, {{5, 170, 50, 20}, {65, 160, 60, 30}, {135, 170, 50, 20}}},
        {"<RowLayout gap='10' align='End' cross='Middle'/>",
         three,
         {{220, 90, 50, 20}, {280, 85, 60, 30}, {350, 90, 50, 20}}},
        {"<ColumnLayout gap='4' stretch='true'/>", three, {{0, 180, 400, 20}, {0, 146, 400, 30}, {0, 122, 400, 20}}},
        {"<RowLayout/>",
         "<object rect='centre 50 20'/><object rect='left 0 20'><LayoutElement grow='1'/></object><object rect='centre "
         "50 20'/>",
         {{0, 180, 50, 20}, {50, 180, 300, 20}, {350, 180, 50, 20}}},
        {"<ColumnLayout stretch='true'/>",
         "<object><GridLayout/><ContentSize/><LayoutElement minHeight='90'/></object><object rect='centre 50 20'/>"
         "<object rect='centre 50 20'/>",
         {{0, 110, 400, 90}, {0, 90, 400, 20}, {0, 70, 400, 20}}},
        {"<GridLayout cell='150 40' gap='10 5'/>", three, {{0, 160, 150, 40}, {160, 160, 150, 40}, {0, 115, 150, 40}}},
    };
    for (auto& one : cases) {
        SceneObject& parent = Make(one.group + one.children);
        for (int i = 0; i < 3; ++i) EXPECT_EQ(Place(parent.Child(i)), one.places[i]) << one.group << " " << i;
    }
}

TEST_F(LayoutTest, SizesAreReadableRightAfterAChange) {
    SceneObject& parent = Make(
        "<object name='List' rect='top-strip 0'><ColumnLayout gap='5' stretch='true'/><ContentSize width='false'/>"
        "</object>");
    SceneObject& list = parent.Child(0);
    auto& rect = RectTransform::Of(list);
    for (int i = 0; i < 3; ++i) RectTransform::Of(SceneObject::Make("row", &list)).SetRect("centre 10 40");
    EXPECT_EQ(rect.Height(), 130);
    list.Child(1).Destroy();  // still answers, but takes no room
    EXPECT_EQ(rect.Height(), 85);
    list.Child(0).SetActive(false);
    EXPECT_EQ(rect.Height(), 40);
    list.Child(1).Add<LayoutElement>().SetPreferredHeight(70);
    EXPECT_EQ(rect.Height(), 70);
    EXPECT_EQ(Place(list), (Rect{0, 130, 400, 70}));
}

TEST_F(LayoutTest, ATextMakesItsBoxAndTheListAroundIt) {
    SceneObject& parent = Make(
        "<object name='List' rect='topleft 150 0'><ColumnLayout stretch='true'/><ContentSize width='false'/>"
        "<object><Label wrap='true' size='20' text='one two'/><ContentSize width='false'/></object></object>");
    auto& list = RectTransform::Of(parent.Child(0));
    auto& label = parent.Child(0).Child(0).Get<Label>();
    EXPECT_FLOAT_EQ(list.Height(), 26);
    label.SetText("one two three four five six seven eight");
    EXPECT_FLOAT_EQ(list.Height(), 26.f * label.Lines().lines.size());
    EXPECT_GT(label.Lines().lines.size(), 2u);
}

TEST_F(LayoutTest, ACanvasIsAThousandUnitsWideInScreenPixels) {
    SceneObject& root = Instantiate(Template::Parse(
        "test", "test.xml", "<object><Canvas/><object name='Corner' rect='topright 100 50 10 10'/></object>"));
    EXPECT_EQ(RectTransform::Of(root).Width(), 1000);
    Rect corner = RectTransform::Of(root.Child(0)).ScreenRect();
    float scale = root.Get<Canvas>().PixelsPerUnit();
    EXPECT_NEAR(corner.Right(), 990 * scale, 0.01);
    EXPECT_NEAR(corner.width, 100 * scale, 0.01);
    EXPECT_NEAR(root.Child(0).Position().x, corner.Right(), 0.01);  // the pivot stands at the anchored corner
}

// What fits on a long phone fits on any screen: in the hub panels and crates stand above each other.
TEST_F(LayoutTest, ACanvasIsNeverLowerThanALongPhones) {
    Window::EnsureOpen();
    SceneObject& root = Instantiate(Template::Parse("test", "test.xml", "<object><Canvas/></object>"));
    for (auto [width, height] : {std::pair(3840, 1080), {1280, 360}, {3000, 40}, {1720, 720}, {720, 1280}}) {
        Window::Resize(width, height);
        Loop::Advance(0.02f);
        Vector2 size = root.Get<Canvas>().Size();
        EXPECT_GE(size.y, 449) << width;
        EXPECT_GE(size.x, 999) << width;
        EXPECT_NEAR(size.x / size.y, static_cast<float>(width) / static_cast<float>(height), 0.01) << width;
    }
    Window::Resize(1280, 720);
}

}  // namespace
