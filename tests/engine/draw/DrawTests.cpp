#include <epoxy/gl.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/core/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Environment.h"
#include "engine/draw/FullScreen.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Model.h"
#include "engine/draw/Quality.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/files/Resources.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Template.h"
#include "tests/support/PlainQuality.h"

using namespace Engine;

namespace {

class DrawTest : public testing::Test {
protected:
    void SetUp() override {
        Loop::Reset();
        Window::EnsureOpen();
        Window::Resize(64, 64);
        SetPlainQuality();
    }
    void TearDown() override {
        Loop::Reset();
        Quality::SetSmoothEdges(true);
        Window::Resize(1280, 720);
    }
    // One camera at the origin that looks along z and sees 1 m up and down, 1 m ahead.
    Camera& MakeCamera() {
        auto& camera = SceneObject::Make("camera").Add<Camera>();
        camera.fieldOfView = 90;
        camera.clear = Clear::Colour;
        return camera;
    }
    MeshRenderer& Show(std::vector<Vector3> corners, Color color, float z, const char* shader = "Test/Plain") {
        auto& renderer = SceneObject::Make("thing").Add<MeshRenderer>();
        renderer.mesh = New<Mesh>();
        renderer.mesh->vertices = std::move(corners);
        for (uint32_t i = 0; i < renderer.mesh->vertices.size(); ++i) renderer.mesh->triangles.push_back(i);
        renderer.mesh->Changed();
        renderer.material = New<Material>(shader);
        renderer.material->Set("_Color", color);
        renderer.Object().SetPosition({0, 0, z});
        return renderer;
    }
    Color Pixel(int x, int y) { return Screen::Picture()->ReadBack()->GetPixel(x, y); }
};

// Clockwise as the camera sees it, in the lower left half.
const std::vector<Vector3> LowerLeft = {{-1, -1, 0}, {-1, 1, 0}, {1, -1, 0}};
const std::vector<Vector3> Square = {{-1, -1, 0}, {-1, 1, 0}, {1, 1, 0}, {-1, -1, 0}, {1, 1, 0}, {1, -1, 0}};

TEST_F(DrawTest, XIsRightYIsUpAndClockwiseFrontsAreSeen) {
    MakeCamera();
    Show(LowerLeft, {1, 0, 0}, 1);
    Show({{-1, 1, 0}, {1, 1, 0}, {1, -1, 0}}, {0, 1, 0}, 1);       // clockwise too
    Show({{-1, -1, 0}, {1, -1, 0}, {-1, 1, 0}}, {0, 0, 1}, 0.9f);  // nearer, but seen from behind
    Loop::Advance(0.02f);
    EXPECT_EQ(Pixel(5, 5), Color(1, 0, 0));
    EXPECT_EQ(Pixel(60, 60), Color(0, 1, 0));
}

TEST_F(DrawTest, NearHidesFarAndTransparentMixesFromFarToNear) {
    MakeCamera();
    Show(Square, {1, 0, 0}, 5);
    Show(Square, {0, 0, 1}, 2);
    Show(Square, {0, 1, 0, 0.5f}, 0.8f, "Test/Transparent");
    Show(Square, {1, 1, 1, 0.5f}, 1, "Test/Transparent");  // behind the green one
    Loop::Advance(0.02f);
    Color mixed = Pixel(32, 32);
    EXPECT_NEAR(mixed.r, 0.25f, 0.01f);
    EXPECT_NEAR(mixed.g, 0.75f, 0.01f);
    EXPECT_NEAR(mixed.b, 0.5f, 0.01f);
    Show(Square, {0, 0, 0, 0.5f}, 0.7f, "Test/Ground");  // a shadow darkens the blue, not what floats above it
    Loop::Advance(0.02f);
    mixed = Pixel(32, 32);
    EXPECT_NEAR(mixed.g, 0.75f, 0.01f);
    EXPECT_NEAR(mixed.b, 0.375f, 0.01f);
}

// Whoever drives on a road kilometres from the middle must see all of a plate before its wall in each picture.
TEST_F(DrawTest, WhatStandsCloseBeforeAWallIsWholeInEachPictureFarFromTheMiddle) {
    const Vector3 place(-2975, 6.7f, -860);
    const Quaternion way = Euler(3, 37, 0);
    Camera& camera = MakeCamera();
    camera.fieldOfView = 8;
    camera.Object().SetRotation(way);
    auto stand = [&](Color color, float ahead, float half) {
        SceneObject& side = Show(Square, color, 0).Object();
        side.SetPosition(place + way * Forward * ahead);
        side.SetRotation(way * Euler(0, 20, 0));
        side.SetLocalScale(Vector3(half));
    };
    stand({0, 1, 0}, 70, 7);
    stand({1, 0, 0}, 70.015f, 8);
    for (int picture = 0; picture < 12; ++picture) {
        camera.Object().SetPosition(place + way * Forward * (1.1f * static_cast<float>(picture)));
        Loop::Advance(0.02f);
        Ptr<Texture> seen = Screen::Picture()->ReadBack();
        int torn = 0;
        for (int x = 0; x < 64; ++x)
            for (int y = 0; y < 64; ++y) torn += seen->GetPixel(x, y) != Color(0, 1, 0);
        EXPECT_EQ(torn, 0) << "picture " << picture;
    }
}

TEST_F(DrawTest, LayersDistancesAndTheActiveFlagDecideWhatIsDrawn) {
    Camera& camera = MakeCamera();
    MeshRenderer& thing = Show(Square, {1, 0, 0}, 3);
    thing.Object().layer = 4;
    auto seen = [&] {
        Loop::Advance(0.02f);
        return Pixel(32, 32).r > 0.5f;
    };
    EXPECT_TRUE(seen());
    camera.layers = ~(1u << 4);
    EXPECT_FALSE(seen());
    camera.layers = ~0u;
    camera.layerDistances = {0, 0, 0, 0, 1.f};
    EXPECT_FALSE(seen());
    camera.layerDistances = {};
    thing.Object().SetActive(false);
    EXPECT_FALSE(seen());
    thing.Object().SetActive(true);
    EXPECT_TRUE(seen());
    thing.Object().Destroy();
    EXPECT_FALSE(seen());
}

TEST_F(DrawTest, AMeshThatIsLeftToTheCardIsDrawnUntilItChanges) {
    MakeCamera();
    Mesh& mesh = *Show(Square, {1, 0, 0}, 1).mesh;
    mesh.LeaveToCard();
    EXPECT_TRUE(mesh.vertices.empty());
    EXPECT_EQ(mesh.TriangleCount(), 2);
    Loop::Advance(0.02f);
    EXPECT_EQ(Pixel(60, 60), Color(1, 0, 0));
    mesh.vertices = LowerLeft, mesh.triangles = {0, 1, 2};
    mesh.Changed();
    Loop::Advance(0.02f);
    EXPECT_EQ(Pixel(60, 60), Color(0, 0, 0));
    EXPECT_EQ(Pixel(5, 5), Color(1, 0, 0));
}

// Drivers make a shader anew for each other layout, and particles have another number of corners in each picture.
TEST_F(DrawTest, MeshesWithTheSameListsLieAlikeOnTheCard) {
    auto places = [](size_t corners) {
        Mesh mesh;
        mesh.vertices.resize(corners), mesh.normals.resize(corners), mesh.uv.resize(corners);
        mesh.triangles = {0, 1, 2};
        mesh.Changed();
        BeginPass(Shader::Find("Test/Plain")->GetPass(0));
        mesh.Draw();
        std::vector<void*> found(4);
        for (GLuint i = 0; i < found.size(); ++i)
            glGetVertexAttribPointerv(i, GL_VERTEX_ATTRIB_ARRAY_POINTER, &found[i]);
        return found;
    };
    EXPECT_EQ(places(4), places(8));
}

TEST_F(DrawTest, DrawingIntoATextureInsideACallLeavesTheFrameAlone) {
    Camera& camera = MakeCamera();
    Show(LowerLeft, {1, 0, 0}, 1);
    Loop::Advance(0.02f);
    auto texture = New<RenderTexture>(16, 16, 4);
    camera.Render(*texture);
    EXPECT_EQ(texture->ReadBack()->GetPixel(2, 2), Color(1, 0, 0));
    EXPECT_EQ(texture->ReadBack()->GetPixel(14, 14), Color(0, 0, 0));
    EXPECT_EQ(Pixel(5, 5), Color(1, 0, 0));
}

TEST_F(DrawTest, PngKeepsEveryPixelAndItsPlace) {
    Texture texture(5, 3);
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 5; ++x) texture.SetPixel(x, y, Color::FromBytes(x * 50, y * 90, 7, 40 + x * 30));
    Ptr<Texture> read = Png::Decode(Png::Encode(texture), "test");
    ASSERT_EQ(read->Width(), 5);
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 5; ++x) EXPECT_EQ(read->GetPixel(x, y), texture.GetPixel(x, y));
    EXPECT_THROW(Png::Decode("no picture", "broken.png"), std::exception);
}

TEST_F(DrawTest, ATextureThatIsDrawnAnewIsKeptAsItLooksNow) {
    RenderTexture texture(4, 4);
    for (Color color : {Color(1, 0, 0), Color(0, 1, 0)}) {
        texture.Clear(color);
        Ptr<Texture> kept = Png::Decode(Png::Encode(texture), "test");
        for (int y = 0; y < 4; ++y) EXPECT_EQ(kept->GetPixel(0, y), color) << y;
    }
}

TEST_F(DrawTest, AWindowWithoutASizeLosesNothingThatStandsInTheScene) {
    Camera& camera = MakeCamera();
    Window::Resize(0, 0);
    EXPECT_NEAR(camera.ToViewport({0, 0, 5}).x, 0.5f, 0.01f);
    Loop::Advance(0.02f);
}

// Shown much smaller, each pixel is the mean of what it covers, also where sizes can't be halved evenly.
TEST_F(DrawTest, APictureThatIsShownSmallKeepsItsColoursInPlace) {
    for (auto [width, height] : {std::pair(64, 32), {75, 45}, {1, 40}}) {
        auto texture = New<Texture>(width, height);
        auto along = [](int i, int size) { return (static_cast<float>(i) + 0.5f) / static_cast<float>(size); };
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                texture->SetPixel(x, y, {along(x, width), along(y, height), 0.2f, x % 2 ? 1.f : 0.f});
        RenderTexture small(width / 9 + 1, height / 9);
        {
            Target target(small);
            FullScreen::Copy(*texture);
        }
        for (int y = 0; y < small.Height(); ++y)
            for (int x = 0; x < small.Width(); ++x) {
                Color seen = small.GetPixel(x, y);
                EXPECT_NEAR(seen.r, along(x, small.Width()), 0.06f) << width << ": " << x << " " << y;
                EXPECT_NEAR(seen.g, along(y, small.Height()), 0.06f) << width << ": " << x << " " << y;
                EXPECT_NEAR(seen.b, 0.2f, 0.01f);
                if (width > 1) EXPECT_NEAR(seen.a, 0.5f, 0.03f);
            }
    }
}

TEST_F(DrawTest, ALoadedPictureCanBeReadAndChangedAfterItWasForgottenOrDrawn) {
    for (const char* name : {"Textures/Scene/Noise", "Cubemaps/Day"}) {
        Ptr<Texture> texture = Texture::Load(name);
        ASSERT_TRUE(texture);
        Color before = texture->GetPixel(3, 5);
        texture->Forget();
        EXPECT_EQ(texture->GetPixel(3, 5), before);
        Texture::ForgetLoaded();
        texture = Texture::Load(name);
        texture->Id();
        EXPECT_EQ(texture->GetPixel(3, 5), before);
        texture->SetPixel(3, 5, {1, 0, 1});
        texture->Apply();
        EXPECT_EQ(texture->GetPixel(3, 5), Color(1, 0, 1));
    }
    Texture::ForgetLoaded();
}

TEST_F(DrawTest, AModelsLetterFIsNotMirrored) {
    Camera& camera = MakeCamera();  // looks back at what faces forwards
    camera.orthographic = true, camera.orthographicSize = 1;
    camera.Object().SetPosition({0, 0, 2});
    camera.Object().SetRotation(Euler(0, 180, 0));
    SceneObject& model = SceneObject::Make("model");
    Instantiate(Template::Load("Models/Test/F"), &model);
    auto& renderer = model.FindChild("F/turned/F")->Add<MeshRenderer>();
    renderer.mesh = Model::Load("Models/Test/F")->FindMesh("F");
    renderer.material = New<Material>("Test/Plain");
    renderer.material->Set("_Color", Color(1, 1, 1));
    Loop::Advance(0.02f);
    struct Point {
        int x, y;
        bool drawn;
    };
    for (Point point : {Point{20, 16, true}, {41, 16, false}, {44, 51, true}, {35, 32, true}, {44, 32, false}})
        EXPECT_EQ(Pixel(point.x, point.y).r == 1, point.drawn) << point.x << " " << point.y;
    for (size_t i = 0; i < renderer.mesh->vertices.size(); ++i)
        EXPECT_NEAR(renderer.mesh->uv[i].y, 0.5f + renderer.mesh->vertices[i].y / 1.5f, 0.001f);  // v goes up
    camera.Object().SetPosition({0, 0, -2});
    camera.Object().SetRotation(NoRotation);
    Loop::Advance(0.02f);
    EXPECT_EQ(Pixel(44, 16).r, 0) << "its back is seen";
}

TEST_F(DrawTest, BrokenFilesAreToldByNameAndReplaced) {
    static int runs = 0;  // a broken model or material is told once in a process, so each run names them anew
    const std::string run = std::to_string(++runs);
    const std::string model = "Model" + run, scene = "Scene" + run, material = "Red" + run;
    std::string folder = testing::TempDir() + "/broken";
    std::filesystem::create_directories(folder + "/Materials");
    auto write = [&](const std::string& name, const char* text) { std::ofstream(folder + "/" + name) << text; };
    write("Picture.png", "no picture");
    std::string cut = Png::Encode(*New<Texture>(6, 3, Color(1, 1, 1)));
    std::ofstream(folder + "/Cut.png", std::ios::binary) << cut.substr(0, cut.size() / 2);
    write(model + ".glb", "glTF");
    write(scene + ".gltf", R"({"asset":{"version":"2.0"},"scenes":[{"nodes":[7]}]})");
    write("Materials/" + material + ".json", R"({"shader": "Test/Plain", "properties": {"_Color": "red"}})");
    auto before = Resources::Roots();
    auto roots = before;
    roots.push_back(folder);
    Resources::SetRoots(roots);
    std::string told;
    Log::SetPrinting(false);
    int callback = Log::AddCallback([&](auto& text, auto&, Log::Type) { told += text + "\n"; });
    Ptr<Texture> picture = Texture::Load("Picture");
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->GetPixel(0, 0), Color(1, 0, 1));
    picture = Texture::Load("Cut");
    EXPECT_EQ(picture->Width(), 6);
    EXPECT_EQ(picture->GetPixel(5, 2), Color(1, 0, 1));
    EXPECT_FALSE(Model::Load(model));
    EXPECT_FALSE(Model::Load(scene));
    EXPECT_TRUE(Material::Load(material));
    for (auto& name : {std::string("Picture.png"), std::string("Cut.png"), model + ".glb", scene + ".gltf", material})
        EXPECT_NE(told.find(name), std::string::npos) << name << " in:\n" << told;
    Log::RemoveCallback(callback);
    Log::SetPrinting(true);
    Texture::ForgetLoaded();
    Resources::SetRoots(before);
    std::filesystem::remove_all(folder);
}

TEST_F(DrawTest, BrokenShadersTellTheirLineAndStillDraw) {
    std::string told;
    Log::SetPrinting(false);
    int callback = Log::AddCallback([&](auto& text, auto&, Log::Type) { told += text; });
    auto shader =
        Shader::Parse("Broken", "content/shaders/Broken.glsl",
                      "#pass\n#vertex\nvoid main() { gl_Position = vec4(0.0); }\n#fragment\nout vec4 Result;\n"
                      "void main() { Result = nothing; }\n");
    EXPECT_NE(shader->GetPass(0).program, 0u);
    EXPECT_NE(told.find("content/shaders/Broken.glsl:6"), std::string::npos) << told;
    EXPECT_THROW(Shader::Parse("X", "x.glsl", "#pass\n#pass blend=much\n"), std::exception);
    EXPECT_FALSE(Shader::Find("No/Such/Shader"));
    Log::RemoveCallback(callback);
    Log::SetPrinting(true);
}

TEST_F(DrawTest, WhatStandsBeforeTheFirstPassOfAShaderBelongsToAll) {
    const std::string pass =
        "#pass\n#vertex\nvoid main() { gl_Position = SHARED; }\n"
        "#fragment\nout vec4 Result;\nvoid main() { Result = SHARED; }\n";
    std::string told;
    int callback = Log::AddCallback([&](auto& text, auto&, Log::Type) { told += text; });
    Shader::Parse("Shared", "Shared.glsl", "#define SHARED vec4(0.0)\n" + pass + pass)->Warm();
    EXPECT_EQ(told, "");
    Log::RemoveCallback(callback);
}

TEST_F(DrawTest, EffectsRunInTurnOnTheFinishedPicture) {
    Camera& camera = MakeCamera();
    camera.background = {0.5f, 0.5f, 0.5f};
    for (int i = 0; i < 2; ++i) {
        auto& effect = camera.Object().Add<MaterialEffect>();
        effect.material = New<Material>("Test/Darker");
        effect.material->Set("_Share", 0.5f);
    }
    Loop::Advance(0.02f);
    EXPECT_NEAR(Pixel(32, 32).r, 0.125f, 0.01f);
}

TEST_F(DrawTest, StepsAreSoftenedWhileNothingElseDoes) {
    MakeCamera();
    Show({{-2, -1, 0}, {-2, 0.3f, 0}, {2, -0.3f, 0}}, {1, 1, 1}, 1);  // a gently sloping edge
    auto greys = [&] {
        Loop::Advance(0.02f);
        int count = 0;
        for (int x = 8; x < 56; ++x)
            for (int y = 0; y < 64; ++y) count += Pixel(x, y).r > 0.1f && Pixel(x, y).r < 0.9f;
        return count;
    };
    EXPECT_EQ(greys(), 0);
    Quality::SetSmoothEdges(true);
    EXPECT_GT(greys(), 20);
    EXPECT_NEAR(Pixel(8, 25).r, 1, 0.01f) << "faces stay as they are";
}

// A strip that turns everything upside down: dark is bright, and each colour its opposite.
TEST_F(DrawTest, APlaceGivesThePictureTheColoursOfItsLook) {
    auto strip = New<Texture>(1024, 32);
    for (int x = 0; x < 1024; ++x)
        for (int y = 0; y < 32; ++y)
            strip->SetPixel(x, y, {1 - (x % 32) / 31.f, 1 - y / 31.f, 1 - static_cast<float>(x / 32) / 31.f});
    MakeCamera().background = {0.2f, 0.43f, 0.9f};
    auto& environment = SceneObject::Make("place").Add<Environment>();
    environment.grade = strip;
    environment.OnCreated();
    auto expect = [this](Color wanted) {
        Loop::Advance(0.02f);
        Color seen = Pixel(32, 32);
        EXPECT_NEAR(seen.r, wanted.r, 0.02f);
        EXPECT_NEAR(seen.g, wanted.g, 0.02f);
        EXPECT_NEAR(seen.b, wanted.b, 0.04f);  // between two squares
    };
    expect({0.8f, 0.57f, 0.1f});
    Quality::SetGrading(false);
    expect({0.2f, 0.43f, 0.9f});
    Quality::SetGrading(true);
}

TEST_F(DrawTest, EveryShaderOfTheGameCompiles) {
    std::string told;
    int callback = Log::AddCallback([&](auto& text, auto&, Log::Type) { told += text; });
    for (const std::string& name : Resources::Names(ResourceKind::Shader, "shaders/")) {
        auto file = Resources::Find(ResourceKind::Shader, name);
        if (Resources::Read(*file).find("#pass") == std::string::npos) continue;  // read by others
        for (bool best : {true, false}) {
            Shader::SetKeyword("BEST_GRAPHICS", best);
            Shader::SetKeyword("SIMPLE_GRAPHICS", !best);
            Shader::Find(name.substr(8))->Warm();
        }
    }
    Log::RemoveCallback(callback);
    EXPECT_EQ(told, "");
}

}  // namespace
