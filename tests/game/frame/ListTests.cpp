#include <gmock/gmock.h>

#include <map>

#include "engine/core/Errors.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "game/frame/Extensions.h"
#include "game/frame/Range.h"

using namespace Game;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(Extensions, PicksAreDifferentAndComeFromTheList) {
    EXPECT_EQ(Extensions::GetRandom(List<int>()), 0);
    EXPECT_EQ(Extensions::GetRandom(List<Ptr<std::string>>()), nullptr);
    const List<int> list = {1, 2, 3, 4, 5};
    std::map<int, int> seen;
    for (int i = 0; i < 2000; ++i) {
        List<int> picked = Extensions::GetRandom(list, 3);
        ASSERT_EQ(std::set<int>(picked.begin(), picked.end()).size(), 3u);
        for (int one : picked) ++seen[one];
        int more = Extensions::GetRandom(list, 1, 3).Count();
        ASSERT_TRUE(more >= 1 && more <= 3);
    }
    for (int one : list) EXPECT_NEAR(seen[one], 1200, 150) << one;
    EXPECT_THAT(Extensions::GetRandom(List<int>{7, 7}, 3), ElementsAre(7, 0, 0));
    EXPECT_THAT(Extensions::GetRandom(list, -1), IsEmpty());
}

TEST(Extensions, ShuffledListsKeepTheirElements) {
    List<int> list = {1, 2, 3, 4};
    std::set<List<int>> orders;
    for (int i = 0; i < 1000; ++i) {
        Extensions::Shuffle(list);
        orders.insert(list);
    }
    EXPECT_THAT(list, testing::UnorderedElementsAre(1, 2, 3, 4));
    EXPECT_EQ(orders.size(), 24u);
}

TEST(Extensions, PartsOfListsStayWithinThem) {
    const List<int> list = {1, 2, 3, 4, 5};
    EXPECT_THAT(Extensions::Range(list, 2), ElementsAre(1, 2));
    EXPECT_THAT(Extensions::Range(list, 4, 1), ElementsAre(4));
    EXPECT_THAT(Extensions::Range(list, 1, 99), ElementsAre(2, 3, 4, 5));
    EXPECT_THAT(Extensions::Range(List<int>{9}, 5, 1), ElementsAre(9));
    EXPECT_THAT(Extensions::Range(List<int>(), 5, 1), IsEmpty());
    EXPECT_THROW(Extensions::Range(list, 6), RangeError);
    EXPECT_THROW(Extensions::Range(list, 0, -1), RangeError);
    EXPECT_TRUE(Extensions::Contains(List<std::string>{"", "a"}, std::string("a")));
    EXPECT_FALSE(Extensions::Contains(List<std::string>{"", "a"}, std::string()));
    EXPECT_EQ(Extensions::Find(std::map<std::string, int>{{"a", 3}}, "b"), 0);
}

TEST(RangeTest, DrawsDecimalsFromCutEnds) {
    Game::Range range{0.25f, 0.75f};
    EXPECT_TRUE(range.Contains(0.25f));
    EXPECT_FALSE(range.Contains(0.75f));
    std::set<int> tenths;
    for (int i = 0; i < 500; ++i) tenths.insert(RoundToInt(range.Random(1) * 10));
    EXPECT_THAT(tenths, ElementsAre(2, 3, 4, 5, 6, 7));
}

namespace {
class Caller : public Component {
public:
    int calls = 0;
    void Call() { ++calls; }
    TYPE_OF(Caller, Component)
};
FIELDS(Caller)
}  // namespace

TEST(Extensions, CallsAtATimeFollowTheGamesClock) {
    Loop::Reset();
    GameDateTime::Initialize(DateTime(2020, 9, 13));  // whatever the device says
    auto& caller = SceneObject::Make("caller").Add<Caller>();
    Extensions::Invoke(caller, &Caller::Call, GameDateTime::UtcNow());
    EXPECT_FALSE(caller.IsInvoking(&Caller::Call));
    Extensions::Invoke(caller, &Caller::Call, GameDateTime::UtcNow() + TimeSpan::FromSeconds(3));
    Loop::Advance(0.1f, 28);
    EXPECT_EQ(caller.calls, 0);
    Loop::Advance(0.1f, 4);
    EXPECT_EQ(caller.calls, 1);
    Loop::Reset();
}

TEST(Extensions, ScrollsToAnElement) {
    Loop::Reset();
    SceneObject& canvas = SceneObject::Make("canvas");
    canvas.Add<Canvas>();
    auto& view = SceneObject::Make("view", &canvas).Add<ScrollView>();
    view.movement = ScrollMovement::Unrestricted;
    auto& content = RectTransform::Of(SceneObject::Make("content", &view.Object()));
    content.SetRect("topleft 2000 2000");
    content.SetPivot({0, 1});
    auto scrollTo = [&] {
        content.SetAnchoredPosition({0, 0});
        view.StartTask(Extensions::ScrollToElementNextFrame(view, 3, 10));
        EXPECT_EQ(content.AnchoredPosition(), Vector2(0));
        Loop::Advance(0.02f);
        return content.AnchoredPosition();
    };
    EXPECT_EQ(scrollTo(), Vector2(0, 400));
    view.vertical = false, view.horizontal = true;
    EXPECT_EQ(scrollTo(), Vector2(-500, 0));
    Loop::Reset();
}
