#include "engine/core/AnimationCurve.h"

#include <gtest/gtest.h>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"

using namespace Engine;

namespace {

TEST(AnimationCurve, IsSmoothBetweenItsKeysAndHeldOutside) {
    AnimationCurve curve = CurveFromText("0 1 0 0, 2 5 0 0");  // flat at both ends
    const std::pair<float, float> cases[] = {{-1, 1}, {0, 1}, {0.5f, 1.625f}, {1, 3}, {2, 5}, {9, 5}};
    for (auto [time, value] : cases) EXPECT_FLOAT_EQ(curve.Evaluate(time), value) << time;
    EXPECT_EQ(curve.Duration(), 2);
    EXPECT_EQ(AnimationCurve().Evaluate(1), 0);
    EXPECT_EQ(AnimationCurve().Duration(), 0);
    EXPECT_FLOAT_EQ(AnimationCurve::Linear().Evaluate(0.3f), 0.3f);
    EXPECT_FLOAT_EQ(CurveFromText("0 0, 1 10, 3 0").Evaluate(2), 5);
    EXPECT_EQ(CurveFromText("0 0 0 inf, 1 1 inf 0").Evaluate(0.9f), 0);
    for (const char* wrong : {"0", "0 1 2", "1 0, 0 1", "x", "0 0; 1 1"})
        EXPECT_THROW(CurveFromText(wrong), FormatError) << wrong;
}

}  // namespace
