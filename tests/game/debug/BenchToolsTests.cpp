#include <gtest/gtest.h>

#include "game/debug/DrawGizmoUtils.h"
#include "game/debug/FpsGraphController.h"
#include "game/debug/WheelSpinTest.h"

using namespace Game;

TEST(BenchTools, WheelsBlurStepByStep) {
    constexpr struct {
        float degrees;
        int stage;
    } Turning[] = {{0, 0}, {179, 0}, {180, 1}, {360, 2}, {539, 2}, {540, 3}, {9000, 3}};
    for (auto& row : Turning) EXPECT_EQ(WheelSpinTest::StageOfTurning(row.degrees), row.stage) << row.degrees;
    constexpr struct {
        float metres;
        int stage;
    } Driving[] = {{4.9f, 2}, {5, 0}, {15, 1}, {30, 2}, {49, 2}, {50, 3}};
    for (auto& row : Driving) EXPECT_EQ(WheelSpinTest::StageOfDriving(row.metres, 2), row.stage) << row.metres;
    EXPECT_NEAR(WheelSpinTest::Turned(350, 0.35f, 0.35f), 47.3f, 0.1f);
}

TEST(BenchTools, ARectangleIsTurnedAndThenMoved) {
    using DrawGizmoUtils::RectCorners;
    EXPECT_EQ(RectCorners({0, 0, 5}, {2, 2}, {0, 0}, NoRotation),
              (List<Vector3>{{-1, -1, 5}, {-1, 1, 5}, {1, 1, 5}, {1, -1, 5}}));
    Vector3 corner = RectCorners({0, 0, 5}, {2, 2}, {0, 0}, Euler(0, 90, 0))[2];
    EXPECT_LT(Length(corner - Vector3(0, 1, 4)), 0.001f);
}

TEST(BenchTools, TheGraphGoesFromEdgeToEdge) {
    Vector2 size(1000, 500);
    EXPECT_EQ(FpsGraphController::PlaceOf(0, 4, 0, size), Vector2(20, 20));
    EXPECT_EQ(FpsGraphController::PlaceOf(1, 4, 30, size), Vector2(260, 250));
    EXPECT_EQ(FpsGraphController::PlaceOf(3, 4, 90, size), Vector2(740, 480));
}
