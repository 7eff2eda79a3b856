#include <epoxy/gl.h>
#include <sys/resource.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/core/TextTools.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Environment.h"
#include "engine/draw/Quality.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/SceneRenderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/input/Device.h"
#include "engine/input/Player.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "game/car/GarageCar.h"
#include "game/data/GlobalData.h"
#include "game/frame/SettingsManager.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/DebugRace.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/styling/CarLook.h"
#include "game/ui/UiController.h"
#include "tests/figures/Figures.h"
#include "tests/figures/Film.h"
#include "tests/figures/NewPlayer.h"
#include "tests/figures/Races.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

// Four cars in traffic, as a street race begins, with everybody on his lane.
Ptr<RaceData> StreetRace(const std::string& road, TimesOfDayTypes hour) {
    DebugRaceData setup = DefaultDebugRace();
    setup.trackId = road;
    setup.timesOfDayType = hour;
    setup.raceStartType = RaceStartType::Moving;
    setup.trafficVariant = "all_lanes_02";
    setup.members[0].LaneNum = "lane_3";
    constexpr struct {
        const char *lane, *replay;
        float ahead;
    } Rivals[] = {{"lane_4", "lane_4_to_34_00", 0.003f},
                  {"lane_3", "lane_3_to_34_00", 0.008f},
                  {"lane_2", "lane_2_to_all_00", 0.005f}};
    for (int i = 0; i < 3; ++i) {
        setup.members[i + 1].LaneNum = Rivals[i].lane;
        setup.members[i + 1].Replay = Rivals[i].replay;
        setup.members[i + 1].TimeOffset = Rivals[i].ahead;
    }
    return BuildDebugRace(setup, UserProfileExtensions::GetActiveCar(User()));
}

void DriveOn(RaceController& race, float seconds) {
    Driver driver = GoodDriver();
    for (float time = 0; time < seconds; time += 0.04f) {
        driver(race);
        Loop::Advance(0.04f);
    }
}

// The same race each time, so that two states of the game can be compared.
RaceController& Show(const std::string& road, TimesOfDayTypes hour, float seconds) {
    Window::Resize(160, 90);
    EmptyStage();
    Random::Seed(1);
    RaceController& race = Begin(StreetRace(road, hour));
    Random::Seed(1);
    DriveOn(race, seconds);
    Camera::Main()->layers = 0xFFFFFFDF;
    Window::Resize(1280, 720);
    Loop::Advance(0.02f, 3);
    return race;
}

rusage Used(int whose) {
    rusage used{};
    getrusage(whose, &used);
    return used;
}

double ProcessorTime(int whose) {
    rusage used = Used(whose);
    return static_cast<double>(used.ru_utime.tv_sec + used.ru_stime.tv_sec) * 1e3 +
           static_cast<double>(used.ru_utime.tv_usec + used.ru_stime.tv_usec) / 1e3;
}

// The middle frame tells most: others on the machine make some of them longer.
void Measure(const std::string& what, int frames) {
    Screen::DrawWhenRead(false);
    Loop::Advance(1 / 60.f, 3);
    std::vector<double> times;
    long faults = Used(RUSAGE_SELF).ru_minflt;
    double all = ProcessorTime(RUSAGE_SELF), main = ProcessorTime(RUSAGE_THREAD);
    for (int i = 0; i < frames; ++i) {
        double begun = Device::SecondsSinceStart();
        Loop::Advance(1 / 60.f);
        glFinish();
        times.push_back((Device::SecondsSinceStart() - begun) * 1e3);
    }
    Screen::DrawWhenRead(true);
    std::ranges::sort(times);
    std::printf(
        "  %-28s %5.1f ms a frame (%.1f to %.1f), of processors %5.1f, %4.1f on the main thread, %ld pages "
        "fetched, %d triangles\n",
        what.c_str(), times[frames / 2], times[frames / 10], times[frames * 9 / 10],
        (ProcessorTime(RUSAGE_SELF) - all) / frames, (ProcessorTime(RUSAGE_THREAD) - main) / frames,
        (Used(RUSAGE_SELF).ru_minflt - faults) / frames, SceneRenderer::Triangles());
    std::fflush(stdout);
}

constexpr struct {
    const char* name;
    TimesOfDayTypes hour;
} Hours[] = {{"day", TimesOfDayTypes::Day}, {"evening", TimesOfDayTypes::Evening}, {"night", TimesOfDayTypes::Night}};

}  // namespace

void PrintFrames(int frames) {
    NewPlayer player;
    SettingsManager::ApplyAll(*GlobalData::GameSettings);
    Quality::SetFrameRate(999);
    for (auto& track : GlobalData::Configurations->Tracks)
        for (auto& hour : Hours) {
            if (track->race == 0) continue;  // a drag race ends too soon
            constexpr int Places = 3, Seconds = 12;
            RaceController& race = Show(track->id, hour.hour, 6);
            for (int place = 0; place < Places; ++place) {
                if (place > 0) DriveOn(race, Seconds);
                Measure(Format("{0}, {1}, {2} s", track->id, hour.name, 6 + place * Seconds), frames ? frames : 60);
            }
        }
}

// Each option by itself, over the picture that a new player gets.
void PrintOptions(int frames) {
    NewPlayer player;
    GameSettings& settings = *GlobalData::GameSettings;
    SettingsManager::ApplyAll(settings);
    Show("saltmere_1", TimesOfDayTypes::Day, 6);
    Time::SetScale(0);  // the same picture for all
    const GameSettings before = settings;
    constexpr struct {
        const char* name;
        void (*change)(GameSettings&);
    } Options[] = {
        {"as it begins", [](GameSettings&) {}},
        {"whole size", [](GameSettings& s) { s.ResolutionSize = ScreenResolutionSize::DEFAULT; }},
        {"half the size", [](GameSettings& s) { s.ResolutionSize = ScreenResolutionSize::DEFAULT_50; }},
        {"best car shadow", [](GameSettings& s) { s.CarShadowMode = CarShadowSettingsMode::Best; }},
        {"dynamic reflections", [](GameSettings& s) { s.ReflectionsMode = RealtimeReflectionMode::Dynamic; }},
        {"best car finish", [](GameSettings& s) { s.ShaderDetails = ShaderDetailsType::Best; }},
        {"smooth edges", [](GameSettings& s) { s.AntialiasingTrack = 2; }},
        {"strong lights", [](GameSettings& s) { s.CarLightMode = CarLightSettingsMode::High; }},
        {"no post-processing", [](GameSettings& s) { s.PostProcess = false; }},
        {"no fog", [](GameSettings& s) { s.FogTrackEnabled = false; }}};
    for (auto& option : Options) {
        option.change(settings);
        SettingsManager::ApplyAll(settings);
        SettingsManager::ApplyConditional(settings, true);
        Measure(option.name, frames ? frames : 120);
        settings = before;
    }
    Time::SetScale(1);
}

void PrintPictures(int seconds) {
    NewPlayer player;
    SettingsManager::ApplyAll(*GlobalData::GameSettings);
    const std::string folder = "build/pictures/roads/";
    std::filesystem::create_directories(folder);
    for (auto& track : GlobalData::Configurations->Tracks)
        for (auto& hour : Hours) {
            Show(track->id, hour.hour, static_cast<float>(seconds ? seconds : 6));
            std::string path = folder + track->id + "-" + hour.name + ".png";
            Png::Save(*Screen::Picture()->ReadBack(), path);
            std::printf("  %s\n", path.c_str());
        }
}

namespace {

// Where a car stands to be photographed, with the camera.
class PhotoSpot {
public:
    PhotoSpot(Vector3 at, float yaw) : at(at), yaw(yaw) {
        camera.tag = "MainCamera";
        auto& eye = camera.Add<Camera>();
        eye.order = 100;
        eye.fieldOfView = 34;
        spot.SetPosition(at);
        spot.SetRotation(Euler(0, yaw, 0));
    }
    ~PhotoSpot() {
        spot.Destroy();
        camera.Destroy();
        Loop::Advance(0.02f);
    }
    Ptr<Car> Put(const Ptr<CarData>& car) { return Car::Make<GarageCar>(car, {}, spot, "car"); }
    void LookFrom(float side, float pitch, float distance) {  // 180: its front
        const Quaternion look = Euler(pitch, yaw + side, 0);
        camera.SetRotation(look);
        camera.SetPosition(at + Up * 0.65f - look * Forward * distance);
        Loop::Advance(0.02f, 2);
    }

private:
    const Vector3 at;
    const float yaw;
    SceneObject &camera = SceneObject::Make("eye"), &spot = SceneObject::Make("spot");
};

// What a player sees of them in the garage, and on the road.
void Photograph(const std::string& place, const std::string& folder, Vector3 at, float yaw, float distance) {
    constexpr struct {
        const char* name;
        float yaw, pitch;
    } Sides[] = {{"front", 145, 5}, {"side", 90, 3}, {"rear", 35, 5}, {"behind", 0, 11}};
    PhotoSpot spot(at, yaw);
    for (auto& config : GlobalData::Configurations->Cars) {
        auto car = spot.Put(CarBuilding::ToShowcaseCarData(*config));
        for (auto& side : Sides) {
            spot.LookFrom(side.yaw, side.pitch, distance);
            Png::Save(*Screen::Picture()->ReadBack(), folder + place + "-" + config->id + "-" + side.name + ".png");
        }
        car->Destroy();
    }
}

}  // namespace

void PrintCars(int) {
    NewPlayer player;
    SettingsManager::ApplyAll(*GlobalData::GameSettings);
    const std::string folder = "build/pictures/cars/";
    std::filesystem::create_directories(folder);
    Window::Resize(960, 540);
    Quality::SetPictureShare(1);
    EmptyStage();
    SceneObject& hall = Instantiate(Template::Load("Prefabs/Stage/Garage"));
    Photograph("hall", folder, {0, 0, 1.8f}, 226, 6);
    hall.Destroy();
    for (auto& hour : Hours) {
        std::string scene = std::string("Saltmere_") + hour.name;
        Scenes::Load(scene);
        GameRun::Until([&] { return Scenes::IsLoaded(scene); });
        Camera::Main()->Object().SetActive(false);
        SceneObject& road = Instantiate(Template::Load("Prefabs/Roads/saltmere_1"));
        Photograph(std::string("road-") + hour.name, folder, {-2975, 6.76f, -860}, 12, 7);
        road.Destroy();
        Scenes::Unload(*Scenes::Find(scene));
        Loop::Advance(0.02f, 3);
    }
    std::printf("  %s\n", folder.c_str());
}

namespace {

void FilmPaints(const std::string& place, Vector3 at, float yaw) {
    PhotoSpot spot(at, yaw);
    for (auto& config : GlobalData::Configurations->Cars) {
        Film film("build/pictures/paints/" + place + "-" + config->id);
        for (PaintType finish : {PaintType::Metallic, PaintType::Chrome, PaintType::Matted})
            for (const char* colour : {"Black", "Red", "Copper", "Navy", "White"}) {
                Ptr<CarData> data = CarBuilding::ToCarData(*config);
                MaterialData& paint = *CarLook::FindMaterial(*data, MaterialType::body);
                paint.Paints = {colour};
                paint.PaintType = finish;
                auto car = spot.Put(data);
                for (float side : {180.f, 154.f, 128.f, 45.f, 205.f}) spot.LookFrom(side, 5, 5.2f), film.Take();
                car->Destroy();
            }
    }
}

}  // namespace

// What cars mirror in the hub and in the garage: a colour a row, with a sheet for each finish.
void PrintPaints(int) {
    NewPlayer player;
    GlobalData::GameSettings->ShaderDetails = ShaderDetailsType::Best;
    SettingsManager::ApplyAll(*GlobalData::GameSettings);
    Window::Resize(768, 432);
    Quality::SetPictureShare(1);
    EmptyStage();
    SceneObject& terrace = Instantiate(Template::Load("Prefabs/Stage/Lookout"));
    auto& light = SceneObject::Make("light").Add<Environment>();
    light.light = LightPreset::Load("lookout");
    light.sky = Material::Load("Scene/SkySunset");
    light.SetReflection(Texture::Load("Cubemaps/Lookout"));
    light.SetGrade(Texture::Load("Textures/Grades/sunset"));
    FilmPaints("hub", {0, 0, -9}, 314);
    light.Object().Destroy();
    terrace.Destroy();
    Instantiate(Template::Load("Prefabs/Stage/Garage"));
    FilmPaints("garage", {0, 0, 1.8f}, 226);
    std::printf("  build/pictures/paints/\n");
}

// What the hub's camera shows on its way around the car, and on its flight.
void PrintHub(int) {
    GameRun run;
    GameRun::ToHub();
    SettingsManager::ApplyAll(*GlobalData::GameSettings);
    const std::string folder = "build/pictures/hub/";
    std::filesystem::create_directories(folder);
    Window::Resize(1280, 720);
    for (int i = 0; i < 12; ++i) {
        GameRun::Wait(2.5f);
        Png::Save(*Screen::Picture()->ReadBack(), folder + std::to_string(10 + i) + ".png");
    }
    Player::Press("Tabs/Cars");
    GameRun::Wait(3);
    Png::Save(*Screen::Picture()->ReadBack(), folder + "cars.png");
    std::printf("  %s\n", folder.c_str());
}

}  // namespace Figures
