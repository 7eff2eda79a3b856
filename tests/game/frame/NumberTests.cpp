#include <gmock/gmock.h>

#include <cmath>

#include "engine/core/Errors.h"
#include "game/frame/ColorUtils.h"
#include "game/frame/Colors.h"
#include "game/frame/Ease.h"
#include "game/frame/MathUtils.h"

using namespace Game;
using namespace Game::MathUtils;

TEST(MathUtils, RoundsHalvesToTheEvenNeighbour) {
    EXPECT_EQ(Round(2.5f, 0), 2);
    EXPECT_EQ(Round(3.5f, 0), 4);
    EXPECT_FLOAT_EQ(Round(1.23456f, 2), 1.23f);
}

TEST(MathUtils, WeightsDecideHowOftenAnIndexComes) {
    int seen[3] = {};
    for (int i = 0; i < 4000; ++i) ++seen[GetIndexByChance({1, 0, 3})];
    EXPECT_NEAR(seen[0], 1000, 150);
    EXPECT_EQ(seen[1], 0);
    EXPECT_EQ(GetIndexByChance({}), 0);
    EXPECT_EQ(GetIndexByChance({0, 0}), 0);
}

TEST(MathUtils, AnglesAreWrappedAndHeldWithinArcs) {
    for (auto [angle, wrapped] : {std::pair{-30, 330}, {720, 360}, {360, 360}, {0, 0}, {-360, 0}, {361, 1}})
        EXPECT_EQ(ClampAngle(static_cast<float>(angle)), wrapped) << angle;
    EXPECT_LE(ClampAngle(1e12f), 360);  // comes back at all
    struct Case {
        float angle, min, max, limited;
    };
    for (Case c : {Case{45, 10, 90, 45}, {100, 10, 90, 90}, {70, 300, 60, 300}, {10, 300, 60, 370}, {5, 0, 90, 365}})
        EXPECT_EQ(LimitAngle(c.angle, c.min, c.max), c.limited) << c.angle << " in " << c.min << ".." << c.max;
}

TEST(MathUtils, TurnsHaveTheirSign) {
    EXPECT_NEAR(GetAngle(Vector3(0), Right, Forward), Pi / 2, 1e-6);
    EXPECT_NEAR(GetAngle(Vector3(0), Forward, Right), -Pi / 2, 1e-6);
    EXPECT_NEAR(GetAngle(Vector3(0), {-1, 0, 0.1f}, {-1, 0, -0.1f}), 0.19934f, 1e-4);  // across half a turn
    EXPECT_NEAR(GetAngleSigned(Forward, Right), 90, 1e-3);
    EXPECT_NEAR(GetAngleSigned(Right, Forward), -90, 1e-3);
    EXPECT_NEAR(GetAngleSigned(Right, Forward, -Up), 90, 1e-3);
}

TEST(MathUtils, CurvesPassTheirKnownPoints) {
    EXPECT_NEAR(EllipseRadiusAtAngle(0, 4, 2), 4, 1e-5);
    EXPECT_NEAR(EllipseRadiusAtAngle(90, 4, 2), 2, 1e-5);
    EXPECT_NEAR(Gaussian(3, 3, 2), 0.199471f, 1e-5);
    EXPECT_NEAR(Gaussian(5, 3, 2), 0.120985f, 1e-5);
    EXPECT_NEAR(LerpTimeToCosLerpTime(0.25f), 0.146447f, 1e-5);
    Vector3 moved = TransformPoint({1, 0, 0}, Euler(0, 90, 0), {1, 1, 2}, {0, 0, 1});
    EXPECT_LT(Distance(moved, {3, 0, 0}), 1e-5);
}

TEST(Ease, EveryCurveRunsFromZeroToOne) {
    using Curve = float (*)(float);
    using namespace Game::Ease;
    const Curve curves[][3] = {{QuadIn, QuadOut, QuadInOut},          {CubeIn, CubeOut, CubeInOut},
                               {QuartIn, QuartOut, QuartInOut},       {QuintIn, QuintOut, QuintInOut},
                               {SineIn, SineOut, SineInOut},          {CircIn, CircOut, CircInOut},
                               {ExpoIn, ExpoOut, ExpoInOut},          {BackIn, BackOut, BackInOut},
                               {ElasticIn, ElasticOut, ElasticInOut}, {BounceIn, BounceOut, BounceInOut}};
    const float quarter[] = {0.0625f,     0.015625f,   0.00390625f, 0.0009765625f, 0.0761205f, 0.0317542f,
                             0.00552427f, -0.0641366f, -0.00510f,   0.0273438f};  // of the In curves at 0.25
    for (int family = 0; family < 10; ++family) {
        auto [in, out, both] = curves[family];
        for (Curve curve : curves[family]) {
            EXPECT_NEAR(curve(0), 0, 1.1e-3) << family;  // the exponential ones start a thousandth high
            EXPECT_NEAR(curve(1), 1, 1.1e-3) << family;
        }
        EXPECT_NEAR(both(0.5f), 0.5f, 1e-4) << family;
        EXPECT_NEAR(in(0.25f), quarter[family], 1e-4) << family;
        for (float t : {0.1f, 0.4f, 0.8f}) {
            EXPECT_NEAR(out(t), 1 - in(1 - t), 2e-4) << family << " at " << t;  // each is the other one reversed
            EXPECT_NEAR(both(t), t < 0.5f ? in(2 * t) / 2 : out(2 * t - 1) / 2 + 0.5f, 2e-4) << family << " at " << t;
        }
    }
}

TEST(ColorUtils, HexadecimalTextsComeBackUnchanged) {
    for (int byte = 0; byte < 256; ++byte) {
        std::string text = ColorUtils::ColorToHexRGBA(Color::FromBytes(byte, 0, 255, byte));
        EXPECT_EQ(ColorUtils::HexToColorRGBA(text), Color::FromBytes(byte, 0, 255, byte)) << text;
    }
    EXPECT_EQ(ColorUtils::HexToColorRGB("ff8000"), Color::FromBytes(255, 128, 0));
    EXPECT_EQ(ColorUtils::ColorToHexRGBA({0.999f, 0, 0, 1}), "FE0000FF");  // cut off
    for (const char* wrong : {"", "ff80", "ff80g0", "#ff8000", "ff-100"})
        EXPECT_THROW(ColorUtils::HexToColorRGB(wrong), FormatError) << wrong;
    EXPECT_THROW(ColorUtils::HexToColorRGBA("ff8000"), FormatError);
    EXPECT_EQ(ColorUtils::ColorToHexRGBA(Colors::whitesmoke), "F0F0F0FF");
    EXPECT_EQ(Colors::orange, ColorUtils::HexToColorRGB("FFA500"));
}

TEST(ColorUtils, PicturesAreTurnedAndBlended) {
    const Color p{1, 0, 0}, q{0, 1, 0}, r{0, 0, 1}, s{1, 1, 1}, t{0, 0, 0}, u{1, 1, 0};
    EXPECT_THAT(ColorUtils::FlipRight({p, q}, 2, 1), testing::ElementsAre(q, p));
    EXPECT_THAT(ColorUtils::FlipRight({p, q, r, s, t, u}, 3, 2), testing::ElementsAre(r, u, q, t, p, s));
    ColorUtils::Pixels base = {p, p, p};
    ColorUtils::LerpColors(base, {{0, 0, 1, 0}, {0, 0, 1, 0.5f}, q}, 3, 1);
    EXPECT_THAT(base, testing::ElementsAre(p, Color(0.5f, 0, 0.5f, 0.75f), q));
}
