#include "engine/draw/Camera.h"
#include "engine/scene/Loop.h"
#include "game/camera/RivalsInTheWay.h"
#include "game/car/BotCarControl.h"
#include "game/car/CarMaterialBarrierController.h"
#include "game/car/PlayerCarControl.h"
#include "game/frame/EventManager.h"
#include "game/presentation/CarMaterials.h"
#include "tests/game/race/RaceFixture.h"

using namespace Engine;
using namespace Game;

namespace {

float Alpha(Car& ghost) { return ghost.materials.at(CarMaterialType::ghost)->Material->GetColor("_Color").a; }

TEST_F(RaceTest, AGhostIsUnseenBesideThePlayerAndClearFromTenMetresOn) {
    auto description = Describe(1);
    description->BotMembers()[0]->IsGhost = true;
    RaceController& race = Begin(description);
    Car& ghost = *race.BotCars()[0];
    const float length = TrajectoryController::Instance()->CentralTrajectory()->Distance();
    const float player = race.PlayerCar()->controlComp->trajectoryTime;
    struct Case {
        float metres, alpha;
    };
    for (auto [metres, alpha] : {Case{0.05f, 0}, {5.05f, 0.4f}, {20, 0.8f}, {-20, 0.8f}}) {
        ghost.controlComp->trajectoryTime = player + metres / length;
        Loop::Advance(0);
        EXPECT_NEAR(Alpha(ghost), alpha, 0.01f) << metres << " m ahead";
    }
}

TEST_F(RaceTest, AGhostThatStandsInThePlayersCarLeavesItItsWindows) {
    User().Cars = {NewCar(9)};  // lower than the ghost
    Profile().ActiveCarModel = User().Cars[0]->Model;
    auto description = Describe(1);
    description->BotMembers()[0]->IsGhost = true;
    RaceController& race = Begin(description);
    Car &ghost = *race.BotCars()[0], &player = *race.PlayerCar();
    const float length = TrajectoryController::Instance()->CentralTrajectory()->Distance();
    ghost.controlComp->trajectoryTime = player.controlComp->trajectoryTime + 0.5f / length;
    Loop::Advance(0);
    const SceneObject& own = *player.sceneObject;
    ghost.sceneObject->SetPosition(own.Position() + own.ForwardAxis() * 0.5f);
    ghost.sceneObject->SetRotation(own.Rotation());
    auto& camera = SceneObject::Make("eye").Add<Camera>();
    camera.fieldOfView = 40;
    camera.Object().SetPosition(own.Position() + own.Rotation() * Vector3(-3, 1.3f, -5));
    camera.Object().SetRotation(own.Rotation() * Euler(3, 31, 0));
    Ptr<Texture> both = camera.Photograph(640, 360);
    ghost.sceneObject->SetActive(false);
    Ptr<Texture> alone = camera.Photograph(640, 360);
    int changed = 0;
    for (int y = 0; y < 360; ++y)
        for (int x = 0; x < 640; ++x) {
            const Color one = both->GetPixel(x, y), other = alone->GetPixel(x, y);
            changed += std::abs(one.r - other.r) + std::abs(one.g - other.g) + std::abs(one.b - other.b) > 0.25f;
        }
    EXPECT_LT(changed, 200) << "points";
}

TEST_F(RaceTest, ARivalIsSeenThroughOnlyWhereHeHidesThePlayer) {
    RaceController& race = Begin(Describe(1));
    BotCar& rival = *race.BotCars()[0];
    auto* eye = Scenes::FindFirst<RivalsInTheWay>();
    const SceneObject& player = *race.PlayerCar()->sceneObject;
    auto from = [&](Vector3 metres) { return player.Position() + player.Rotation() * metres; };
    rival.sceneObject->SetRotation(player.Rotation());
    auto isGhost = [&] {
        return std::ranges::any_of(rival.sceneObject->FindAll<MeshRenderer>(), [&](auto* part) {
            return part->material == rival.materials.at(CarMaterialType::ghost)->Material;
        });
    };
    struct Case {
        float aside;
        bool isInTheWay;
    };
    for (auto [aside, isInTheWay] : {Case{0, true}, {3, false}, {-1.6f, true}, {-3, false}}) {
        rival.sceneObject->SetPosition(from({aside, 0, -5}));
        eye->Object().SetPosition(from({0, 2.4f, -8}));
        eye->OnLateFrame();
        EXPECT_EQ(isGhost(), isInTheWay) << aside << " m beside the line";
    }
}

TEST_F(RaceTest, NitroFlashesAroundTheCarForAMoment) {
    RaceController& race = Begin(Describe(0));
    auto* shell = race.PlayerCar()->sceneObject->FindInChildren<CarMaterialBarrierController>();
    ASSERT_TRUE(shell);
    auto& renderer = shell->Object().Get<MeshRenderer>();
    EXPECT_FALSE(renderer.IsEnabled());
    race.PlayerCar()->Dispatch(EventTypeConstants::NITRO_ACTIVATE_SUPER_BARRIER);
    Loop::Advance(0.02f, 20);
    EXPECT_TRUE(renderer.IsEnabled());
    EXPECT_NEAR(renderer.material->GetColor("_Color").b, 0.2f, 0.01f) << "golden for a full bar";
    Loop::Advance(0.02f, 50);
    EXPECT_FALSE(renderer.IsEnabled());
}

}  // namespace
