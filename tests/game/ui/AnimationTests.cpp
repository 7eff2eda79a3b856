#include "engine/input/Touches.h"
#include "engine/ui/ProgressBar.h"
#include "game/ui/AlwaysInteractableButton.h"
#include "game/ui/AlwaysMoveToEnd.h"
#include "game/ui/AnimationController.h"
#include "game/ui/BottomPanelAnimation.h"
#include "game/ui/DetectTouchMovement.h"
#include "game/ui/MaskedGroupAnimation.h"
#include "game/ui/SplashScreenController.h"
#include "tests/game/ui/WidgetFixture.h"

using namespace Game;

namespace {

using UiAnimationTest = WidgetFixture;

std::vector<std::string> told;
class PressListener : public Component {
public:
    void Say(const std::string& what) { told.push_back(what); }
    TYPE_OF(PressListener, Component)
};
FIELDS(PressListener)
HANDLERS(PressListener, Say)

}  // namespace

TEST_F(UiAnimationTest, AButtonGrowsOutOfNothingAndPulses) {
    SceneObject& button = Make(
                              "<object name='Buy' rect='centre 200 50'><Image/><Button/><ButtonAnimationController "
                              "startWithOpenAnimation='true'/></object>")
                              .Child(0);
    struct {
        float seconds, scale;
    } steps[] = {{0, 0}, {0.125f, 0.5f}, {0.125f, 1}, {0.5f, 1.2f}, {0.5f, 1}, {0.5f, 1.2f}, {0.25f, 1.1f}};
    for (auto& step : steps) {
        Player::Wait(step.seconds);
        EXPECT_NEAR(button.LocalScale().x, step.scale, 0.09f) << step.seconds;
        EXPECT_EQ(button.LocalScale().x, button.LocalScale().y);
    }
    button.SetActive(false);
    float left = button.LocalScale().x;
    Player::Wait(0.3f);
    EXPECT_EQ(button.LocalScale().x, left);
    button.SetActive(true);
    EXPECT_EQ(button.LocalScale().x, 0);
}

TEST_F(UiAnimationTest, AButtonThatIsOffStillTellsItsPresses) {
    told.clear();
    Make(
        "<PressListener/><object name='Buy' rect='centre 200 50'><Image/><AlwaysInteractableButton click='Say(bought)' "
        "lockedClick='Say(too dear)'/></object>");
    auto& button = Player::Find("Buy").Get<AlwaysInteractableButton>();
    Player::Press("Buy");
    button.SetInteractable(false);
    Player::Press("Buy");
    Player::Press(Key::Return);
    for (auto kind : {InputEvent::Kind::MouseDown, InputEvent::Kind::MouseUp})
        Input::Inject({.kind = kind, .position = Player::PlaceOf("Buy"), .button = PointerButton::Right});
    Player::Wait(0.1f);
    button.SetInteractable(true);
    button.SetLocked(true);
    Player::Press("Buy");
    EXPECT_EQ(told, (std::vector<std::string>{"bought", "too dear", "too dear", "too dear"}));
}

TEST_F(UiAnimationTest, ATextFliesInAndOutAgainAlongItsCurves) {
    SceneObject& text = Make(
                            "<object name='Text' rect='centre 200 50'><CanvasGroup/><AnimationCanvasController>"
                            "<Animations Name='Show' Time='0.5' AlphaCurve='0 0, 1 1' ScaleCurve='0 2, 1 1' "
                            "XCurve='0 -0.5, 1 0' YCurve='0 0, 1 0.25'/>"
                            "<Animations Name='Hide' Time='0.2' Delay='0.2' AlphaCurve='0 1, 1 0' ScaleCurve='0 1' "
                            "XCurve='0 0' YCurve='0 0.25'/>"
                            "</AnimationCanvasController></object>")
                            .Child(0);
    auto& animation = text.Get<AnimationCanvasController>();
    auto& group = text.Get<CanvasGroup>();
    auto expect = [&](Vector2 place, float scale, float alpha) {
        EXPECT_NEAR(text.Position().x, place.x, 1);
        EXPECT_NEAR(text.Position().y, place.y, 1);
        EXPECT_NEAR(text.LocalScale().x, scale, 0.01f);
        EXPECT_NEAR(group.alpha, alpha, 0.01f);
        EXPECT_EQ(group.interactable, alpha > 0);
    };
    for (int times = 0; times < 2; ++times) {  // the second time from the same place
        animation.StartTask(animation.Animate(0, 0, 1));
        expect({0, 360}, 2, 0);
        Player::Wait(0.6f);
        expect({640, 540}, 1, 1);
    }
    // Whatever else moves the text stays in effect.
    auto& rect = text.Get<RectTransform>();
    rect.SetAnchoredPosition(rect.AnchoredPosition() - Vector2(100, 0));
    int frames = 0;
    auto count = [&] { ++frames; };
    animation.StartTask(animation.Animate(1, false, count));
    Player::Wait(0.1f);
    EXPECT_EQ(frames, 0);
    expect({512, 540}, 1, 1);
    Player::Wait(0.5f);
    EXPECT_GT(frames, 5);
    expect({512, 540}, 1, 0);
}

TEST_F(UiAnimationTest, TheLastChildIsInFrontAndBarsFollowWhatTheyAreBoundTo) {
    SceneObject& root = Make(
        "<object name='Front'><AlwaysMoveToEnd/></object><object name='Bar' rect='centre 100 10'>"
        "<ProgressBarSimple Filler='Part' percent='1.7'/><object name='Part' rect='fill'><Image/></object></object>");
    Player::Wait(0.05f);
    EXPECT_EQ(root.Child(1).name, "Front");
    auto& bar = Player::Find("Bar").Get<ProgressBar>();
    EXPECT_EQ(Player::Find("Part").Get<Image>().fill, 1);
    bar.Fill(-0.2f);
    EXPECT_EQ(Player::Find("Part").Get<Image>().fill, 0);
}

TEST_F(UiAnimationTest, TwoFingersPinchAndTurn) {
    using Kind = InputEvent::Kind;
    auto touch = [](Kind kind, int finger, Vector2 at) {
        Input::Inject({.kind = kind, .finger = finger, .position = at});
    };
    struct {
        const char* what;
        Vector2 from, to;
        float pinch, turn, angle;
    } cases[] = {
        {"apart", {100, 0}, {110, 0}, 10, 0, 0},
        {"together", {0, 100}, {0, 70}, -30, 0, 0},
        {"round", {100, 0}, {99.939f, 3.49f}, 0, 3.14f, 2},
        {"round past the right", {99.939f, -3.49f}, {99.939f, 3.49f}, 0, 6.28f, 2},
        {"still", {50, 50}, {50, 50}, 0, 0, 0},
    };
    for (auto& one : cases) {
        const Vector2 first(500, 300);
        touch(Kind::FingerDown, 1, first);
        Player::Wait(0.02f);
        DetectTouchMovement::Calculate();
        EXPECT_EQ(DetectTouchMovement::pinchDistance, 0) << "one finger";
        touch(Kind::FingerDown, 2, first + one.from);
        Player::Wait(0.04f);
        touch(Kind::FingerMove, 2, first + one.to);
        Player::Wait(0.02f);
        DetectTouchMovement::Calculate();
        EXPECT_NEAR(DetectTouchMovement::pinchDistanceDelta, one.pinch, 0.01f) << one.what;
        EXPECT_NEAR(DetectTouchMovement::turnAngleDelta, one.turn, 0.02f) << one.what;
        EXPECT_NEAR(DetectTouchMovement::turnAngle, one.angle, 0.02f) << one.what;
        touch(Kind::FingerUp, 1, first);
        touch(Kind::FingerUp, 2, first + one.to);
        Player::Wait(0.06f);
    }
    // A quick tap and the drag after it are one finger, also when both begin between two pictures.
    for (Kind kind : {Kind::FingerDown, Kind::FingerUp}) touch(kind, 1, {500, 300});
    touch(Kind::FingerDown, 1, {506, 300});
    Player::Wait(0.02f);
    touch(Kind::FingerMove, 1, {600, 300});
    Player::Wait(0.02f);
    EXPECT_EQ(Touches::Held(), 1);
    DetectTouchMovement::Calculate();
    EXPECT_EQ(DetectTouchMovement::pinchDistanceDelta, 0);
    touch(Kind::FingerUp, 1, {600, 300});
    Player::Wait(0.06f);
    // A quick pinch counts as a whole, also when it takes no more than two pictures.
    float apart = 0;
    auto spread = [&](Kind kind, float by) { touch(kind, 1, {500 - by, 300}), touch(kind, 2, {600 + by, 300}); };
    auto look = [&] {
        Player::Wait(0.02f);
        DetectTouchMovement::Calculate();
        apart += DetectTouchMovement::pinchDistanceDelta;
    };
    spread(Kind::FingerDown, 0), spread(Kind::FingerMove, 20), look();
    spread(Kind::FingerMove, 30), spread(Kind::FingerUp, 30), look();
    EXPECT_EQ(apart, 60);
    look();
    EXPECT_EQ(apart, 60);
    touch(Kind::FingerDown, 1, {500, 300}), look();
    touch(Kind::FingerDown, 2, {600, 300}), touch(Kind::FingerMove, 2, {640, 300}), look();  // a picture later
    EXPECT_EQ(apart, 100);
    for (int finger : {1, 2}) touch(Kind::FingerUp, finger, {finger == 1 ? 500.f : 640.f, 300});
    Player::Wait(0.06f);
}

// --------------------------------------------------------------------------------------------- after a splash overlay

TEST_F(UiAnimationTest, PanelsComeInWhenTheSplashOverlayIsGone) {
    auto& splash = SceneObject::Make("Splash").Add<Canvas>().Object().Add<SplashScreenController>();
    splash.ShowGameLoad();
    SceneObject& root = Make(
        "<object name='Bar' rect='bottom-strip 60'><BottomPanelAnimation/>"
        "<object name='A' rect='bottomleft 90 40 10 5'/><object name='B' rect='bottomleft 90 40 110 5'/>"
        "<object name='C' rect='bottomleft 90 40 210 5'/></object>"
        "<object name='Group' rect='centre 200 200'><Image kind='Radial'/><Mask/>"
        "<object name='Cover' rect='fill'><Image colour='Go'/></object>"
        "<MaskedGroupAnimation mask='.' overlay='Cover' delayAppear='0.1' delayHide='0.1' speed='2'/></object>");
    auto place = [](const char* name) { return RectTransform::Of(Player::Find(name)).AnchoredPosition(); };
    auto& mask = Player::Find("Group").Get<Image>();
    auto& cover = Player::Find("Cover").Get<Image>();
    Player::Wait(1);
    for (const char* name : {"A", "B", "C"}) EXPECT_EQ(place(name).y, -35) << "waits below the edge";
    EXPECT_EQ(mask.fill, 0);
    EXPECT_EQ(cover.colour.a, 1);

    splash.HideImmidiately();
    Player::Wait(0.1f);
    EXPECT_GT(place("A").y, place("B").y);
    EXPECT_GT(place("B").y, place("C").y);
    Player::Wait(0.2f);
    EXPECT_EQ(place("A"), Vector2(10, 5));
    EXPECT_EQ(place("C"), Vector2(210, 5));
    EXPECT_GT(mask.fill, 0.2f);
    Player::Wait(0.5f);
    EXPECT_EQ(mask.fill, 1);
    EXPECT_EQ(cover.colour.a, 0);

    splash.ShowByType(SplashScreenType::BLACK);
    Player::Wait(0.8f);
    EXPECT_EQ(mask.fill, 0);
    // An overlay that goes at once leaves the group to be seen, although its delay to hide is longer.
    auto& group = Player::Find("Group").Get<MaskedGroupAnimation>();
    group.delayHide = 1;
    group.delayAppear = 0;
    splash.HideImmidiately();
    splash.ShowByType(SplashScreenType::BLACK);
    splash.HideImmidiately();
    Player::Wait(2);
    EXPECT_EQ(mask.fill, 1);
    // Switched on again without an overlay, the bar comes in at once.
    Player::Find("Bar").SetActive(false);
    root.Child(0).SetActive(true);
    EXPECT_EQ(place("A").y, -35);
    Player::Wait(0.4f);
    EXPECT_EQ(place("A").y, 5);
}
