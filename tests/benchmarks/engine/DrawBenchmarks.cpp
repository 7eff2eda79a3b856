#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include "engine/draw/Camera.h"
#include "engine/draw/Environment.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Model.h"
#include "engine/draw/Quality.h"
#include "engine/draw/SceneRenderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/files/Resources.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Template.h"

using namespace Engine;

namespace {

// Five cars on a road by the sea, as in a race: the nearest one in full, the others in their plainer form. Without the
// road more of them are in full, about 70,000 triangles in all.
class Race {
public:
    explicit Race(bool road) {
        Resources::SetRoots({SOURCE_FOLDER "/content", ASSETS_FOLDER});
        Loop::Reset();
        Window::EnsureOpen();
        Window::Resize(1280, 720);
        auto& environment = SceneObject::Make("environment").Add<Environment>();
        environment.light = LightPreset::Load("day");
        environment.sky = Material::Load("Scene/SkyDay");
        environment.SetReflection(Texture::Load("Cubemaps/Day"));
        if (road)
            for (const char* part : {"Models/Roads/Saltmere/saltmere_1_land", "Models/Roads/Saltmere/saltmere_1"})
                Instantiate(Template::Load(part));
        const char* names[] = {"norvane_tern", "aurelle_sable", "ketterick_gyre", "tamarin_pip", "norvane_mastiff"};
        for (int i = 0; i < 5; ++i)
            AddCar(names[i], Place + Turn * Vector3(i % 2 ? 1.8f : -1.8f, 0, 7.f + 8 * static_cast<float>(i)),
                   i > (road ? 0 : 2));
        auto& camera = SceneObject::Make("camera").Add<Camera>();
        camera.fieldOfView = 55;
        camera.Object().tag = "MainCamera";
        camera.Object().SetPosition(Place + Up * 2.1f);
        camera.Object().SetRotation(Turn * Euler(6, 0, 0));
        SceneRenderer::Warm();
    }
    ~Race() {
        Loop::Reset();
        Quality::SetPictureShare(1);
    }
    void DrawFrame() {
        Loop::Advance(0.02f);
        glFinish();
    }

private:
    static inline const Vector3 Place{-2975, 6.7f, -860};
    static inline const Quaternion Turn = Euler(0, 12, 0);

    static void AddCar(const std::string& name, Vector3 place, bool plainer) {
        struct Part {
            const char* node;
            const char* shader;
            const char* texture;
        };
        const Part parts[] = {{"body", "BodyMetallic", ""},   {"exterior", "Decor", "decor"},
                              {"interior", "Decor", "decor"}, {"glass", "Glass", ""},
                              {"lights", "Lights", "lights"}, {"lights_glass", "LightsGlass", ""}};
        Ptr<Model> model = Model::Load("Models/Parts/" + name + "/" + name);
        SceneObject& car = SceneObject::Make(name);
        car.SetPosition(place);
        car.SetRotation(Turn);
        for (const Part& part : parts) {
            auto& renderer = SceneObject::Make(part.node, &car).Add<MeshRenderer>();
            renderer.Object().SetLocalPosition(Vector3(0));
            renderer.Object().SetLocalRotation(NoRotation);
            renderer.mesh = model->FindMesh(std::string(part.node) + (plainer ? "_lod1" : "_lod0"));
            renderer.material = New<Material>(std::string("Custom/Car/") + part.shader);
            renderer.material->Set("_Color", Color(0.62f, 0.02f, 0.04f, 0.8f));
            renderer.material->Set("_SecondColor", Color(1, 0.25f, 0.1f));
            if (*part.texture)
                renderer.material->Set("_MainTex", Texture::Load("Textures/Cars/" + name + "/" + part.texture));
        }
    }
};

void FiveCarsOnARoad(benchmark::State& state) {
    Race race(true);
    Quality::SetPictureShare(static_cast<float>(state.range(0)) / 100);
    race.DrawFrame();
    for (auto _ : state) race.DrawFrame();
    state.counters["triangles"] = SceneRenderer::Triangles();
}
BENCHMARK(FiveCarsOnARoad)
    ->ArgName("percent")
    ->Arg(100)
    ->Arg(70)
    ->Arg(50)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

// Reach: 60 frames a second at the full size with the UI over them.
void FiveCarsAndWidgets(benchmark::State& state) {
    Race race(false);
    Instantiate(Template::Parse("hud", "hud", R"(<object name="Hud"><Canvas/>
        <use template="Ui/Elements/Counter" rect="topright 140 44 16 12" value="48250"/>
        <use template="Ui/Elements/ButtonPrimary" rect="bottomright 168 52 16 12" text="Start"/>
        <use template="Ui/Elements/Panel" rect="left 200 300 16 0"/>
    </object>)"));
    race.DrawFrame();
    for (auto _ : state) race.DrawFrame();
    state.counters["triangles"] = SceneRenderer::Triangles();
}
BENCHMARK(FiveCarsAndWidgets)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
