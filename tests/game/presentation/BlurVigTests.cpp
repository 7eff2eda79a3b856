#include "game/presentation/BlurVig.h"

#include <gtest/gtest.h>

#include "engine/draw/FullScreen.h"
#include "engine/scene/Loop.h"

using namespace Engine;

namespace {

TEST(BlurVigTest, ASizeOfZeroSwitchesTheBlurOff) {
    Loop::Reset();
    auto& camera = SceneObject::Make("camera").Add<Camera>();
    camera.clear = Clear::Nothing;
    auto& blur = camera.Object().Add<Game::BlurVig>();
    EXPECT_FALSE(blur.IsEnabled());

    // The left half white, the right half black.
    RenderTexture picture(64, 64);
    auto edge = [&](float size) {
        blur.SetBlurSize(size);
        Texture halves(64, 64, {0, 0, 0});
        for (int y = 0; y < 64; ++y)
            for (int x = 0; x < 32; ++x) halves.SetPixel(x, y, {1, 1, 1});
        {
            Target target(picture);
            FullScreen::Copy(halves);
        }
        camera.Render(picture);
        return picture.ReadBack()->GetPixel(33, 2).r;
    };
    EXPECT_EQ(edge(0), 0);
    EXPECT_GT(edge(1), 0.02f);
    EXPECT_EQ(edge(0), 0);
    EXPECT_GT(edge(0.4f), 0);
    camera.Object().SetActive(false);
    camera.Object().SetActive(true);
    EXPECT_FALSE(blur.IsEnabled()) << "what it was blurred for is long gone";
    Loop::Reset();
}

}  // namespace
