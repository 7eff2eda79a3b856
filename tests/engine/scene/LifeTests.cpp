#include <gtest/gtest.h>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"

using namespace Engine;

namespace {

std::vector<std::string> story;

class Teller : public Component {
public:
    void OnCreated() override { Tell("created"); }
    void OnEnabled() override { Tell("enabled"); }
    void OnStart() override { Tell("started"); }
    void OnFixedStep() override { Tell("fixed"); }
    void OnFrame() override {
        Tell("frame");
        if (throws) throw std::runtime_error("in a frame");
    }
    std::function<void()> last;  // what its end does to others
    void OnLateFrame() override { Tell("late"); }
    void OnDisabled() override { Tell("disabled"); }
    void OnDestroyed() override {
        Tell("destroyed");
        if (last) last();
    }
    void Called() { Tell("called"); }
    void Tell(const std::string& what) { story.push_back(Name() + " " + what); }
    bool throws = false;
    TYPE_OF(Teller, Component)
};
FIELDS(Teller, throws)

std::unique_ptr<EventDispatcher> bus;

// Begins to listen at three places, and hears what its own end raises.
class Ear : public Component {
public:
    void OnCreated() override { Listen(*bus, "event", &Ear::FromCreated); }
    void OnEnabled() override {
        if (first) first();
        Listen(*bus, "event", &Ear::FromEnabled);
    }
    void Later() { Listen(*bus, "event", &Ear::FromLater); }
    void OnDisabled() override { bus->Dispatch("event"); }
    void OnDestroyed() override { bus->Dispatch("event"); }
    std::function<void()> first, then;
    TYPE_OF(Ear, Component)

private:
    void FromCreated() {
        story.push_back(Name() + " created");
        if (auto once = std::exchange(then, nullptr)) once();
    }
    void FromEnabled(const Event& event) { story.push_back(Name() + " enabled " + event.Type()); }
    void FromLater() { story.push_back(Name() + " later"); }
};
FIELDS(Ear)

// Ends another object when its own memory is freed, as clean-up guards do.
class Keeper : public Component {
public:
    ~Keeper() override {
        if (kept) kept->DestroyNow();
    }
    Ref<SceneObject> kept;
    TYPE_OF(Keeper, Component)
};
FIELDS(Keeper)

using Story = std::vector<std::string>;
Story Told() { return std::exchange(story, {}); }

class LifeTest : public testing::Test {
protected:
    void SetUp() override {
        Loop::Reset();
        story.clear();
    }
    void TearDown() override { Loop::Reset(); }
};

TEST_F(LifeTest, OneFrameKeepsItsOrder) {
    Teller& a = SceneObject::Make("a").Add<Teller>();
    EXPECT_EQ(Told(), (Story{"a created", "a enabled"}));
    a.Invoke(&Teller::Called, 0);
    EXPECT_EQ(Told(), Story{});
    Loop::Advance(0.04f);
    EXPECT_EQ(Told(), (Story{"a started", "a fixed", "a fixed", "a frame", "a called", "a late"}));
    Time::SetScale(0);
    Loop::Advance(0.04f);
    EXPECT_EQ(Told(), (Story{"a frame", "a late"}));
    Time::SetScale(1);
    Loop::Advance(60);
    EXPECT_FLOAT_EQ(Time::Delta(), 0.2f) << "a device that slept has no race to catch up";
}

TEST_F(LifeTest, OnlyRealChangesGiveCallbacks) {
    SceneObject& parent = SceneObject::Make("parent");
    SceneObject& child = SceneObject::Make("child", &parent);
    child.SetActive(false);
    Teller& teller = child.Add<Teller>();
    EXPECT_EQ(Told(), Story{});  // created with its first activation
    child.SetActive(true);
    EXPECT_EQ(Told(), (Story{"child created", "child enabled"}));
    parent.SetActive(false);
    child.SetActive(false);
    parent.SetActive(true);
    EXPECT_EQ(Told(), (Story{"child disabled"}));
    child.SetActive(true);
    teller.SetEnabled(false);
    teller.SetEnabled(false);
    EXPECT_EQ(Told(), (Story{"child enabled", "child disabled"}));
}

TEST_F(LifeTest, TwoWaysToDestroy) {
    SceneObject& parent = SceneObject::Make("parent");
    Ref<Teller> later = SceneObject::Make("later", &parent).Add<Teller>();
    Ref<Teller> now = SceneObject::Make("now", &parent).Add<Teller>();
    Hold<Teller> body = now.Get();
    Told();
    later->Object().Destroy();
    EXPECT_TRUE(later);
    EXPECT_EQ(parent.ChildCount(), 1);
    EXPECT_EQ(parent.Child(0).name, "now");
    EXPECT_EQ(Scenes::FindAll<Teller>().size(), 1u);
    now->Object().DestroyNow();
    EXPECT_EQ(Told(), (Story{"now disabled", "now destroyed"}));
    EXPECT_FALSE(now);
    EXPECT_THROW(now->Called(), NoneError);
    EXPECT_EQ(body->Name(), "now");
    Loop::Advance(0.01f);
    EXPECT_FALSE(later);
    EXPECT_EQ(Told(), (Story{"later started", "later frame", "later late", "later disabled", "later destroyed"}));
}

TEST_F(LifeTest, AFaultEndsOnlyItsOwnCall) {
    std::vector<std::string> faults;
    Log::SetPrinting(false);
    int callback =
        Log::AddCallback([&](const std::string& text, const std::string&, Log::Type) { faults.push_back(text); });
    SceneObject::Make("bad").Add<Teller>().throws = true;
    SceneObject::Make("good").Add<Teller>();
    Told();
    Loop::Advance(0.001f);
    EXPECT_EQ(Told(), (Story{"bad started", "good started", "bad frame", "good frame", "bad late", "good late"}));
    EXPECT_EQ(faults, Story{"in a frame"});
    Log::RemoveCallback(callback);
    Log::SetPrinting(true);
}

TEST_F(LifeTest, TimedCallsGoOnWhileDisabledAndEndWithTheComponent) {
    Teller& a = SceneObject::Make("a").Add<Teller>();
    a.InvokeRepeating(&Teller::Called, 0, 0.1f);
    a.SetEnabled(false);
    Told();
    for (int i = 0; i < 5; ++i) Loop::Advance(0.05f);
    EXPECT_EQ(Told(), (Story{"a called", "a called", "a called"}));
    a.CancelInvoke(&Teller::Called);
    Loop::Advance(0.1f);
    EXPECT_EQ(Told(), Story{});
}

TEST_F(LifeTest, PlacementSurvivesAnotherParent) {
    SceneObject& parent = SceneObject::Make("parent");
    parent.SetLocalPosition({1, 2, 3});
    parent.SetLocalEuler({0, 90, 0});
    parent.SetLocalScale(Vector3(2));
    SceneObject& child = SceneObject::Make("child");
    child.SetPosition({5, 5, 5});
    child.SetParent(&parent);
    EXPECT_NEAR(Distance(child.Position(), {5, 5, 5}), 0, 1e-5);
    parent.SetLocalPosition({2, 2, 3});
    EXPECT_NEAR(Distance(child.Position(), {6, 5, 5}), 0, 1e-5);
    // Turning by 90 degrees about y brings forward to the right.
    EXPECT_NEAR(Distance(parent.ForwardAxis(), Right), 0, 1e-5);
    EXPECT_THROW(parent.SetParent(&child), RangeError);
}

}  // namespace

TEST_F(LifeTest, TheEndOfOneMayBeTheEndOfAllAroundIt) {
    Scene& scene = Scenes::Add("Place");
    SceneObject& root = SceneObject::MakeIn(scene, "root");
    SceneObject& child = SceneObject::Make("child", &root);
    root.Add<Teller>().last = [&] { Scenes::Unload(scene); };
    child.Add<Teller>().last = [&] { root.DestroyNow(); };
    Ref<Teller> own = child.Add<Teller>();
    own->last = [&] { child.DestroyNow(); };
    Told();
    Destroy(*own);
    Loop::Advance(0.01f);
    Story ends;
    for (auto& line : Told())
        if (line.ends_with("destroyed")) ends.push_back(line);
    EXPECT_EQ(ends, (Story{"child destroyed", "child destroyed", "root destroyed"}));  // each one once
    EXPECT_FALSE(own);
    EXPECT_FALSE(Scenes::IsLoaded("Place"));

    Scene& again = Scenes::Add("Place");
    SceneObject::MakeIn(again, "root").Add<Teller>().last = [&] { Scenes::Unload(again); };
    Scenes::Unload(again);
    EXPECT_FALSE(Scenes::IsLoaded("Place"));
}

TEST_F(LifeTest, WhatEndsWithTheMemoryOfAnotherIsCalledNoMore) {
    Keeper& keeper = SceneObject::Make("keeper").Add<Keeper>();
    keeper.kept = SceneObject::Make("kept").Add<Teller>().Object();
    keeper.Object().DestroyNow();
    Loop::Advance(0.01f);
    EXPECT_EQ(Told().back(), "kept destroyed");
    Loop::Advance(0.01f);
    EXPECT_EQ(Told(), Story{});
}

TEST_F(LifeTest, AnObjectStaysWhereItIsWhenTheNewParentIsGone) {
    SceneObject &object = SceneObject::Make("object"), &gone = SceneObject::Make("gone");
    gone.DestroyNow();
    EXPECT_THROW(object.SetParent(&gone), NoneError);
    gone.MoveToLast();  // a handler may go on for a few lines after the end of its object
    EXPECT_EQ(Scenes::Active().Roots(), std::vector<SceneObject*>{&object});
}

TEST_F(LifeTest, ListeningEndsWithThePhaseThatBeganIt) {
    bus = std::make_unique<EventDispatcher>();
    Ear& ear = SceneObject::Make("a").Add<Ear>();
    ear.Later();
    bus->Dispatch("event");
    EXPECT_EQ(Told(), (Story{"a created", "a enabled event", "a later"}));
    ear.SetEnabled(false);
    EXPECT_EQ(Told(), (Story{"a created", "a later"}));
    ear.SetEnabled(true);
    bus->Dispatch("event");
    EXPECT_EQ(Told(), (Story{"a created", "a later", "a enabled event"}));
    ear.SetEnabled(false);
    ear.first = [&] { ear.SetEnabled(false); };  // and then begins to listen all the same
    Told();
    ear.SetEnabled(true);
    bus->Dispatch("event");
    EXPECT_EQ(Told(), (Story{"a created", "a later", "a created", "a later"}));
    ear.Object().DestroyNow();
    EXPECT_EQ(Told(), Story{});
}

TEST_F(LifeTest, ListenersAndDispatchersEndInAnyOrder) {
    bus = std::make_unique<EventDispatcher>();
    Ear &a = SceneObject::Make("a").Add<Ear>(), &b = SceneObject::Make("b").Add<Ear>();
    a.then = [&] {
        b.Object().DestroyNow();  // while the event is on its way to it
        Told();
    };
    bus->Dispatch("event");
    EXPECT_EQ(Told(), Story{"a enabled event"});
    bus = std::make_unique<EventDispatcher>();
    a.SetEnabled(false);
    a.SetEnabled(true);
    bus->Dispatch("event");
    EXPECT_EQ(Told(), Story{"a enabled event"});
    a.Object().DestroyNow();
    EXPECT_EQ(Told(), Story{});
}
