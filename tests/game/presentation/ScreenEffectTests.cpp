#include <gtest/gtest.h>

#include "engine/draw/FullScreen.h"
#include "engine/scene/Loop.h"
#include "game/debug/RecordRows.h"
#include "game/presentation/CubemapConverter.h"
#include "game/presentation/MaskedBlur.h"
#include "game/presentation/ScreenEffects.h"
#include "game/race/PrerenderRaceCarPlaceController.h"

using namespace Game;

namespace {

class ScreenEffectTest : public testing::Test {
protected:
    void SetUp() override {
        Loop::Reset();
        camera = SceneObject::Make("camera").Add<Camera>();
        camera->clear = Clear::Nothing;
        halves = New<Texture>(64, 64, Color(0, 0, 0));
        for (int y = 0; y < 64; ++y)
            for (int x = 0; x < 32; ++x) halves->SetPixel(x, y, {1, 1, 1});
    }
    void TearDown() override { Loop::Reset(); }

    // How bright the dark half is beside its edge, with all effects of the camera.
    float Edge() {
        RenderTexture picture(64, 64);
        {
            Target target(picture);
            FullScreen::Copy(*halves);
        }
        camera->Render(picture);
        return picture.ReadBack()->GetPixel(33, 32).r;
    }

    Ref<Camera> camera;
    Ptr<Texture> halves;
};

TEST_F(ScreenEffectTest, WithoutStrengthAnEffectLeavesThePictureAlone) {
    auto& dof = camera->Object().Add<FakeDof>();
    auto& motion = camera->Object().Add<MotionBlur>();
    auto& radial = camera->Object().Add<RadialBlur>();
    auto& gauss = camera->Object().Add<GausianBlur>();
    auto& fast = camera->Object().Add<BlurForUs>();
    motion.angle = 90, motion.depthLevel = 0;
    radial.steps = 16, radial.blurStrength = 100, radial.offset = {-0.4f, 0};
    struct Strength {
        const char* effect;
        float& value;
        float on;
    };
    Strength strengths[] = {{"depth of field", dof.blurSize, 1},
                            {"motion", motion.blurSize, 1},
                            {"radial", radial.blurWidth, 4},
                            {"even", gauss.blurSize, 8},
                            {"fast", fast.BlurSize, 2}};
    for (auto& strength : strengths) strength.value = 0;
    EXPECT_EQ(Edge(), 0);
    for (auto& strength : strengths) {
        strength.value = strength.on;
        EXPECT_GT(Edge(), 0.05f) << strength.effect;
        strength.value = 0;
    }
    EXPECT_EQ(Edge(), 0);
}

TEST_F(ScreenEffectTest, ABlurShowsWhereItsMaskIsWhite) {
    auto& dof = camera->Object().Add<FakeDof>();
    dof.mask = New<Texture>(1, 1, Color(0, 0, 0));
    EXPECT_EQ(Edge(), 0);
    dof.mask = New<Texture>(1, 1, Color(1, 1, 1));
    EXPECT_GT(Edge(), 0.05f);
}

// Set as in their editor.
TEST_F(ScreenEffectTest, EveryColourAndLensValueOfAnIntroPictureShows) {
    camera->clear = Clear::Depth;
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x)
            halves->SetPixel(x, y, {x < 32 ? 0.9f : 0.1f, static_cast<float>(y) / 63, static_cast<float>(x) / 63});
    halves->Apply();
    auto& place = SceneObject::Make("place").Add<Environment>();
    const Ptr<Texture> usual = Texture::Load("Textures/Grades/sunset");
    place.SetGrade(usual);
    camera->Object().Add<Vignette>();
    auto& grading = camera->Object().Add<Grading>();
    auto& maker = SceneObject::Make("maker").Add<PrerenderRaceCarPlaceController>();
    maker.camera = camera;

    auto shown = [&](const std::string& value, const std::string& text) {
        PrerenderSpawnerData setup;
        setup.vigMode = VignetteMode::Advanced, setup.vigBlur = 0.5f, setup.vigBlurDistance = 8;
        setup.gradingLutBlendTexture = "Textures/Grades/night";
        setup.gradingUseDepthMask = true, setup.gradingDepthMaskCurve = CurveFromText("0 1, 1 0.5");
        Collection<RecordFieldContext> rows;
        RecordRows::Fill(rows, setup, [] {});
        for (auto& row : rows)
            if (*row->Name == value) row->SetValue(text);
        maker.Use(setup);
        maker.UpdateCamera();
        RenderTexture picture(64, 64);
        {
            Target target(picture);
            FullScreen::Copy(*halves);
        }
        camera->Render(picture);
        const uint8_t* pixels = picture.Peek(0);
        return std::vector<uint8_t>(pixels, pixels + 64 * 64 * 4);
    };
    const auto plain = shown("", "");
    EXPECT_EQ(shown("vigBlur", "0.5"), plain);
    const std::pair<const char*, const char*> changes[] = {{"vigMode", "Simple"},
                                                           {"vigIntensity", "0.5"},
                                                           {"vigChromaticAberration", "4"},
                                                           {"vigAxialAberration", "0"},
                                                           {"vigBlur", "1"},
                                                           {"vigBlurSpread", "0.2"},
                                                           {"vigLuminanceDependency", "1"},
                                                           {"vigBlurDistance", "2.5"},
                                                           {"gradingQuality", "Standard"},
                                                           {"gradingBlendAmount", "0.5"},
                                                           {"gradingLutTexture", "Textures/Grades/day"},
                                                           {"gradingLutBlendTexture", "Textures/Grades/day"},
                                                           {"gradingMaskTexture", "Sprites/Race/far"},
                                                           {"gradingUseDepthMask", "false"},
                                                           {"gradingDepthMaskCurve", "0 1, 1 0"}};
    for (auto& [value, text] : changes) EXPECT_NE(shown(value, text), plain) << value;
    EXPECT_FALSE(place.grade);
    grading.SetEnabled(false);
    EXPECT_EQ(place.grade, usual) << "the place has its own look again";
}

// Each face of the cross has its own colour; the picture of all directions shows it where that face looks.
TEST(CubemapConverterTest, EveryFaceLandsInItsDirection) {
    constexpr int Side = 8;
    struct Face {
        int column, row;  // of the cross, from its lower left corner
        float x, y;       // in the picture
        Color color;
    };
    const Face faces[] = {{2, 1, 0.75f, 0.5f, {1, 0, 0}}, {0, 1, 0.25f, 0.5f, {0, 1, 0}},
                          {1, 2, 0.5f, 0.98f, {0, 0, 1}}, {1, 0, 0.5f, 0.02f, {1, 1, 0}},
                          {1, 1, 0.5f, 0.5f, {0, 1, 1}},  {3, 1, 0.02f, 0.5f, {1, 0, 1}}};
    Texture cross(4 * Side, 3 * Side);
    for (const Face& face : faces)
        for (int i = 0; i < Side * Side; ++i)
            cross.SetPixel(face.column * Side + i % Side, face.row * Side + i / Side, face.color);
    Ptr<Texture> round = Png::Decode(CubemapConverter::ConvertToEquirectangular(cross, 64, 32), "round");
    for (const Face& face : faces)
        EXPECT_EQ(round->GetPixel(static_cast<int>(face.x * 64), static_cast<int>(face.y * 32)), face.color)
            << face.column << ", " << face.row;
}

}  // namespace
