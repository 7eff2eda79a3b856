#include "engine/scene/BezierSpline.h"

#include <gtest/gtest.h>

#include "engine/scene/Loop.h"
#include "engine/scene/Template.h"

using namespace Engine;

TEST(BezierSplineTests, PlacesAreFoundByNumberAndByMetres) {
    Loop::Reset();
    auto way = Template::Parse("Way", "way.xml",
                               "<object name='Way' position='100 0 0' rotation='0 90 0'><BezierSpline>"
                               "<point position='0 0 0'/><point position='0 0 30'/><point position='0 0 90'/>"
                               "</BezierSpline></object>");
    const auto& straight = Instantiate(way).Get<BezierSpline>();
    EXPECT_NEAR(Distance(straight.PointAt(0), {100, 0, 0}), 0, 1e-3);  // its object looks along x
    EXPECT_NEAR(Distance(straight.PointAt(0.5f), {130, 0, 0}), 0, 1e-3);
    EXPECT_NEAR(Distance(straight.PointAt(7), {190, 0, 0}), 0, 1e-3);
    EXPECT_NEAR(Distance(Normalized(straight.TangentAt(0.3f)), Right), 0, 1e-3);
    float t = 0;
    EXPECT_NEAR(straight.MoveAlong(t, 50, 10).x, 150, 0.5f);
    EXPECT_EQ(straight.PointAt(t), straight.MoveAlong(t, 0));
    EXPECT_NEAR(straight.MoveAlong(t, -20, 10).x, 130, 0.5f);
    EXPECT_NEAR(straight.MoveAlong(t, 500).x, 190, 1e-3);
    EXPECT_EQ(t, 1);

    // A quarter of a circle of 100 m, in steps as long as those of a fast car's frames.
    auto& bend = SceneObject::Make("bend").Add<BezierSpline>();
    bend.point = {{{0, 0, 0}, {0, 0, 55.23f}}, {{100, 0, 100}, {55.23f, 0, 0}}};
    t = 0;
    for (int i = 0; i < 100; ++i) bend.MoveAlong(t, 1);
    EXPECT_NEAR(Distance(bend.PointAt(t), {100 - 100 * std::cos(1.f), 0, 100 * std::sin(1.f)}), 0, 0.2f);
    bend.point.clear();
    EXPECT_THROW(bend.PointAt(0), std::exception);
    Loop::Reset();
}
