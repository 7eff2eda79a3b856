#include <gtest/gtest.h>

#include "engine/core/Errors.h"
#include "engine/physics/Collider.h"
#include "engine/physics/LayerTable.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"

using namespace Engine;

namespace {

using Story = std::vector<std::string>;
Story story;
Story Told() { return std::exchange(story, {}); }

class Feeler : public Component {
public:
    void OnContactEnter(const Contact& contact) override {
        Tell(" meets ", contact);
        if (switchesOff) contact.other.Object().SetActive(false);
    }
    void OnContactStay(const Contact&) override { ++stays; }
    void OnContactExit(const Contact& contact) override { Tell(" leaves ", contact); }
    void Tell(const char* what, const Contact& contact) {
        story.push_back(Name() + what + contact.other.Name() + " with " + contact.own.Name());
    }
    bool switchesOff = false;
    int stays = 0;
    TYPE_OF(Feeler, Component)
};
FIELDS(Feeler)

class ContactTest : public testing::Test {
protected:
    void SetUp() override { Loop::Reset(), story.clear(); }
    void TearDown() override { Loop::Reset(); }

    static SceneObject& Box(const std::string& name, const char* layer, Vector3 at, Vector3 size = Vector3(1),
                            SceneObject* parent = nullptr) {
        SceneObject& object = SceneObject::Make(name, parent);
        object.layer = LayerTable::Number(layer);
        object.SetPosition(at);
        auto& box = object.Add<BoxCollider>();
        box.size = size;
        box.isTrigger = true;
        return object;
    }
    // A car: the body, its hull on "Cars" and one side box on "CarColliders".
    static SceneObject& Car(const std::string& name, Vector3 at) {
        SceneObject& car = SceneObject::Make(name);
        car.SetPosition(at);
        car.Add<RigidBody>();
        car.Add<Feeler>();
        Box(name + ".hull", "Cars", at, {2, 1, 4}, &car);
        Box(name + ".front", "CarColliders", at + Vector3(0, 0, 2), {2, 1, 0.2f}, &car);
        return car;
    }
    static void Step(int steps = 1) {
        for (int i = 0; i < steps; ++i) Loop::Advance(0.02f);
    }
};

TEST_F(ContactTest, ACarMeetsATriggerOnceAndLeavesItOnce) {
    SceneObject& car = Car("car", {0, 0, -5});
    SceneObject& finish = Box("finish", "Triggers", {0, 0, 0}, {10, 4, 2});
    finish.Add<Feeler>();
    Box("lamp", "Triggers", {0, 0, 0});  // things without a body leave each other alone
    Step();
    EXPECT_EQ(Told(), Story{});
    car.SetPosition({0, 0, -2});
    Step(3);
    EXPECT_EQ(Told(), (Story{"car meets finish with car.hull", "finish meets car.hull with finish",
                             "car meets lamp with car.hull"}));
    EXPECT_EQ(car.Get<Feeler>().stays, 4);
    car.SetPosition({0, 0, 20});
    Step();
    EXPECT_EQ(Told(), (Story{"car leaves finish with car.hull", "finish leaves car.hull with finish",
                             "car leaves lamp with car.hull"}));
}

TEST_F(ContactTest, WhatIsSwitchedOffFeelsNothingAndIsNotLeft) {
    SceneObject& car = Car("car", {0, 0, 0});
    car.Get<Feeler>().switchesOff = true;
    SceneObject& prize = Box("prize", "Triggers", {0, 0, 0});
    prize.Add<Feeler>();
    Step(2);
    EXPECT_EQ(Told(), Story{"car meets prize with car.hull"});
    prize.SetActive(true);
    car.Get<Feeler>().SetEnabled(false);
    Step();
    EXPECT_EQ(Told(), Story{"prize meets car.hull with prize"});
    prize.DestroyNow();
    Step();
    EXPECT_EQ(Told(), Story{});
}

TEST_F(ContactTest, SideBoxesMeetWallsAndOtherCars) {
    auto wall = New<Mesh>();
    wall->vertices = {{3, -2, -50}, {3, 2, -50}, {3, 2, 50}, {3, -2, 50}};
    wall->triangles = {0, 1, 2, 0, 2, 3};
    wall->Changed();
    SceneObject& border = SceneObject::Make("wall");
    border.layer = LayerTable::Number("TrackBorder");
    border.tag = "RoadZaborRight";
    border.Add<MeshCollider>().mesh = wall;
    SceneObject& car = Car("car", {0, 0, 0});
    Car("rival", {0, 0, 4.1f}).FindChild("rival.front")->SetPosition({0, 0, 2.1f});
    Step();
    EXPECT_EQ(Told(), (Story{"car meets rival.front with car.front", "rival meets car.front with rival.front"}));

    auto hit = Physics::Cast({0, 0, 0}, {2, 0, 0}, 25, LayerTable::Mask("TrackBorder"));
    ASSERT_TRUE(hit);
    EXPECT_NEAR(hit->distance, 3, 1e-4);
    EXPECT_EQ(hit->collider.Object().tag, "RoadZaborRight");
    EXPECT_FALSE(Physics::Cast({0, 0, 0}, {1, 0, 0}, 2.9f, LayerTable::Mask("TrackBorder")));
    EXPECT_FALSE(Physics::Cast({0, 0, 0}, {1, 0, 0}, 25, LayerTable::Mask("Obstacles")));
    EXPECT_FALSE(Physics::Cast({0, 0, 0}, {0, 0, 0}, 25));

    car.SetPosition({2.5f, 0, 0});  // seen by a ray at once, by the contacts with the next step
    EXPECT_NEAR(Physics::Cast({-5, 0, 0}, Right, 25, LayerTable::Mask("Cars"))->distance, 6.5f, 1e-4);
    Step();
    EXPECT_EQ(Told(), (Story{"car leaves rival.front with car.front", "rival leaves car.front with rival.front",
                             "car meets wall with car.front"}));
}

TEST_F(ContactTest, LooseBodiesFallRestAndArePushed) {
    auto solid = [](SceneObject& object) -> SceneObject& {
        object.Get<BoxCollider>().isTrigger = false;
        return object;
    };
    solid(Box("ground", "TrackObjects", {0, -1, 0}, {100, 2, 100}));
    SceneObject& cone = solid(Box("cone", "TrackObjects", {1, 3, 0}, {0.4f, 0.8f, 0.4f}));
    cone.SetLocalEuler({0, 30, 0});
    auto& body = cone.Add<RigidBody>();
    body.isKinematic = false;
    cone.Add<Feeler>();
    Step(150);
    EXPECT_NEAR(Distance(cone.Position(), {1, 0.4f, 0}), 0, 0.02f);
    EXPECT_NEAR(cone.LocalEuler().y, 30, 1);
    EXPECT_EQ(Told(), Story{"cone meets ground with cone"});
    body.AddImpulse({0, 10, 10});
    EXPECT_NEAR(body.Velocity().z, 10, 1e-3);
    Step(150);
    EXPECT_GT(cone.Position().z, 5);
    EXPECT_GT(cone.Position().y, 0.1f);
    cone.SetPosition({0, 0.4f, 0});  // put back: it stands where it was put
    Step(10);
    EXPECT_NEAR(cone.Position().z, 0, 0.01f);
}

TEST_F(ContactTest, LooseBodiesAreSeenBetweenTheirSteps) {
    SceneObject& ball = Box("ball", "TrackObjects", {0, 0, 0});
    ball.Get<BoxCollider>().isTrigger = false;
    auto& body = ball.Add<RigidBody>();
    body.isKinematic = body.useGravity = false;
    body.AddImpulse({0, 0, 12});
    Step(2);
    for (int i = 0; i < 20; ++i) {
        float before = ball.Position().z;
        Loop::Advance(1 / 60.f);
        EXPECT_NEAR(ball.Position().z - before, 0.2f, 0.001f);
    }
    EXPECT_NEAR(body.Velocity().z, 12, 0.001f) << "nobody has put it elsewhere";
}

TEST_F(ContactTest, ACarPushesWhatStandsInItsWay) {
    SceneObject& car = Car("car", {0, 0.5f, -5});
    car.FindChild("car.hull")->Get<BoxCollider>().isTrigger = false;
    Box("ground", "TrackObjects", {0, -1, 0}, {100, 2, 100}).Get<BoxCollider>().isTrigger = false;
    SceneObject& barrel = Box("barrel", "TrackObjects", {0, 0.5f, 0}, {0.6f, 1, 0.6f});
    barrel.Get<BoxCollider>().isTrigger = false;
    auto& body = barrel.Add<RigidBody>();
    body.isKinematic = false;
    for (int i = 0; i < 40; ++i) {  // 20 m/s
        car.SetPosition(car.Position() + Vector3(0, 0, 0.4f));
        Step();
        EXPECT_GT(barrel.Position().z, car.Position().z) << "the car went through it";
    }
    EXPECT_GT(body.Velocity().z, 10);
}

TEST_F(ContactTest, DocumentsNameLayers) {
    auto made = Template::Parse("Gate", "Gate.xml",
                                "<object name='Gate' layer='Triggers'><object name='Post'/>"
                                "<object name='Wall' layer='TrackBorder'/>"
                                "<use template='Models/Test/F' name='Sign' layer='Track'/></object>");
    SceneObject& gate = Instantiate(made);
    EXPECT_EQ(gate.layer, LayerTable::Number("Triggers"));
    EXPECT_EQ(gate.FindChild("Post")->layer, gate.layer);
    EXPECT_EQ(gate.FindChild("Wall")->layer, LayerTable::Number("TrackBorder"));
    EXPECT_EQ(gate.FindChild("Sign")->Child(0).layer, LayerTable::Number("Track"));
}

TEST_F(ContactTest, NothingThatIsNowhereHurtsTheOthers) {
    SceneObject& lost = Car("lost", {0, 0, 0});
    Box("flat", "Triggers", {0, 0, 0}, {0, 1, 1});
    SceneObject& empty = Box("empty", "Triggers", {0, 0, 0});
    empty.Add<MeshCollider>();
    lost.SetPosition(Vector3(NAN));
    SceneObject& car = Car("car", {0, 0, 30});
    Box("finish", "Triggers", {0, 0, 30});
    Step(2);
    EXPECT_GT(car.Get<Feeler>().stays, 0);
    EXPECT_THROW(LayerTable::Number("Nowhere"), RangeError);
}

}  // namespace
