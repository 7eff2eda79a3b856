#include "engine/draw/Camera.h"
#include "engine/scene/Loop.h"
#include "engine/ui/RectTransform.h"
#include "tests/game/race/RaceScreenFixture.h"

using namespace Engine;
using namespace Game;

namespace {

class RivalPlateTest : public RaceScreenFixture {};

// Both weave a little on their lanes.
TEST_F(RivalPlateTest, WhoFollowsThePlayerKeepsHisSideOfTheGauges) {
    auto race = Describe(1);
    race->StartType = RaceStartType::Moving;
    race->Members[1]->TimeOffset = -0.012f;
    Open(race);
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("MemberMarker/Group/Distance"); }));
    SceneObject& eye = SceneObject::Make("eye");
    eye.tag = "MainCamera";
    eye.Add<Camera>().order = 100;
    constexpr struct {
        float aside;  // metres from the middle of the view
        bool isRight;
    } Places[] = {{4, true}, {1, true}, {-1, true}, {-4, false}, {-1, false}, {1, false}, {4, true}};
    for (auto [aside, isRight] : Places) {
        const SceneObject& rival = *RaceController::Instance()->BotCars()[0]->sceneObject;
        eye.SetRotation(rival.Rotation());
        eye.SetPosition(rival.Position() + rival.ForwardAxis() * 15.f - rival.RightAxis() * aside);
        Loop::Advance(0.02f);
        const float middle = RectTransform::Of(Player::Find("MemberMarker/Group/Plate")).ScreenRect().Centre().x;
        EXPECT_EQ(middle > Window::Width() / 2.f, isRight) << aside;
    }
}

}  // namespace
