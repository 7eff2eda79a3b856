/*
 * Tests the small services that game code is built on: event dispatch, first settings, singletons,
 * timed coroutines and components that remove their own object. The event tests work on local
 * dispatchers and need no scene. Tests on the fixture build scene objects and move time by hand
 * with the loop, so each expected value follows from the step size. Loop and time scale are
 * global, so the fixture resets them after each test.
 */
#include <gmock/gmock.h>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/Loop.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/SettingsManager.h"
#include "game/frame/Singleton.h"

using namespace Game;
using testing::ElementsAre;

namespace {

class Listener : public Living {
public:
    std::string* heard;
    char sign;
    std::function<void()> then;
    Listener(std::string& heard, char sign) : heard(&heard), sign(sign) {}
    void Hear() {
        *heard += sign;
        // The action is taken out before it runs, so a nested dispatch that reaches this listener
        // again cannot repeat it, and it stays cleared even if it throws.
        if (auto once = std::exchange(then, nullptr)) once();
    }
    // Handlers are compared by what they hold, so a new one made here can remove one added
    // earlier.
    EventHandler Handler() { return {this, &Listener::Hear}; }
};

class SomeManager : public Singleton<SomeManager> {
    TYPE_OF(SomeManager, Component)
};
FIELDS(SomeManager)

class Holder : public Component {
    TYPE_OF(Holder, Component)
};
FIELDS(Holder)

class FrameTest : public testing::Test {
protected:
    void SetUp() override { Loop::Reset(); }
    void TearDown() override {
        // Tests pause the game, and a failed assertion could leave it paused for the next one.
        Time::SetScale(1);
        Loop::Reset();
    }
};

}  // namespace

TEST(EventBus, DeliversToTheListenersOfTheMomentItBegan) {
    EventDispatcher bus, other;
    std::string heard;
    Listener a(heard, 'a'), b(heard, 'b'), c(heard, 'c'), d(heard, 'd');
    auto raise = [&] {
        heard.clear();
        bus.Dispatch("x");
        return heard;
    };
    EXPECT_EQ(raise(), "");
    for (Listener* one : {&a, &b, &c}) bus.AddListener("x", one->Handler());
    other.AddListener("x", d.Handler());
    EXPECT_EQ(raise(), "abc");
    a.then = [&] {
        bus.RemoveListener("x", c.Handler());
        bus.AddListener("x", d.Handler());
        bus.Dispatch("x");  // a nested one runs to its end first
    };
    // The outer round writes "a", the nested one "abd" with the changed list, then the outer goes
    // on with "bc". It still tells c, already removed, and skips d, just added.
    EXPECT_EQ(raise(), "aabdbc");
    EXPECT_EQ(raise(), "abd");
    b.then = [] { throw FormatError("b fails"); };
    EXPECT_THROW(raise(), FormatError);
    // The exception reaches the caller and ends the round, so d hears nothing. The list itself
    // stays usable.
    EXPECT_EQ(heard, "ab");
    bus.AddListener("x", a.Handler());
    EXPECT_EQ(raise(), "abda");
    // A listener added twice is told twice. Removal takes out one entry, the later one: dropping
    // the first would leave "bda".
    bus.RemoveListener("x", a.Handler());
    bus.RemoveListener("x", c.Handler());  // not there
    bus.RemoveListener("y", a.Handler());
    EXPECT_EQ(raise(), "abd");
}

TEST(FreshSettings, GoByTheMachineAndNotByTheWindow) {
    struct {
        SettingsManager::Machine machine;
        ShaderDetailsType details;
        int frameRate;
    } cases[] = {{{1920, true}, ShaderDetailsType::Best, 999},
                 {{1280, true}, ShaderDetailsType::Simple, 30},
                 {{1920, false}, ShaderDetailsType::Simple, 60}};
    // A narrow display or a missing GPU is each enough for simple shaders, but the frame rates
    // differ: 30 for the first, 60 for the second. A failure prints width and flag joined, as
    // 19201 for 1920 with a GPU.
    for (auto& [machine, details, frameRate] : cases) {
        GameSettings fresh = SettingsManager::FreshSettings(machine);
        EXPECT_EQ(fresh.ShaderDetails, details) << machine.displayWidth << machine.hasGpu;
        EXPECT_EQ(fresh.TargetFrameRate, frameRate) << machine.displayWidth << machine.hasGpu;
    }
}

TEST_F(FrameTest, SingletonsAreFoundAgainAfterASceneChange) {
    std::vector<std::string> warnings;
    int callback = Log::AddCallback([&](auto& text, auto&, Log::Type) { warnings.push_back(text); });
    // Printing is off for the expected warning, while callbacks still receive it. Just one
    // arrives, so IsInstantiated asks without warning and Instance warns.
    Log::SetPrinting(false);
    EXPECT_FALSE(SomeManager::IsInstantiated());
    EXPECT_EQ(SomeManager::Instance(), nullptr);
    Log::SetPrinting(true);
    // The callback refers to a local vector, so it must go before the test ends.
    Log::RemoveCallback(callback);
    EXPECT_THAT(warnings, ElementsAre("No SomeManager instance set"));
    auto& first = SceneObject::Make("first").Add<SomeManager>();
    EXPECT_TRUE(SomeManager::IsInstantiated());
    first.Object().DestroyNow();
    EXPECT_FALSE(SomeManager::IsInstantiated());
    auto& second = SceneObject::Make("second").Add<SomeManager>();
    // The second manager has to be found, not a pointer kept from the destroyed first.
    EXPECT_EQ(SomeManager::Instance(), &second);
}

TEST_F(FrameTest, ActionsAreToldTheShareOfTheirTime) {
    auto& holder = SceneObject::Make("holder").Add<Holder>();
    std::vector<float> shares;
    auto note = [&](float share) { shares.push_back(share); };
    CoroutineUtils::Start(CoroutineUtils::DoWithUpdate(0, note), &holder);
    // With no duration the action is called once, at the start, with the full share, and no frame
    // is needed.
    EXPECT_THAT(shares, ElementsAre(1));
    shares.clear();
    auto started = CoroutineUtils::Start(CoroutineUtils::DoWithUpdate(0.5f, note), &holder);
    Loop::Advance(0.125f, 3);
    Time::SetScale(0);
    Loop::Advance(0.125f);
    // Starting reports 0 at once, then each 0.125 s step adds a quarter of the 0.5 s. The paused
    // frame still calls the action, with 0.75 again. These fractions are exact in binary, so they
    // can be compared without a tolerance.
    EXPECT_THAT(shares, ElementsAre(0, 0.25f, 0.5f, 0.75f, 0.75f));
    Time::SetScale(1);
    Loop::Advance(0.125f);
    EXPECT_EQ(shares.back(), 1);
    EXPECT_TRUE(started.Done());
}

TEST_F(FrameTest, RealTimeGoesOnWhileTheGameIsPaused) {
    auto& holder = SceneObject::Make("holder").Add<Holder>();
    Time::SetScale(0);
    bool done = false;
    CoroutineUtils::Start(CoroutineUtils::Then(CoroutineUtils::WaitForRealTime(2), [&] { done = true; }), &holder);
    Loop::Advance(0.5f, 3);
    EXPECT_FALSE(done);
    // Three steps reach 1.5 s and five reach 2.5 s, so the wait of 2 s ends in between even with
    // the game time stopped.
    Loop::Advance(0.5f, 2);
    EXPECT_TRUE(done);
    EXPECT_FALSE(CoroutineUtils::Start(CoroutineUtils::WaitForRealTime(2)));  // there is no UI root
}

TEST_F(FrameTest, ObjectsCanPutThemselvesAway) {
    auto& lasting = SceneObject::Make("lasting");
    lasting.Add<SelfDisabled>().lifetime = 1;
    // A Ref turns false once its object is destroyed, where a plain reference would dangle. The
    // lasting object is just deactivated, so a reference will do there.
    Ref<SceneObject> passing = SceneObject::Make("passing");
    passing->Add<DestroySelfOnLoad>();
    lasting.SetActive(false);
    lasting.SetActive(true);  // counts anew, now with its own time
    Loop::Advance(0.25f, 3);
    EXPECT_FALSE(passing);
    EXPECT_TRUE(lasting.IsActive());
    // After 0.75 s the lasting object was still active; six steps make 1.5 s, past its lifetime of
    // 1 s.
    Loop::Advance(0.25f, 3);
    EXPECT_FALSE(lasting.IsActive());
}
