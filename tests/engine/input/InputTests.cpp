#include "engine/input/Input.h"

#include <SDL.h>
#include <gmock/gmock.h>

#include <csignal>

#include "engine/draw/Window.h"
#include "engine/input/Device.h"
#include "engine/input/Player.h"
#include "engine/input/SystemEvents.h"
#include "engine/input/Touches.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/PointerRouter.h"
#include "engine/ui/RectTransform.h"

using namespace Engine;
using Did = InputEvent::Kind;

namespace {

class InputTests : public testing::Test {
protected:
    InputTests() { Input::Reset(); }
    ~InputTests() override {
        Loop::Reset();
        Input::Reset();
    }
    static void Frame() { Loop::Advance(0.02f); }
    static std::string Phases() {
        std::string text;
        for (const Touch& touch : Touches::All())
            text += std::to_string(touch.finger) + "BMSEC"[static_cast<int>(touch.phase)] + " ";
        return text;
    }
};

class Witness : public Component {
public:
    static inline std::string heard;
    void OnPause(bool paused) override { heard += paused ? "pause " : "resume "; }
    void OnQuit() override { heard += "quit "; }
    TYPE_OF(Witness, Component)
};
FIELDS(Witness)

class Driver : public Component {
public:
    bool isAsked = false;
    int seen = 0;
    void OnFrame() override { seen += isAsked; }
    TYPE_OF(Driver, Component)
};
FIELDS(Driver)

}  // namespace

TEST_F(InputTests, EveryFingerBeginsAndEndsHoweverShortItWas) {
    Input::Inject({.kind = Did::FingerDown, .finger = 771, .position = {10, 20}});
    Input::Inject({.kind = Did::FingerUp, .finger = 771, .position = {10, 20}});
    Input::Inject({.kind = Did::FingerDown, .finger = 771, .position = {50, 20}});  // a quick second tap
    Frame();
    EXPECT_EQ(Phases(), "0B 1B ");
    Input::Inject({.kind = Did::FingerMove, .finger = 771, .position = {53, 24}});
    Frame();
    EXPECT_EQ(Phases(), "0E 1M ");
    EXPECT_EQ(Touches::All()[1].delta, Vector2(3, 4));
    Frame();
    EXPECT_EQ(Phases(), "1S ");
    Input::Inject({.kind = Did::FingerCancel, .finger = 771, .position = {53, 24}});
    Frame();
    EXPECT_EQ(Phases(), "1C ");
    Frame();
    EXPECT_EQ(Phases(), "");
}

TEST_F(InputTests, MoreFingersThanTheGameKnowsAreLeftAlone) {
    for (int i = 0; i < 15; ++i) Input::Inject({.kind = Did::FingerDown, .finger = 100 + i});
    Frame();
    EXPECT_EQ(Touches::Count(), Touches::Most);
    Input::Inject({.kind = Did::Hide});
    Frame();
    EXPECT_THAT(Phases(), testing::Not(testing::ContainsRegex("[BMS]")));
    Frame();
    EXPECT_EQ(Touches::Count(), 0);
}

TEST_F(InputTests, TheMouseIsAFingerAndItsWheelTwo) {
    Input::Inject({.kind = Did::MouseMove, .position = {300, 300}});
    Frame();
    EXPECT_EQ(Touches::Count(), 0);
    EXPECT_FALSE(Keys::AnyHeld());
    Input::Inject({.kind = Did::MouseDown, .position = {300, 300}});
    Frame();
    EXPECT_EQ(Phases(), "0B ");
    EXPECT_TRUE(Keys::AnyHeld() && Keys::AnyWentDown());
    Input::Inject({.kind = Did::MouseUp, .position = {300, 300}});
    Frame(), Frame();
    ASSERT_EQ(Touches::Count(), 0);

    float spread = 1, turned = 0;
    auto turn = [&](float notches) {
        Input::Inject({.kind = Did::Wheel, .notches = {0, notches}});
        for (int i = 0; i < 40; ++i) {
            Frame();
            EXPECT_EQ(Keys::AnyHeld(), Keys::IsHeld(Key::Shift)) << "whoever waits for any key means no wheel";
            if (Touches::Count() != 2 || Touches::All()[0].phase != TouchPhase::Moved) continue;
            const Touch &a = Touches::All()[0], &b = Touches::All()[1];
            Vector2 now = b.position - a.position, before = now - b.delta + a.delta;
            spread *= Length(now) / Length(before);
            turned += (std::atan2(now.y, now.x) - std::atan2(before.y, before.x)) * RadiansToDegrees;
        }
        EXPECT_EQ(Touches::Count(), 0);
    };
    turn(1);
    EXPECT_NEAR(spread, 1.2f, 0.001f);
    turn(-1);
    EXPECT_NEAR(spread, 1, 0.001f);
    // Further than two fingers reach: they are put down again. The second wheel spins freely.
    for (float notches : {10.f, 20.f}) {
        turn(notches);
        EXPECT_GT(spread, 6);
        turn(-notches);
        EXPECT_NEAR(spread, 1, 0.001f) << "turned back, all is as large as before";
    }
    EXPECT_NEAR(turned, 0, 0.01f);
    Input::Inject({.kind = Did::KeyDown, .key = Key::Shift});
    turn(5);
    EXPECT_NEAR(spread, 1, 0.001f);
    EXPECT_NEAR(turned, 30, 0.1f);

    // Nothing can be dragged as long as they lie there.
    Input::Inject({.kind = Did::Wheel, .notches = {0, 4}});
    int frames = 0;
    do Loop::Advance(0.1f);
    while (Touches::Count() > 0 && ++frames < 20);
    EXPECT_LT(frames, 5) << "a slow device draws few of them";
}

TEST_F(InputTests, KeysGoDownOnceAndBelongToATextFieldWhileItIsWritten) {
    Input::Inject({.kind = Did::KeyDown, .key = Key::Left});
    Input::Inject({.kind = Did::KeyDown, .key = Key::G});
    Input::Inject({.kind = Did::KeyUp, .key = Key::G});
    Frame();
    EXPECT_TRUE(Keys::WentDown(Key::Left) && Keys::IsHeld(Key::Left) && !Keys::WentUp(Key::Left));
    EXPECT_TRUE(Keys::WentDown(Key::G) && Keys::IsHeld(Key::G) && Keys::WentUp(Key::G)) << "a quick tap";
    Input::Inject({.kind = Did::KeyDown, .key = Key::Left, .repeated = true});
    Frame();
    EXPECT_TRUE(!Keys::WentDown(Key::Left) && Keys::IsHeld(Key::Left));
    EXPECT_FALSE(Keys::IsHeld(Key::G));

    SceneObject& canvas = SceneObject::Make("Canvas");
    canvas.Add<Canvas>();
    auto& field = SceneObject::Make("Field", &canvas).Add<InputField>();
    PointerRouter::Select(&field.Object());
    Device::SetClipboard("12");
    Input::Inject({.kind = Did::Text, .text = "Жa"});
    Input::Inject({.kind = Did::KeyDown, .key = Key::Backspace});
    Input::Inject({.kind = Did::KeyDown, .key = Key::Control});
    Input::Inject({.kind = Did::KeyDown, .key = Key::V});
    Input::Inject({.kind = Did::Text, .text = "м"});  // a Russian keyboard
    Frame();
    EXPECT_EQ(field.text, "Ж12");
    EXPECT_FALSE(Keys::WentDown(Key::Backspace) || Keys::WentDown(Key::V));
    Input::Inject({.kind = Did::KeyDown, .key = Key::A});
    Input::Inject({.kind = Did::KeyUp, .key = Key::Control});
    Input::Inject({.kind = Did::Text, .text = "34"});
    Frame(), Frame();
    EXPECT_EQ(field.text, "34");
}

TEST_F(InputTests, TheLoopHearsOfPauseAndQuitOnlyOnceAndAfterWhatWasWritten) {
    auto& witness = SceneObject::Make("Witness").Add<Witness>();
    auto& field = witness.Object().Add<InputField>();
    field.ended.Add(Ref<Component>(&witness), [](ValueRef) { Witness::heard += "name "; });
    PointerRouter::Select(&field.Object());
    Witness::heard.clear();
    for (Did kind : {Did::Show, Did::Hide, Did::Hide, Did::Show, Did::Quit}) Input::Inject({.kind = kind});
    Frame();
    EXPECT_EQ(Witness::heard, "pause resume name quit ");
    EXPECT_TRUE(Loop::Quitting());
}

TEST_F(InputTests, WhatIsLetGoWhileNobodyLooksIsNotHeld) {
    SceneObject& canvas = SceneObject::Make("Canvas");
    canvas.Add<Canvas>();
    auto& button = SceneObject::Make("Button", &canvas).Add<Button>();
    const Vector2 place{300, 300};
    Input::Inject({.kind = Did::MouseDown, .position = place, .button = PointerButton::Right});
    Input::Inject({.kind = Did::KeyDown, .key = Key::Left});
    for (Did kind : {Did::Hide, Did::Show}) Input::Inject({.kind = kind});
    Input::Inject({.kind = Did::MouseDown, .position = place});
    Frame();
    EXPECT_TRUE(button.IsHeld());
    Frame();
    EXPECT_FALSE(Keys::IsHeld(Key::Left));
}

TEST_F(InputTests, WhoLooksOnceAFrameSeesAShortTapOnce) {
    SceneObject& canvas = SceneObject::Make("Canvas");
    canvas.Add<Canvas>();
    auto& driver = SceneObject::Make("Driver").Add<Driver>();  // made before the pedal, as cars are
    auto& pedal = SceneObject::Make("Pedal", &canvas).Add<HeldButton>();
    pedal.down.Add(&pedal, [&](ValueRef) { driver.isAsked = true; });
    pedal.up.Add(&pedal, [&](ValueRef) { driver.isAsked = false; });
    for (Did kind : {Did::MouseDown, Did::MouseUp}) Input::Inject({.kind = kind, .position = {300, 300}});
    for (int i = 0; i < 4; ++i) Frame();
    EXPECT_EQ(driver.seen, 1);
}

TEST_F(InputTests, WhoeverWokeTheDeviceIsNotBackYet) {
    Window::EnsureOpen();
    auto heard = [](double secondsAsleep) {
        std::vector<InputEvent> events;
        SystemEvents::Collect(events, secondsAsleep);
        std::vector<Did> kinds;
        for (const InputEvent& event : events)
            if (event.kind == Did::Hide || event.kind == Did::Show) kinds.push_back(event.kind);
        return kinds;
    };
    const double before = Device::SecondsAsleep();  // or the frame below hears of all that it ever slept
    heard(before);
    EXPECT_THAT(heard(before + 0.01), testing::IsEmpty()) << "the clocks are read one after the other";
    EXPECT_THAT(heard(before + 30), testing::ElementsAre(Did::Hide, Did::Show));
    EXPECT_THAT(heard(before + 30), testing::IsEmpty());
    Input::Inject({.kind = Did::Hide});
    Frame();
    heard(before);
    EXPECT_THAT(heard(before + 30), testing::IsEmpty()) << "a minimised game would go on, with its music";
}

TEST_F(InputTests, TheEndOfTheTerminalEndsTheGameAsAClosedWindowDoes) {
    Window::EnsureOpen();
    Frame();
    SceneObject::Make("Witness").Add<Witness>();
    Witness::heard.clear();
    std::raise(SIGPIPE);
    std::raise(SIGHUP);
    Frame();
    EXPECT_EQ(Witness::heard, "quit ");
}

TEST_F(InputTests, APlayerFindsTheOneOfSeveralThatHasTheRestOfItsName) {
    SceneObject::Make("Card", &SceneObject::Make("Card"));
    SceneObject& close = SceneObject::Make("Close", &SceneObject::Make("Card"));
    EXPECT_EQ(&Player::Find("Card/Close"), &close);
    EXPECT_FALSE(Player::Sees("Card/Card/Close"));
}

// What the system says of the window goes the same road.
TEST_F(InputTests, EventsOfTheSystemArriveInPixelsFromBelow) {
    Window::EnsureOpen();
    Frame();
    SDL_Event event{};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = 100, event.button.y = 0;
    SDL_PushEvent(&event);
    event = {};
    event.type = SDL_KEYDOWN;
    event.key.keysym = {SDL_SCANCODE_KP_6, SDLK_KP_6, 0, 0};
    SDL_PushEvent(&event);
    event.key.keysym = {SDL_SCANCODE_Q, SDLK_a, 0, 0};  // a French keyboard
    SDL_PushEvent(&event);
    event.key.keysym = {SDL_SCANCODE_V, 0x43C, 0, 0};  // a Russian one: whoever holds control pastes
    SDL_PushEvent(&event);
    event.key.keysym = {SDL_SCANCODE_SEMICOLON, 0x436, 0, 0};
    SDL_PushEvent(&event);
    event.key.keysym = {SDL_SCANCODE_VOLUMEUP, SDLK_VOLUMEUP, 0, 0};  // belongs to the device
    SDL_PushEvent(&event);
    event.key.keysym = {SDL_SCANCODE_LALT, SDLK_LALT, 0, 0};  // Alt+Tab isn't meant for the game
    SDL_PushEvent(&event);
    event.key.keysym = {SDL_SCANCODE_RETURN, SDLK_RETURN, KMOD_LALT, 0};  // nor is this
    SDL_PushEvent(&event);
    Frame();
    ASSERT_EQ(Touches::Count(), 1);
    EXPECT_EQ(Touches::All()[0].position, Vector2(100, Window::Height() - 1));
    EXPECT_TRUE(Keys::IsHeld(Key::Keypad6) && Keys::IsHeld(Key::A) && !Keys::IsHeld(Key::Q));
    EXPECT_TRUE(Keys::IsHeld(Key::V) && Keys::IsHeld(Key::Other) && !Keys::IsHeld(Key::Return));
    event = {};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    SDL_PushEvent(&event);
    Frame(), Frame();
    EXPECT_FALSE(Keys::AnyHeld()) << "over another window nobody tells that they are let go";
}

TEST_F(InputTests, AGamepadSteersAndLetsGoWhenItIsPulledOutOrAnotherOneComes) {
    Window::EnsureOpen();
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");  // an offscreen window is never in front
    Frame();                                                      // opens the devices
    auto plugIn = [] {
        int device = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                               SDL_CONTROLLER_BUTTON_MAX, 0);
        EXPECT_GE(device, 0) << SDL_GetError();
        Frame(), Frame();
        EXPECT_EQ(Input::Stick(), Vector2(0, 0));
        EXPECT_FALSE(Keys::AnyHeld());
        return device;
    };
    auto hold = [](SDL_Joystick* pad) {
        SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTX, 32767);
        SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTY, 2000);  // as good as at rest
        SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, 1);
        Frame(), Frame();
        EXPECT_EQ(Input::Stick(), Vector2(1, 0));
        EXPECT_TRUE(Keys::IsHeld(Key::PadA) && !Keys::IsHeld(Key::PadB));
        EXPECT_EQ(Input::Means(), InputMeans::Gamepad);
    };
    int first = plugIn();
    SDL_Joystick* pad = SDL_JoystickOpen(first);
    hold(pad);
    int second = plugIn();
    SDL_Joystick* other = SDL_JoystickOpen(second);
    hold(other);
    SDL_JoystickClose(other);
    SDL_JoystickDetachVirtual(second);
    SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTX, 0);
    SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, 0);
    Frame(), Frame();
    EXPECT_EQ(Input::Stick(), Vector2(0, 0));
    EXPECT_FALSE(Keys::AnyHeld());
    hold(pad);  // the one that is left goes on
    SDL_JoystickClose(pad);
    SDL_JoystickDetachVirtual(first);
    Frame(), Frame();
    EXPECT_NE(Input::Means(), InputMeans::Gamepad) << "hints would go on naming its buttons";
}

TEST_F(InputTests, ADeviceHeldLowerOnTheRightTiltsToTheRight) {
    Window::EnsureOpen();
    Frame();
    SDL_Event event{};
    event.type = SDL_SENSORUPDATE;
    // Sensors feel what holds the device up, along the edges that it was built with. Some versions of SDL call a
    // desktop "landscape": that is a phone whose right edge is up.
    const bool isTurned = SDL_GetDisplayOrientation(0) == SDL_ORIENTATION_LANDSCAPE;
    event.sensor.data[0] = SDL_STANDARD_GRAVITY * (isTurned ? 0.866f : -0.5f);
    event.sensor.data[1] = SDL_STANDARD_GRAVITY * (isTurned ? 0.5f : 0.866f);
    std::vector<InputEvent> events;  // not by SDL's queue: some versions drop the values of a pushed one
    SystemEvents::Translate(event, events);
    for (const InputEvent& one : events) Input::Inject(one);
    Frame();
    EXPECT_NEAR(Distance(Input::Tilt(), {0.5f, -0.866f, 0}), 0, 0.01f);
}

TEST(DeviceTests, OnlyWebAddressesAreOpened) {
    for (const char* address : {"file:///etc/passwd", "/bin/sh", "javascript:1", ""})
        EXPECT_FALSE(Device::OpenUrl(address)) << address;
    EXPECT_EQ(Device::Id().size(), 32u);
    EXPECT_THAT(Device::ApplicationVersion(), testing::MatchesRegex("[0-9]+\\.[0-9]+\\.[0-9]+"));
    EXPECT_THAT(Device::SystemLanguage(), testing::AnyOf(10, 30));
}
