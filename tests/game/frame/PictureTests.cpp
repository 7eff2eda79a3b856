#include <gmock/gmock.h>

#include "engine/core/Errors.h"
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Window.h"
#include "engine/scene/Loop.h"
#include "game/frame/CacheManager.h"
#include "game/frame/Colors.h"
#include "game/frame/GeometryUtils.h"
#include "game/frame/Layers.h"
#include "game/frame/MathUtils.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/ScreenshotUtils.h"
#include "game/frame/TextureUtils.h"

using namespace Game;
using namespace Game::TextureUtils;

namespace {

// Rows from the top, as they are read: r, g, b, w(hite), . (clear).
Ptr<Texture> Paint(std::vector<std::string> rows) {
    Ptr<Texture> texture = CreateTexture(static_cast<int>(rows[0].size()), static_cast<int>(rows.size()), {});
    for (int y = 0; y < texture->Height(); ++y)
        for (int x = 0; x < texture->Width(); ++x) {
            char c = rows[rows.size() - 1 - static_cast<size_t>(y)][static_cast<size_t>(x)];
            texture->SetPixel(x, y,
                              c == 'r'   ? Colors::red
                              : c == 'g' ? Colors::lime
                              : c == 'b' ? Colors::blue
                              : c == 'w' ? Colors::white
                                         : Colors::blackclear);
        }
    return texture;
}

std::string Read(Texture& texture) {
    std::string text;
    for (int y = texture.Height(); y-- > 0; text += '/')
        for (int x = 0; x < texture.Width(); ++x) {
            Color c = texture.GetPixel(x, y);
            text += c == Colors::red     ? 'r'
                    : c == Colors::lime  ? 'g'
                    : c == Colors::blue  ? 'b'
                    : c == Colors::white ? 'w'
                    : c.a == 0           ? '.'
                                         : '?';
        }
    return text;
}

class GamePictures : public testing::Test {
protected:
    void SetUp() override {
        Loop::Reset();
        Window::EnsureOpen();
        CacheManager::Clear();
        Console::Clear();
        Console::SetRecording(true);
    }
    void TearDown() override {
        Console::SetRecording(false);
        Console::Clear();
        CacheManager::Clear();
        Loop::Reset();
    }
    static std::string LastLine() {
        auto log = Console::GetFullConsoleLog();
        return log.empty() ? "" : log.back().Text;
    }
};

}  // namespace

TEST_F(GamePictures, AreMergedWithinTheirFrames) {
    auto base = Paint({"rrrr", "rrrr", "rrrr"});
    MergeTexture(base, Paint({"g.", "gg"}), 1, 0);
    EXPECT_EQ(Read(*base), "rrrr/rgrr/rggr/");
    MergeTexture(base, Paint({"bbb", "bbb", "bbb"}), {0, 1, 2, 5}, -1, 1);
    EXPECT_EQ(Read(*base), "bbrr/bbrr/rggr/");
    MergeTexture(nullptr, base, 0, 0);
    MergeTexture(base, nullptr, 0, 0);
}

TEST_F(GamePictures, AreMirroredAndResized) {
    auto picture = Paint({"rg", "b."});
    EXPECT_EQ(Read(*FlipXTexture(*picture)), "gr/.b/");
    EXPECT_EQ(Read(*FlipYTexture(*picture)), "b./rg/");
    EXPECT_EQ(InvertAlpha(*picture)->GetPixel(0, 0).a, 0);
    EXPECT_EQ(InvertAlpha(*picture)->GetPixel(1, 0).a, 1);
    EXPECT_EQ(Read(*ResizeTextureCPU(*picture, ImageFilterMode::Nearest, 1)), "rg/b./");
    auto blocks = Paint({"rrgg", "rrgg", "bbww", "bbww"});
    EXPECT_EQ(Read(*ResizeTextureCPU(*blocks, ImageFilterMode::Nearest, 0.5f)), "rg/bw/");
    Color mean = ResizeTextureCPU(*Paint({"rb", "rb"}), ImageFilterMode::Average, 0.5f)->GetPixel(0, 0);
    EXPECT_NEAR(mean.r, 0.5f, 0.01f);
    EXPECT_NEAR(mean.b, 0.5f, 0.01f);
    Color between = ResizeTextureCPU(*Paint({"rb"}), ImageFilterMode::Biliner, 2)->GetPixel(1, 0);
    EXPECT_NEAR(between.r, 0.5f, 0.01f);
}

TEST_F(GamePictures, AreRedrawnByShaders) {
    auto blocks = Paint({"rrgg", "rrgg", "bbww", "bbww"});
    blocks->anisotropy = 1;  // the software renderer blurs even where nothing is slanted
    EXPECT_EQ(Read(*ResizeTextureGPU(blocks, 1)), "rrgg/rrgg/bbww/bbww/");
    EXPECT_EQ(ResizeTextureGPU(blocks, 0.5f)->Width(), 2);
    EXPECT_EQ(Read(*MergeTextureBlit(blocks, blocks, "Custom/Utils/RenderFast")), "rrgg/rrgg/bbww/bbww/");
    Point(*blocks, 2, 3);
    EXPECT_EQ(Read(*blocks), "rg/bw/bw/");
    auto wide = Paint({"rb"});
    Bilinear(*wide, 2, 1);
    EXPECT_NEAR(wide->GetPixel(1, 0).b, 0.5f, 0.01f);
    EXPECT_EQ(CreateMask(4, 2, {0.5f, 0, 0.25f, 0.5f}, 2)->GetPixel(5, 1), Colors::black);
    EXPECT_EQ(CreateMask(4, 2, {0.5f, 0, 0.25f, 0.5f}, 2)->GetPixel(6, 1).a, 0);
}

TEST_F(GamePictures, MissingOnesAreMagenta) {
    auto missing = LoadTexture("", Wrap::Clamp);
    EXPECT_EQ(LastLine(), "Path to texture is null or empty!");
    EXPECT_EQ(missing->Width(), 4);
    EXPECT_EQ(missing->GetPixel(3, 3), Colors::magenta);
    LoadTexture("Textures/NoSuchThing", Wrap::Clamp);
    EXPECT_EQ(LastLine(), "File \"<color=#BBBBBB><i><b>Textures/NoSuchThing</b></i></color>\" not found!");
}

TEST_F(GamePictures, CamerasAreCaught) {
    EXPECT_THROW(ScreenshotUtils::GetImage(nullptr), NoneError);
    auto& camera = SceneObject::Make("camera").Add<Camera>();
    camera.clear = Clear::Colour;
    camera.background = Colors::lime;
    camera.SetEnabled(false);
    auto image = ScreenshotUtils::GetImage(camera);
    EXPECT_EQ(image->Width(), Window::Width());
    EXPECT_EQ(image->GetPixel(5, 5), Colors::lime);
}

TEST_F(GamePictures, ResourcesAreRememberedEvenWhenMissing) {
    using Manager = ResourcesManager;
    EXPECT_TRUE(Manager::Load<Sprite>("Sprites/Avatars/{0}", "no_such_one"));
    EXPECT_EQ(LastLine(), "");
    EXPECT_FALSE(Manager::Load<Template>("Ui/{0}", "NoSuchScreen"));
    EXPECT_EQ(LastLine(), "Loading from resources failed, path: Ui/NoSuchScreen");
    Console::Clear();
    for (int i = 0; i < 2; ++i) EXPECT_FALSE(Manager::LoadCache<Template>("Ui/NoSuchScreen"));
    EXPECT_EQ(Console::GetFullConsoleLog().size(), 1u);
    EXPECT_FALSE(CacheManager::GetObject<Texture>("Ui/NoSuchScreen"));
    EXPECT_THROW(Manager::InstantiatePrefab(SceneObject::Make("parent"), "Ui/NoSuchScreen"), ResourceError);
    CacheManager::AddObject("picture", Paint({"r"}));
    EXPECT_EQ(Read(*CacheManager::GetObject<Texture>("picture")), "r/");
    EXPECT_THROW(CacheManager::GetObject<Sprite>("picture"), RangeError);
}

TEST_F(GamePictures, LayersHaveTheirNumbers) {
    EXPECT_EQ(Layers::DEFAULT, 0);
    std::set<int> numbers;
    using namespace Layers;
    for (Layer layer : {CAR_COLLIDERS, CARS, DEFAULT, HUD, OBSTACLES, PRERENDERS, REFLECTION, SHADOW_CASTER, SKY, TRACK,
                        TRACK_BORDER, TRACK_OBJECTS, TRAJECTORIES, TRIGGERS, VFX})
        EXPECT_TRUE(layer >= 0 && numbers.insert(layer).second) << layer.name;
    SceneObject& object =
        Instantiate(Template::Parse("test", "test.xml", "<object layer=\"Track\"><object name=\"Below\"/></object>"));
    EXPECT_EQ(object.layer, Layers::TRACK);
    EXPECT_EQ(object.Child(0).layer, Layers::TRACK);
}

TEST_F(GamePictures, FormsAreMixed) {
    auto make = [](const char* name, SceneObject* parent, std::vector<Vector3> vertices) {
        SceneObject& object = SceneObject::Make(name, parent);
        auto& renderer = object.Add<MeshRenderer>();
        renderer.mesh = New<Mesh>();
        renderer.mesh->vertices = std::move(vertices);
        renderer.mesh->normals.assign(renderer.mesh->vertices.size(), Up);
        renderer.mesh->uv.assign(renderer.mesh->vertices.size(), Vector2(0.5f));
        return &object;
    };
    SceneObject* wheel = make("wheel", nullptr, {{9, 9, 9}});
    auto a = GeometryUtils::GetMesh(*make("a", wheel, {{0, 0, 0}, {1, 0, 0}}));
    auto b = GeometryUtils::GetMesh(*make("b", wheel, {{2, 0, 0}, {1, 4, 0}}));
    auto mixed = GeometryUtils::InterpolateMesh(a, b, 0.25f, {2, 1, 1});
    EXPECT_EQ(mixed->vertices, (std::vector<Vector3>{{1, 0, 0}, {2, 1, 0}}));
    EXPECT_EQ(mixed->uv, a->uv);
    EXPECT_EQ(a->vertices[0], Vector3(0));
    EXPECT_FALSE(GeometryUtils::InterpolateMesh(a, nullptr, 0.5f));
    EXPECT_FALSE(GeometryUtils::InterpolateMesh(a, GeometryUtils::GetMesh(*wheel), 0.5f));
    EXPECT_THAT(LastLine(), testing::HasSubstr("A different number of vertices."));

    auto parts = GeometryUtils::GetAllMeshes(*wheel);
    EXPECT_THAT(parts, testing::ElementsAre(testing::Pair("a", a), testing::Pair("b", b)));
    EXPECT_EQ(GeometryUtils::GetAllMeshes(wheel->Child(0)).count("a"), 1u);
    wheel->Child(0).SetPosition({10, 0, 0});
    EXPECT_EQ(GeometryUtils::NearestVertexTo(wheel->Child(0), {10.8f, 0, 0}), Vector3(11, 0, 0));
    GeometryUtils::GetAllMeshesObjects(*wheel).at("b").Destroy();
    EXPECT_TRUE(b->vertices.empty());
    make("a", wheel, {});
    EXPECT_THROW(GeometryUtils::GetAllMeshes(*wheel), RangeError);
}

TEST_F(GamePictures, CamerasSeeAsWideOnEveryScreen) {
    Window::Resize(1920, 1080);
    EXPECT_NEAR(MathUtils::AdjustCameraFovToScreenRatio(60), 59.9467f, 1e-4);
    Window::Resize(1000, 750);
    EXPECT_NEAR(MathUtils::AdjustCameraFovToScreenRatio(60), 79.929f, 1e-3);
    Window::Resize(500, 1000);
    EXPECT_LT(MathUtils::AdjustCameraFovToScreenRatio(60), 110) << "upright";
    Window::Resize(1280, 720);
}
