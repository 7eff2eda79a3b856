#include <cmath>
#include <map>

#include "game/data/GlobalData.h"
#include "game/presentation/AudioController.h"
#include "game/ui/InfiniteScrollerController.h"
#include "game/ui/ScrollItems.h"
#include "tests/game/ui/WidgetFixture.h"
#include "tests/support/Looks.h"

using namespace Game;

namespace {

using ScrollListTest = WidgetFixture;

int clicked = -1;

// A row as the game's lists have them: shows the place that it stands for.
class ExampleRow : public Component {
public:
    void OnCreated() override {
        auto& item = Object().Get<InfiniteScrollerItem>();
        item.OnChanged.Add(this, &ExampleRow::Show);
        Show(item.index);
    }
    void Show(int index) { FindInChildren<Label>()->SetText("Place " + std::to_string(index + 1)); }
    void OnClick() { clicked = Find<InfiniteScrollerItem>()->index; }
    TYPE_OF(ExampleRow, Component)
};
FIELDS(ExampleRow)
HANDLERS(ExampleRow, OnClick)

std::string LongList(const std::string& settings) {
    return "<use template='Ui/Elements/LongList' name='List' rect='topleft 400 500 20 20' gap='0'>"
           "<InfiniteScrollerController " +
           settings +
           "><itemPrefab><object rect='top-strip 100'><use template='Ui/Elements/ListRow' name='Row' "
           "rect='fill 0 0 0 4' click='OnClick'/><InfiniteScrollerItem/><ExampleRow/></object></itemPrefab>"
           "</InfiniteScrollerController></use>";
}

struct Place {
    int index;
    std::string text;
    bool operator==(const Place&) const = default;
};

// What a player sees in the window, from above.
std::vector<Place> Seen() {
    Rect window = RectTransform::Of(Player::Find("List/Window")).ScreenRect();
    std::map<float, Place> rows;
    for (SceneObject* row : Player::Find("List/Content").Children()) {
        Rect rect = RectTransform::Of(*row).ScreenRect();
        if (row->IsActive() && rect.y < window.Top() - 0.5f && rect.Top() > window.y + 0.5f)
            rows[-rect.y] = {row->Get<InfiniteScrollerItem>().index, row->FindInChildren<Label>()->GetText()};
    }
    std::vector<Place> seen;
    for (auto& [y, place] : rows) seen.push_back(place);
    return seen;
}

void ExpectSeen(int first, int last, const char* when) {
    std::vector<Place> wanted, seen = Seen();
    for (int i = first; i <= last; ++i) wanted.push_back({i, "Place " + std::to_string(i + 1)});
    std::string text;
    for (auto& place : seen) text += place.text + " ";
    EXPECT_TRUE(seen == wanted) << when << ": " << text;
}

}  // namespace

TEST_F(ScrollListTest, AHundredRowsScrollToTheEndAndBackOnSevenObjects) {
    Make(LongList("countVirtualItems='110'"));
    auto& view = Player::Find("List").Get<ScrollView>();
    SceneObject& content = Player::Find("List/Content");
    Player::Wait(0.1f);
    EXPECT_EQ(content.ChildCount(), 7);
    ExpectSeen(0, 4, "at the start");
    auto objects = content.Children();

    // Small steps and leaps, forwards and back; at every place the window is full of the right rows.
    for (float at = 0; at < 10500; at += at < 1000 ? 30.f : 1370.f) {
        view.Content()->SetAnchoredPosition({0, at});
        Player::Wait(0.02f);
        ExpectSeen(int(at / 100), int(std::ceil(at / 100)) + 4, "on the way down");
    }
    view.SetNormalizedPosition({0, 0});
    Player::Wait(0.1f);
    ExpectSeen(105, 109, "at the end");
    Looks::Save("ui-long-list");
    Player::Press("109/Row");
    EXPECT_EQ(clicked, 109);
    Player::Drag("107/Row", {0, -150});
    Player::Wait(3);
    EXPECT_LT(Seen().front().index, 105);
    for (float at = 10000; at > 0; at -= at < 1000 ? 70.f : 990.f) {
        view.Content()->SetAnchoredPosition({0, at});
        Player::Wait(0.02f);
        ExpectSeen(int(at / 100), int(std::ceil(at / 100)) + 4, "on the way up");
    }
    view.SetNormalizedPosition({0, 1});
    Player::Wait(0.1f);
    ExpectSeen(0, 4, "back at the start");
    EXPECT_EQ(content.Children(), objects);
}

TEST_F(ScrollListTest, AListIsFilledAnewFromAnyRow) {
    Make(LongList("countVirtualItems='110' isInitializeInCoroutine='true'"));
    auto& list = Player::Find("List").Get<InfiniteScrollerController>();
    Player::Wait(0.06f);
    EXPECT_FALSE(list.IsInit());
    Player::Wait(0.2f);
    ASSERT_TRUE(list.IsInit());
    ExpectSeen(0, 4, "made over several frames");
    list.isInitializeInCoroutine = false;
    for (int first : {3, 60, 3, 0}) {
        list.Initialize(first);
        ExpectSeen(first, first + 4, "at once");
    }
    list.countVirtualItems = 2;
    list.Initialize(0);
    ExpectSeen(0, 1, "a short list");
    list.countVirtualItems = 0;
    list.Initialize(0);
    ExpectSeen(0, -1, "an empty list");
    list.ClearItems();
    Player::Wait(0.1f);
    EXPECT_EQ(Player::Find("List/Content").ChildCount(), 0);
    // A window that grows gets more rows.
    list.countVirtualItems = 50;
    list.Initialize(10);
    RectTransform::Of(list.Object()).SetSize({400, 530});
    RectTransform::Of(list.Object()).SetPivot({0, 1});
    Player::Wait(0.1f);
    ExpectSeen(10, 15, "a larger window");
}

TEST_F(ScrollListTest, ALoopHasNoEnds) {
    Make(LongList("countVirtualItems='10' isLoop='true'"));
    auto* content = Player::Find("List").Get<ScrollView>().Content();
    Player::Wait(0.1f);
    struct {
        float at;
        std::vector<int> seen;
    } cases[] = {{-100, {9, 0, 1, 2, 3}}, {-1000, {0, 1, 2, 3, 4}}, {800, {8, 9, 0, 1, 2}}, {1200, {2, 3, 4, 5, 6}}};
    for (auto& one : cases) {
        content->SetAnchoredPosition({0, one.at});
        Player::Wait(0.1f);
        std::vector<int> seen;
        for (auto& place : Seen()) seen.push_back(place.index);
        EXPECT_EQ(seen, one.seen) << one.at;
    }
}

TEST_F(ScrollListTest, ItemsShrinkAwayFromTheMiddleAndTheListAroundScrollsToo) {
    Make(
        "<object name='Outer' rect='centre 1000 200'><ScrollView/><object name='Page' rect='top-strip 600'>"
        "<object name='Inner' rect='centre 1000 100'><ScrollView vertical='false' horizontal='true'/>"
        "<ParentScrollRouter/><ScrollRectItemsScaler/><Image/><object rect='centre 3000 100'>"
        "<object name='Middle' rect='centre 50 50'/><object name='Aside' rect='centre 50 50 500 0'/>"
        "<object name='Far' rect='centre 50 50 1400 0'/></object></object></object></object>");
    Player::Wait(0.1f);
    auto scale = [](const char* name) { return Player::Find(name).LocalScale().x; };
    EXPECT_NEAR(scale("Middle"), 1, 0.01f);
    EXPECT_NEAR(scale("Aside"), 0.5f, 0.01f);
    EXPECT_EQ(scale("Far"), 0);  // never turned inside out
    auto* page = Player::Find("Outer").Get<ScrollView>().Content();
    page->SetAnchoredPosition({0, 200});
    Player::Wait(0.1f);
    Player::Drag("Inner", {0, 60});
    EXPECT_GT(page->AnchoredPosition().y, 230);
}

TEST_F(ScrollListTest, AListTicksAsItMovesAndNotWithEachPicture) {
    GlobalData::GameSettings = New<GameSettings>();
    SceneObject& audio = SceneObject::Make("audio");
    audio.Add<AudioController>();
    Make(LongList("countVirtualItems='100'"));
    RectTransform& content = *Player::Find("List").Get<ScrollView>().Content();
    Player::Wait(0.2f);
    auto ticks = [&](int pictures, int between, float way) {  // in a second, when every so many of them move it so far
        const AudioSource* last = nullptr;
        int begun = 0;
        for (int i = 0; i < pictures; ++i) {
            if (i % between == 0) content.SetAnchoredPosition(content.AnchoredPosition() + Vector2(0, way));
            Loop::Advance(1.f / static_cast<float>(pictures));
            const AudioSource* now = audio.Find<AudioSource>();
            begun += now && now != last;
            last = now;
        }
        return begun;
    };
    const int dragged = ticks(240, 4, 3);  // a quick screen feels the finger as often as a plain one
    EXPECT_GT(dragged, 0);
    EXPECT_LT(dragged, 10);
    Player::Wait(0.2f);
    EXPECT_EQ(ticks(60, 3, 50), 20) << "each notch of the wheel";
    GlobalData::GameSettings = nullptr;
}

TEST_F(ScrollListTest, OneTileIsSelectedAtATime) {
    std::string tiles;
    for (int i = 0; i < 3; ++i)
        tiles += "<object name='Tile" + std::to_string(i) + "' rect='topleft 80 80 " + std::to_string(i * 100) +
                 " 0'><Image/><Toggle whenOn='Border'/><SelectableItemContainer/><object name='Border' rect='fill' "
                 "active='false'/></object>";
    Make("<ToggleGroup/>" + tiles);
    std::vector<std::string> selected;
    auto tile = [](int i) -> auto& { return Player::Find("Tile" + std::to_string(i)).Get<SelectableItemContainer>(); };
    for (int i = 0; i < 3; ++i) tile(i).OnSelected = [&](auto& item) { selected.push_back(item.Name()); };
    tile(1).Select();
    tile(1).Select();
    Player::Press("Tile2");
    Player::Press("Tile2");
    EXPECT_EQ(selected, (std::vector<std::string>{"Tile1", "Tile2"}));
    EXPECT_TRUE(tile(2).IsSelected() && !tile(1).IsSelected());
    EXPECT_TRUE(Player::Sees("Tile2/Border") && !Player::Sees("Tile1/Border"));
}
