#include <gtest/gtest.h>

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Template.h"
#include "engine/ui/Afterimage.h"
#include "engine/ui/Animator.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/PointerRouter.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "tests/engine/ui/WidgetTest.h"
#include "tests/support/Player.h"

using namespace Engine;

FIELDS(SayHolder)
HANDLERS(SayHolder, Say, CloseNow, Close)

namespace {

class Listener : public Component,
                 public BeginDragHandler,
                 public DragHandler,
                 public EndDragHandler,
                 public DropHandler,
                 public PointerEnterHandler,
                 public PointerExitHandler {
public:
    bool passOn = false;
    void Say(const std::string& what) { SayHolder::told.push_back(what); }
    void OnBeginDrag(const PointerEvent& event) override { Note("begin"), Pass<BeginDragHandler>(event); }
    void OnDrag(const PointerEvent& event) override { Pass<DragHandler>(event); }
    void OnEndDrag(const PointerEvent& event) override { Note("end"), Pass<EndDragHandler>(event); }
    void OnDrop(const PointerEvent& event) override { Note("drop of " + event.dragged->name); }
    void OnPointerEnter(const PointerEvent&) override { Note("enter"); }
    void OnPointerExit(const PointerEvent&) override { Note("exit"); }
    TYPE_OF(Listener, Component)

private:
    void Note(const std::string& what) { SayHolder::told.push_back(Name() + " " + what); }
    template <class Handler>
    void Pass(const PointerEvent& event) {
        if (passOn) PassOn<Handler>(Object(), event);
    }
};
FIELDS(Listener, passOn)
HANDLERS(Listener, Say)

class ListContext : public Context {
public:
    Collection<ListContext> Items;
    TYPE_OF(ListContext, Context)
};
FIELDS(ListContext, Items)

TEST_F(WidgetTest, AButtonAnswersOnlyWhenItCanBePressed) {
    SceneObject& root = Make(
        "<use template='Ui/Elements/Button' name='Go' rect='topleft 148 44 20 20' text='Go' click='Say(go)' "
        "lockedClick='Say(level 12)'/>");
    Player::Press("Go");
    EXPECT_EQ(Take(), Told{"go"});
    auto& button = Player::Find("Go").Get<Button>();
    button.SetInteractable(false);
    Player::Press("Go");
    EXPECT_EQ(Take(), Told{});
    button.SetInteractable(true);
    button.SetLocked(true);
    Player::Press("Go");
    EXPECT_EQ(Take(), Told{"level 12"});
    button.SetLocked(false);
    root.Add<CanvasGroup>().SetInteractable(false);
    Player::Press("Go");
    EXPECT_EQ(button.CurrentState(), Selectable::State::Disabled);
    EXPECT_EQ(Take(), Told{});
    root.Get<CanvasGroup>().SetInteractable(true);
    for (auto kind : {InputEvent::Kind::MouseDown, InputEvent::Kind::MouseUp})
        Input::Inject({.kind = kind, .position = Player::PlaceOf("Go"), .button = PointerButton::Right});
    Player::Wait(0.02f);
    EXPECT_EQ(Take(), Told{});
    Player::Press(Key::Return);
    EXPECT_EQ(Take(), Told{"go"});
}

TEST_F(WidgetTest, AWidgetMayDestroyTheScreenItStandsOn) {
    for (const char* way : {"Close", "CloseNow"})
        for (const char* widget : {"Button' click='", "Tab' changed='", "InputField' changed='", "Slider' changed='"}) {
            Make("<use name='It' rect='centre 200 50' template='Ui/Elements/" + std::string(widget) + way + "'/>");
            PointerRouter::ForgetClick();
            PointerRouter::Press(0, Player::PlaceOf("It") + Vector2(20, 0));
            PointerRouter::Type("x");
            PointerRouter::Release(0, {640, 360});
            PointerRouter::Type("x");
            PointerRouter::Submit();
            Player::Wait(0.1f);
            EXPECT_FALSE(Player::Sees("It")) << widget << way;
        }
}

// The press is seen in real time, also while the game is paused, and lifting the finger elsewhere takes it back.
TEST_F(WidgetTest, APressShowsAtOnceAndCanBeTakenBack) {
    Make("<use template='Ui/Elements/Button' name='Go' rect='topleft 148 44 20 20' text='Go' click='Say(go)'/>");
    Time::SetScale(0);
    Player::Down("Go");
    Player::Wait(0.1f);
    auto& rect = RectTransform::Of(Player::Find("Go"));
    EXPECT_FLOAT_EQ(rect.Zoom(), 0.96f);
    Player::Move({5, 5});
    Player::Up();
    Player::Wait(0.2f);
    EXPECT_EQ(rect.Zoom(), 1);
    EXPECT_EQ(Take(), Told{});
}

TEST_F(WidgetTest, WhatCoversAWidgetTakesItsTouches) {
    Make(
        "<use template='Ui/Elements/Button' name='Go' rect='centre 148 44' click='Say(go)'/>"
        "<object name='Veil' rect='fill'><Image colour='#00000000'/></object>");
    EXPECT_THROW(Player::Press("Go"), std::exception);
    EXPECT_TRUE(Canvas::AnyObjectAt({3, 3}));
    Player::Find("Veil").Add<CanvasGroup>().SetBlocksTouches(false);
    Player::Press("Go");
    EXPECT_EQ(Take(), Told{"go"});
    EXPECT_FALSE(Canvas::AnyObjectAt({3, 3}));
}

// Otherwise each Enter that is meant for a dialog buys again what opened it.
TEST_F(WidgetTest, TheEnterKeyPressesOnlyWhatWasClickedAndWhatAFingerCouldReach) {
    Make(
        "<use template='Ui/Elements/Button' name='Buy' rect='centre 148 44' click='Say(bought)'/>"
        "<use template='Ui/Elements/InputField' name='Nick' rect='top 200 44'/>"
        "<object name='Dialog' rect='fill' active='false'><Image colour='#000000FF'/></object>");
    Player::Down("Buy");  // taken back
    Player::Move({5, 5});
    Player::Up();
    Player::Press(Key::Return);
    EXPECT_EQ(Take(), Told{});
    Player::Press("Buy");
    Player::Press(Key::Return);
    EXPECT_EQ(Take(), (Told{"bought", "bought"}));
    SceneObject* dialog = nullptr;
    for (SceneObject* child : Player::Find("Root").Children())
        if (child->name == "Dialog") dialog = child;
    dialog->SetActive(true);
    Player::Press(Key::Return);
    EXPECT_EQ(Take(), Told{});
    dialog->SetActive(false);
    Player::Press("Nick");
    Player::Write("a");
    dialog->SetActive(true);
    Player::Write("b");
    dialog->SetActive(false);
    EXPECT_EQ(Player::Find("Nick").Get<InputField>().text, "a");
}

// Two fingers lift in one frame: what the first one opens lies over what the second one pressed.
TEST_F(WidgetTest, TwoFingersClickOneWidgetOnceAndNoneThatIsCoveredMeanwhile) {
    Make(
        "<use template='Ui/Elements/Button' name='Home' rect='top 148 44' click='Close'/>"
        "<use template='Ui/Elements/Button' name='Body' rect='bottom 148 44' click='Say(body)'/>"
        "<use template='Ui/Elements/Button' name='Buy' rect='centre 148 44' click='Say(bought)'/>");
    auto together = [](Vector2 first, Vector2 second) {
        for (auto kind : {InputEvent::Kind::FingerDown, InputEvent::Kind::FingerUp}) {
            Input::Inject({.kind = kind, .finger = 1, .position = first});
            Input::Inject({.kind = kind, .finger = 2, .position = second});
            Player::Wait(0.02f);
        }
    };
    Vector2 buy = Player::PlaceOf("Buy"), edge = buy + Vector2(73 * 1.28f, 0);  // a held button is a little smaller
    together(buy, edge);
    EXPECT_EQ(Take(), Told{"bought"});
    together(edge, Player::PlaceOf("Body"));
    EXPECT_EQ(Take(), (Told{"bought", "body"}));
    together(Player::PlaceOf("Home"), Player::PlaceOf("Body"));
    EXPECT_EQ(Take(), Told{});
}

TEST_F(WidgetTest, APedalIsHeldUntilTheLastFingerLeavesIt) {
    Make("<object name='Gas' rect='centre 96 96'><Image/><HeldButton down='Say(gas)' up='Say(none)'/></object>");
    auto finger = [](int number, InputEvent::Kind kind) {
        Input::Inject({.kind = kind, .finger = number, .position = Player::PlaceOf("Gas")});
        Player::Wait(0.02f);
    };
    finger(1, InputEvent::Kind::FingerDown);
    finger(2, InputEvent::Kind::FingerDown);
    finger(1, InputEvent::Kind::FingerUp);
    EXPECT_EQ(Take(), Told{"gas"});
    finger(2, InputEvent::Kind::FingerUp);
    EXPECT_EQ(Take(), Told{"none"});
}

TEST_F(WidgetTest, AThumbThatSlidesToTheNextPedalHoldsThatOne) {
    Make(
        "<object name='Left' rect='centre 96 96 -52 0'><Image/><HeldButton down='Say(left)' up='Say(no "
        "left)'/></object>"
        "<object name='Right' rect='centre 96 96 52 0'><Image/><HeldButton down='Say(right)' up='Say(no "
        "right)'/></object>");
    Player::Down("Left");
    Player::Move(Player::PlaceOf("Left") + Vector2(0, 200));
    EXPECT_EQ(Take(), Told{"left"});
    Player::Move(Player::PlaceOf("Right"));
    EXPECT_EQ(Take(), (Told{"no left", "right"}));
    Player::Up();
    EXPECT_EQ(Take(), Told{"no right"});
    SceneObject& left = Player::Find("Left");
    const Vector2 place = Player::PlaceOf("Left");
    left.SetActive(false);
    Player::Down(place), Player::Wait(0.5f);
    left.SetActive(true);
    Player::Wait(0.1f);
    EXPECT_EQ(Take(), Told{"left"}) << "the thumb was there before it";
    Player::Up();
}

TEST_F(WidgetTest, ADoubleClickIsForOneWidgetWhateverLiesBelowIt) {
    const std::string below =
        "<use template='Ui/Elements/Button' name='Below' rect='centre 148 44' click='Say(below)'/>";
    const std::string dialog =
        "<object name='Dialog' rect='fill'><Image/><SayHolder/>"
        "<use template='Ui/Elements/Button' name='Ok' rect='centre 148 44' click='SayHolder.Close'/></object>";
    Make(below + dialog);
    const Vector2 place = Player::PlaceOf("Ok");
    auto click = [&] { Player::Down(place), Player::Up(); };
    click(), Player::Wait(0.1f), click();
    EXPECT_FALSE(Player::Sees("Dialog"));
    EXPECT_EQ(Take(), Told{});
    Player::Wait(0.3f);
    click(), click();
    EXPECT_EQ(Take(), (Told{"below", "below"}));
    Make("<object name='Pedal' rect='centre 96 96'><Image/><HeldButton down='Say(pedal)'/></object>" + dialog);
    Player::Wait(0.4f), click(), Player::Down(place), Player::Wait(0.1f), Player::Up();
    EXPECT_EQ(Take(), Told{});
    // The next picture takes long, and he clicks before it is there.
    Make(below + dialog);
    Player::Wait(0.4f), click();
    Input::Inject({.kind = InputEvent::Kind::FingerDown, .finger = 1, .position = place});
    Loop::Advance(1), Player::Up();
    EXPECT_EQ(Take(), Told{});
}

TEST_F(WidgetTest, ADoubleClickOpensWhatTheNextPressCloses) {
    for (const char* widget : {"<Button click='Say(tab)' single='true'/>", "<Toggle pressed='Say(tab)'/>"}) {
        Make(std::string("<object name='Tab' rect='centre 148 44'><Image/>") + widget + "</object>");
        auto click = [] { Player::Wait(0.1f), Player::Down(Player::PlaceOf("Tab")), Player::Up(); };
        click(), click();
        EXPECT_EQ(Take(), Told{"tab"}) << widget;
        Player::Wait(0.3f), click();
        EXPECT_EQ(Take(), Told{"tab"}) << widget;
        Player::Wait(0.3f);
    }
}

TEST_F(WidgetTest, AButtonPressedWhileDrivingIsHeardOnceUnderTheThumbThatStaysThere) {
    Make("<object name='Nitro' rect='centre 96 96'><Image/><Button click='Say(nitro)' atOnce='true'/></object>");
    for (int i = 0; i < 2; ++i) {
        Player::Down(Player::PlaceOf("Nitro")), Player::Wait(0.1f);
        EXPECT_EQ(Take(), Told{"nitro"});
        Player::Up();
        EXPECT_EQ(Take(), Told{});
    }
    auto& button = Player::Find("Nitro").Get<Button>();
    button.SetInteractable(false);
    Player::Down("Nitro");
    button.SetInteractable(true);
    Player::Up();
    EXPECT_EQ(Take(), Told{"nitro"}) << "he was a moment too early: it was changing gears";
    Make(
        "<object name='Pedal' rect='centre 96 96'><Image/><HeldButton down='Say(pedal)'/></object>"
        "<object name='Go' rect='centre 96 96'><Image/><Button click='Say(go)' atOnce='true'/></object>");
    Player::Down("Go");
    Player::Find("Go").SetActive(false);
    Player::Wait(0.1f);
    EXPECT_EQ(Take(), Told{"go"}) << "what lies below it waits for another thumb";
    Player::Move(Player::PlaceOf("Pedal") + Vector2(40, 0)), Player::Wait(0.1f);
    EXPECT_EQ(Take(), Told{"pedal"}) << "or until this one moves on";
    Player::Up();
    Make(
        "<object name='Drift' rect='centre 96 96 -100 0'><Image/><HeldButton down='Say(drift)'/></object>"
        "<object name='Shift' rect='centre 96 96'><Image/><Button click='Say(shift)' atOnce='true'/></object>");
    Player::Down("Shift"), Player::Move(Player::PlaceOf("Drift"));
    EXPECT_EQ(Take(), (Told{"shift", "drift"})) << "he slides on to what lies beside it";
    Player::Up();
}

TEST_F(WidgetTest, TheTopCanvasIsAboveAllOthersAndKeepsItsPlace) {
    auto canvas = [](const char* name, const char* settings) -> SceneObject& {
        return Instantiate(
            Template::Parse("test", "test.xml",
                            "<object name='" + std::string(name) + "'><Canvas " + settings +
                                "/><object name='Plate' rect='centre 100 100'><Image/></object></object>"));
    };
    SceneObject& top = canvas("Top", "kind='Top'");
    SceneObject& second = canvas("Second", "order='5'");
    canvas("First", "");
    Vector2 middle = Canvas::ScreenSize() / 2.f;
    EXPECT_EQ(Canvas::AnyObjectAt(middle)->Parent()->name, "Top");
    top.SetActive(false);
    EXPECT_EQ(Canvas::AnyObjectAt(middle)->Parent()->name, "Second");
    second.Child(0).Destroy();  // passed over from now on
    EXPECT_EQ(Canvas::AnyObjectAt(middle)->Parent()->name, "First");
}

TEST_F(WidgetTest, AGroupKeepsOneToggleOn) {
    Make(
        "<object name='Tabs' rect='top 400 44'><ToggleGroup/>"
        "<use template='Ui/Elements/Tab' name='One' rect='left 100 44' on='true' changed='Say'/>"
        "<use template='Ui/Elements/Tab' name='Two' rect='right 100 44' changed='Say'/></object>");
    Take();
    Player::Press("Two");
    EXPECT_EQ(Take(), (Told{"False", "True"}));
    Player::Press("Two");
    EXPECT_EQ(Take(), Told{});
    EXPECT_EQ(Player::Find("Tabs").Get<ToggleGroup>().Chosen(), Player::Find("Two").Find<Toggle>());
    EXPECT_TRUE(Player::Sees("Two/On"));
    EXPECT_FALSE(Player::Sees("One/On"));
}

std::string Rows(int count) {
    std::string rows;
    for (int i = 0; i < count; ++i)
        rows += "<use template='Ui/Elements/ListRow' name='Row" + std::to_string(i) +
                "' rect='top-strip 44' text='Row " + std::to_string(i) + "' click='Say(row " + std::to_string(i) +
                ")'/>";
    return "<object name='Box' rect='centre 300 200'><use template='Ui/Elements/ScrollList' name='List' "
           "changed='Say(moved)'>" +
           rows + "</use></object>";
}

TEST_F(WidgetTest, AListScrollsByItsRowsAndStopsAtItsEnds) {
    Make(Rows(20));
    auto& view = Player::Find("List").Get<ScrollView>();
    Player::Wait(0.1f);
    Take();
    EXPECT_FLOAT_EQ(view.NormalizedPosition().y, 1);
    Player::Drag("Row2", {0, 100}, 0.4f);
    Told heard = Take();
    EXPECT_NE(heard, Told{});
    for (auto& one : heard) EXPECT_EQ(one, "moved") << "no row was clicked";
    EXPECT_LT(view.NormalizedPosition().y, 0.95f);
    Player::Wait(3);
    view.SetNormalizedPosition({0, 0});
    Player::Wait(0.1f);
    Player::Press("Row19");
    EXPECT_EQ(Take().back(), "row 19");
    EXPECT_THROW(Player::Press("Row1"), std::exception);  // outside of the window
    // Pulled over its end it springs back.
    Player::Drag("Row18", {0, 80});
    Player::Wait(2);
    EXPECT_NEAR(view.NormalizedPosition().y, 0, 1e-3);
    // Also when its screen went meanwhile, and never heard of the finger's end.
    Player::Down("Row18");
    Player::Move(Player::PlaceOf("Row18") + Vector2(0, 100));
    EXPECT_LT(view.NormalizedPosition().y, -0.01f);
    view.Object().SetActive(false);
    Player::Up();
    view.Object().SetActive(true);
    Player::Wait(2);
    EXPECT_NEAR(view.NormalizedPosition().y, 0, 1e-3);
    view.Reveal(RectTransform::Of(Player::Find("Row10")));
    Player::Wait(0.1f);
    Player::Press("Row10");
    EXPECT_EQ(Take().back(), "row 10");
    view.Centre(RectTransform::Of(Player::Find("Row10")));
    EXPECT_NEAR(Player::PlaceOf("Row10").y, Player::PlaceOf("List").y, 1);
    view.Centre(RectTransform::Of(Player::Find("Row1")));
    EXPECT_FLOAT_EQ(view.NormalizedPosition().y, 1);
}

TEST_F(WidgetTest, AFingerThatStopsAFlyingListPressesNoRow) {
    Make(Rows(40));
    Player::Wait(0.1f);
    const Vector2 place = Player::PlaceOf("Row2");
    Player::Drag("Row2", {0, 80}, 0.1f);
    Player::Down(place);
    Player::Up();
    Player::Wait(0.1f);
    for (auto& one : Take()) EXPECT_EQ(one, "moved");
    Player::Down(place);
    Player::Up();
    EXPECT_THAT(Take(), testing::ElementsAre(testing::StartsWith("row ")));
    // Nor while it springs back from its end.
    Player::Find("List").Get<ScrollView>().SetNormalizedPosition({0, 1});
    Player::Drag("Row2", {0, -100}, 0.1f);
    Player::Down(place);
    Player::Up();
    Player::Wait(1);
    for (auto& one : Take()) EXPECT_EQ(one, "moved");
}

TEST_F(WidgetTest, ASwitchInAListSlidesUnderTheFinger) {
    Make(Rows(20));
    Player::Wait(0.1f);
    Take();
    Player::Drag("Row2", {30, 2});
    EXPECT_EQ(Take(), Told{"row 2"});
    Player::Drag("Row2", {100, 0});  // he wipes over it
    EXPECT_EQ(Take(), Told{});
}

// Thumbs take turns: the next one begins before the last one has left.
TEST_F(WidgetTest, AListFollowsTheFingerThatBeganLast) {
    Make(Rows(20));
    auto& view = Player::Find("List").Get<ScrollView>();
    Player::Wait(0.1f);
    const Vector2 place = Player::PlaceOf("Row3");
    auto finger = [&](int number, InputEvent::Kind kind, float y) {
        Input::Inject({.kind = kind, .finger = number, .position = place + Vector2(0, y)});
        Player::Wait(0.02f);
        return view.Content()->AnchoredPosition().y * Canvas::Of(view.Object())->PixelsPerUnit();
    };
    finger(1, InputEvent::Kind::FingerDown, 0);
    EXPECT_NEAR(finger(1, InputEvent::Kind::FingerMove, 100), 100, 1);
    finger(2, InputEvent::Kind::FingerDown, 0);
    EXPECT_NEAR(finger(2, InputEvent::Kind::FingerMove, 50), 150, 1);
    EXPECT_NEAR(finger(1, InputEvent::Kind::FingerMove, 120), 150, 1);
    finger(1, InputEvent::Kind::FingerUp, 120);
    EXPECT_NEAR(finger(2, InputEvent::Kind::FingerMove, 100), 200, 1);
    finger(2, InputEvent::Kind::FingerUp, 100);
    // Over its end, too, where it goes harder.
    view.SetNormalizedPosition({0, 1});
    finger(1, InputEvent::Kind::FingerDown, 0);
    const float over = finger(1, InputEvent::Kind::FingerMove, -100);
    finger(2, InputEvent::Kind::FingerDown, 0);
    EXPECT_LT(finger(2, InputEvent::Kind::FingerMove, -20), over) << "it goes on, and doesn't jump back";
}

// A slow device draws ten pictures a second.
TEST_F(WidgetTest, AListFliesOnAfterAWipeThatIsOverBeforeTheNextPicture) {
    Make(Rows(40));
    auto& view = Player::Find("List").Get<ScrollView>();
    Player::Wait(0.1f);
    const Vector2 place = Player::PlaceOf("Row3");
    auto finger = [&](InputEvent::Kind kind, float y) {
        Input::Inject({.kind = kind, .finger = 1, .position = place + Vector2(0, y)});
    };
    auto wipe = [&] {
        finger(InputEvent::Kind::FingerDown, 0);
        for (float y : {40.f, 80.f, 120.f}) finger(InputEvent::Kind::FingerMove, y);
        finger(InputEvent::Kind::FingerUp, 120);
    };
    auto moved = [&] { return view.Content()->AnchoredPosition().y; };
    wipe();
    Loop::Advance(0.1f);
    const float wiped = moved();
    Loop::Advance(0.1f, 5);
    EXPECT_GT(moved(), wiped + 100);

    view.SetNormalizedPosition({0, 1});
    finger(InputEvent::Kind::FingerDown, 0), finger(InputEvent::Kind::FingerMove, 120);
    Player::Wait(1);
    finger(InputEvent::Kind::FingerUp, 135);  // it has rested, and slips
    Player::Wait(0.02f);
    const float placed = moved();
    Player::Wait(1);
    EXPECT_NEAR(moved(), placed, 5);

    view.SetNormalizedPosition({0, 1});
    wipe();
    finger(InputEvent::Kind::FingerDown, 0);  // and catches it
    Loop::Advance(0.1f);
    const float caught = moved();
    Loop::Advance(0.1f, 5);
    EXPECT_EQ(moved(), caught);
}

TEST_F(WidgetTest, TheMousePullsTheBarWhereTheListGoes) {
    Make(Rows(40));
    auto& view = Player::Find("List").Get<ScrollView>();
    Player::Wait(0.1f);
    const Vector2 place = Player::PlaceOf("Handle");
    auto mouse = [&](InputEvent::Kind kind, float y) {
        Input::Inject({.kind = kind, .position = {place.x, y}});
        Player::Wait(0.02f);
    };
    mouse(InputEvent::Kind::MouseDown, place.y);
    mouse(InputEvent::Kind::MouseMove, place.y - 60);
    EXPECT_NEAR(Player::PlaceOf("Handle").y, place.y - 60, 1);
    mouse(InputEvent::Kind::MouseMove, 0);
    mouse(InputEvent::Kind::MouseUp, 0);
    EXPECT_NEAR(view.NormalizedPosition().y, 0, 1e-3);
}

TEST_F(WidgetTest, ACollectionFillsAListAtOnce) {
    SceneObject& root = Make(
        "<Context type='ListContext'/><object name='Box' rect='centre 300 200'><use template='Ui/Elements/ScrollList' "
        "name='List' gap='4' items='{Items}' row='Ui/Elements/ListRow'/></object>");
    auto context = ContextOf<ListContext>(root);
    auto& content = RectTransform::Of(Player::Find("Content"));
    Player::Find("List").Get<ScrollView>().SetNormalizedPosition({0, 1});
    for (int i = 0; i < 10; ++i) {
        context->Items.Add(New<ListContext>());
        EXPECT_EQ(content.AnchoredPosition().y, 0);  // from the top downwards
    }
    EXPECT_EQ(content.Height(), 10 * 44 + 9 * 4);
    context->Items.RemoveAt(3);
    EXPECT_EQ(content.Height(), 9 * 44 + 8 * 4);
}

TEST_F(WidgetTest, WhatGoesFadesAndLetsTouchesThrough) {
    Make(
        "<use template='Ui/Elements/ListRow' name='Behind' rect='centre 300 44' text='Behind' click='Say(behind)'/>"
        "<object name='Box' rect='centre 300 200'><Image/><CanvasGroup/></object>"
        "<object name='Screen' rect='topleft 50 50'><object name='Dialog' rect='fill'><Image/></object></object>");
    SceneObject& box = Player::Find("Box");
    Canvas& canvas = *Canvas::Of(box);
    canvas.Refresh();
    Afterimage::Leave(box);
    box.Get<CanvasGroup>().SetAlpha(0);
    canvas.Refresh();
    EXPECT_TRUE(canvas.LastDrawn(box).empty()) << "a group fades its own image too";
    box.Destroy();
    EXPECT_FALSE(canvas.LastDrawn(Player::Find("Afterimage")).empty());
    Player::Press("Behind");
    EXPECT_EQ(Take(), Told{"behind"});
    Player::Wait(0.2f);
    EXPECT_FALSE(Player::Sees("Afterimage"));

    SceneObject& screen = Player::Find("Screen");
    Afterimage::Leave(Player::Find("Dialog"));
    ASSERT_TRUE(Player::Sees("Afterimage"));
    for (bool shown : {false, true}) screen.SetActive(shown), Player::Wait(0.02f);
    EXPECT_FALSE(Player::Sees("Afterimage")) << "a screen that comes back doesn't show what has gone long ago";
}

TEST_F(WidgetTest, ADragReachesAllListsAroundAndTheDropTarget) {
    Make(
        "<object name='Outer' rect='fill'><Listener/><object name='Inner' rect='left 300 300'><Listener passOn='true'/>"
        "</object><object name='Target' rect='right 300 300'><Image/><Listener/></object></object>");
    Player::Down("Inner");
    Take();
    Player::Move(Player::PlaceOf("Target"));
    EXPECT_EQ(Take(), (Told{"Inner exit", "Target enter", "Inner begin", "Outer begin"}));
    Player::Up();
    EXPECT_EQ(Take(), (Told{"Target drop of Inner", "Inner end", "Outer end", "Target exit", "Outer exit"}));
}

TEST_F(WidgetTest, ADropDownCarriesTypedValues) {
    Make("<use template='Ui/Elements/DropDown' name='Track' rect='centre 200 44' changed='Say'/>");
    auto& box = Player::Find("Track").Get<DropDown>();
    for (int i = 0; i < 30; ++i) box.Add(New<ValueOption<float>>("Track " + std::to_string(i), i * 0.5f));
    EXPECT_EQ(box.Value<float>(), 0);
    Player::Press("Track");
    ASSERT_TRUE(Player::Reads("Track 29"));
    Player::Press("DropDownList/DropDownRow");
    EXPECT_FALSE(box.IsOpen());
    box.Select(99);
    EXPECT_EQ(box.Value<float>(), 14.5f);
    EXPECT_EQ(Take(), Told{"29"});
    EXPECT_TRUE(Player::Reads("Track 29"));
    Player::Press("Track");
    PointerRouter::Press(0, {3, 3});  // beside the list
    PointerRouter::Release(0, {3, 3});
    Player::Wait(0.02f);
    EXPECT_FALSE(Player::Sees("DropDownList"));
}

TEST_F(WidgetTest, AnInputFieldTakesWhatIsWritten) {
    Make(
        "<use template='Ui/Elements/InputField' name='Nick' rect='centre 200 44' longest='6' changed='Say' "
        "ended='Say'/>");
    auto& field = Player::Find("Nick").Get<InputField>();
    Player::Write("lost");
    EXPECT_EQ(field.text, "");
    Player::Press("Nick");
    Player::Write("Мира\n");
    Player::Press(Key::Left);
    Player::Press(Key::Backspace);
    EXPECT_EQ(field.text, "Миа");
    Player::Write("<b>xyz");
    EXPECT_EQ(field.text, "Ми<b>а");
    Take();
    Player::Press(Key::Return);
    EXPECT_EQ(Take(), Told{"Ми<b>а"});
    EXPECT_FALSE(PointerRouter::WantsText());
}

TEST_F(WidgetTest, ADoubleClickMarksAllThatStandsInAField) {
    Make("<use template='Ui/Elements/InputField' name='Nick' rect='centre 200 44' text='NewPlayer' longest='9'/>");
    auto& field = Player::Find("Nick").Get<InputField>();
    auto clickTwice = [place = Player::PlaceOf("Nick")] {
        for (int i = 0; i < 2; ++i) Player::Down(place), Player::Up();
    };
    clickTwice();
    EXPECT_TRUE(Player::Sees("Nick/Mark"));
    Player::Write("Al");
    EXPECT_EQ(field.text, "Al");
    clickTwice();
    Player::Press(Key::Right);
    Player::Write("ex");
    EXPECT_EQ(field.text, "Alex");
    clickTwice();
    Player::Press(Key::Backspace);
    EXPECT_EQ(field.text, "");
    EXPECT_FALSE(Player::Sees("Nick/Mark"));
}

// A field that is switched off, or locked, while it is written is begun anew the next time.
TEST_F(WidgetTest, AnInputFieldLosesTheKeyboardWhateverHappensToIt) {
    Make(
        "<use template='Ui/Elements/InputField' name='Nick' rect='top 200 44'/>"
        "<use template='Ui/Elements/InputField' name='Other' rect='bottom 200 44'/>");
    auto& field = Player::Find("Nick").Get<InputField>();
    const std::function<void(bool)> takeAway[] = {[&](bool away) { field.Object().SetActive(!away); },
                                                  [&](bool away) { field.SetInteractable(!away); }};
    for (auto& take : takeAway) {
        field.SetText("");
        Player::Press("Nick");
        Player::Write("first");
        take(true);
        Player::Press("Other");
        take(false);
        Player::Wait(0.02f);
        EXPECT_FALSE(Player::Sees("Nick/Focus"));
        Player::Press("Nick");
        Player::Write(" second");
        Player::Press(Key::Escape);
        EXPECT_EQ(field.text, "first");
    }
}

TEST_F(WidgetTest, AnImageWhoseRectangleIsTakenAwayFillsItsParent) {
    Make("<object name='Box' rect='centre 10 10'><Image/></object>");
    SceneObject& box = Player::Find("Box");
    Destroy(RectTransform::Of(box));
    Player::Wait(0.02f);
    box.Add<CanvasGroup>();
    Canvas::AnyObjectAt({5, 5});  // goes through the widgets, and gives it another one
    EXPECT_EQ(Canvas::AnyObjectAt({5, 5}), &box);
}

TEST_F(WidgetTest, TextsSideBySideStandOnTheSamePixel) {
    std::string rows;
    for (int i = 0; i < 20; ++i)
        rows += Format(
            "<object rect='topleft 200 18 0 {0}'>"
            "<object name='Left{1}' rect='topleft 100 18'><Label text='x'/></object>"
            "<object name='Right{1}' rect='right-strip 100'><Label text='x'/></object></object>",
            i * 20.3f, i);
    Canvas& canvas = *Canvas::Of(Make(rows));
    canvas.Refresh();
    auto base = [&](const std::string& name) {
        return canvas.LastDrawn(Player::Find(name)).at(0).corners.at(0).position.y;
    };
    for (int i = 0; i < 20; ++i) EXPECT_EQ(base("Left" + std::to_string(i)), base("Right" + std::to_string(i))) << i;
}

TEST_F(WidgetTest, ASliderFollowsTheFinger) {
    Make("<use template='Ui/Elements/Slider' name='Volume' rect='centre 200 44' least='0' most='10' step='1'/>");
    auto& slider = Player::Find("Volume").Get<Slider>();
    Player::Press("Volume");
    EXPECT_EQ(slider.value, 5);
    Player::Drag("Volume", {60, 30});
    EXPECT_EQ(slider.value, 8);
    slider.SetValue(99);
    EXPECT_EQ(slider.value, 10);
}

TEST_F(WidgetTest, AnAnimatorPlaysItsStatesAndCallsHandlers) {
    Make(
        "<object name='Dialog' rect='centre 100 100'><Animator start='none'>"
        "<state name='Show'><key at='0' opacity='0' scale='0.5' x='10'/><key at='0.2' opacity='1' scale='1' x='0'/>"
        "<call at='0.09' handler='Say(half)'/><call at='0.2' handler='Say(shown)'/></state>"
        "<state name='Hide'><key at='0' opacity='1'/><key at='0.1' opacity='0' active='false'/></state>"
        "<change to='Hide' when='visible' is='0'/></Animator></object>");
    SceneObject& dialog = Player::Find("Dialog");
    auto& animator = dialog.Get<Animator>();
    Vector3 place = dialog.Position();
    Time::SetScale(0);  // the clock of the UI goes on
    animator.Play("Show");
    auto& group = dialog.Get<CanvasGroup>();
    EXPECT_EQ(group.alpha, 0);
    Player::Wait(0.1f);
    EXPECT_NEAR(group.alpha, 0.5f, 0.01);
    EXPECT_NEAR(RectTransform::Of(dialog).Zoom(), 0.75f, 0.01);
    EXPECT_EQ(Take(), Told{"half"});
    Player::Wait(0.12f);
    EXPECT_EQ(Take(), Told{"shown"});
    EXPECT_FALSE(animator.IsPlaying());
    EXPECT_NEAR(Distance(dialog.Position(), place), 0, 1e-3);
    animator.SetBool("visible", false);
    Player::Wait(0.12f);
    EXPECT_FALSE(dialog.IsActive());
}

TEST_F(WidgetTest, AKeyWhoseTargetIsGoneMovesNothingElse) {
    Make(
        "<object name='Dialog' rect='centre 100 100'><Animator start='none'><state name='Hide'>"
        "<key target='Icon' opacity='0' active='false'/></state></Animator><object name='Icon' rect='fill'/></object>");
    SceneObject& dialog = Player::Find("Dialog");
    Player::Find("Icon").DestroyNow();
    dialog.Get<Animator>().Play("Hide");
    EXPECT_TRUE(dialog.IsActive());
    EXPECT_FALSE(dialog.Find<CanvasGroup>());
}

}  // namespace
