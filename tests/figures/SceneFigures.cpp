#include <algorithm>
#include <cmath>
#include <cstdio>
#include <functional>

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/FullScreen.h"
#include "engine/draw/SceneRenderer.h"
#include "engine/draw/Window.h"
#include "engine/input/Player.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "game/car/PlayerCarControl.h"
#include "game/car/Trajectory.h"
#include "game/data/GlobalData.h"
#include "game/frame/Layers.h"
#include "game/frame/SettingsManager.h"
#include "game/race/PrerenderRaceCarPlaceController.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"
#include "tests/figures/Figures.h"
#include "tests/figures/Film.h"
#include "tests/figures/NewPlayer.h"
#include "tests/figures/Races.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

// How far everything is that a camera shows, but for cars.
class Depths {
public:
    static constexpr int Width = 128, Height = 72;
    explicit Depths(const Camera& camera) : near(camera.near), far(camera.far) {
        CameraView view = camera.View(static_cast<float>(Width) / Height);
        view.sky = false;
        view.mask &= ~Layers::CARS.Mask();  // rivals in the way are seen through
        auto scene = New<RenderTexture>(Width, Height), shown = New<RenderTexture>(Width, Height);
        scene->Clear({0, 0, 0, 1});
        {
            Target target(*scene);
            SceneRenderer::Draw(view);
        }
        auto depths = New<DepthTexture>();
        depths->Take(*scene);
        Material::SetGlobal("_DepthTex", Ptr<Texture>(depths));
        auto material = New<Material>("Custom/ZBuffer");
        material->Set("_DepthLevel", Level);
        FullScreen::Blit(scene, *shown, *material);
        picture = shown->ReadBack();
    }
    // Of a place in the picture, 0 to 1.
    float Metres(float x, float y) const {
        const int column = std::clamp(static_cast<int>(x * Width), 0, Width - 1);
        const int row = std::clamp(static_cast<int>(y * Height), 0, Height - 1);
        const float depth = std::pow(std::max(picture->GetPixel(column, row).r, 0.002f), 1 / (600 * Level));
        return near * far / (far - depth * (far - near));
    }
    // What lies nearer than so many metres, as a share of the picture.
    float Nearer(float metres) const {
        int count = 0;
        for (int y = 0; y < Height; ++y)
            for (int x = 0; x < Width; ++x)
                count +=
                    Metres((static_cast<float>(x) + 0.5f) / Width, (static_cast<float>(y) + 0.5f) / Height) < metres;
        return static_cast<float>(count) / (Width * Height);
    }

private:
    static constexpr float Level = 1 / 30.f;
    float near, far;
    Ptr<Texture> picture;
};

// The share of a car in the picture that something else covers.
float Hidden(const Car& car, const Camera& camera, const Depths& depths) {
    constexpr auto Slack = [](float metres) { return 0.5f + metres * metres / 1000; };  // as far as depths tell
    int hidden = 0, all = 0;
    for (float x : {-0.4f, 0.f, 0.4f})
        for (float y : {0.3f, 0.75f})
            for (float z : {-0.42f, -0.2f, 0.f, 0.2f, 0.42f}) {
                const Vector3 point = car.sceneObject->Rotation() * (Vector3(x, y, z) * car.Size()),
                              place = camera.ToViewport(car.sceneObject->Position() + point);
                if (place.z < 0 || place.x < 0 || place.x > 1 || place.y < 0 || place.y > 1) continue;
                ++all;
                hidden += depths.Metres(place.x, place.y) < place.z - Slack(place.z);
            }
    return static_cast<float>(hidden) / static_cast<float>(std::max(all, 1));
}

// A race from its first picture to its result.
class Filming {
public:
    Filming(const std::string& path, const Ptr<RaceData>& description) : film(path) {
        EmptyStage();
        UiController::Instance()->ShowScreen(ScreenType::Race, description);
        GameRun::Until([] { return GameRun::IsOn(ScreenType::Race); });
        race = RaceController::Instance();
    }
    void Shoot(const Driver& driver) {
        ShootOpening();
        Drive(driver);
        ShootEnd();
    }

private:
    static constexpr float Frame = 0.04f;

    // With a good start, and the way into the race's own view.
    void ShootOpening() {
        constexpr float Look = 1.6f, After = 3.2f;  // seconds: before he goes on, and from GO
        float asked = 0, going = 0;
        for (float time = 0; time < 40 && going < After; time += Frame) {
            const RacePhase phase = race->Phase();
            if (phase == RacePhase::Ready || phase == RacePhase::StartMinigame) asked += Frame;
            if (asked > Look && !Player::Sees("RaceStartLights/Go")) Player::Press(Key::Space), asked = 0;
            if (phase == RacePhase::Go) going += Frame;
            if (phase == RacePhase::Go && Player::Sees("RaceStartLights/Go")) Player::Press("RaceStartLights/Go");
            Advance(3);
        }
        film.Cut();
    }
    // Pictures are taken before the finish, and wherever something is in the way.
    void Drive(const Driver& driver) {
        constexpr float Last = 60;  // metres
        const CarControl& me = *race->PlayerCar()->controlComp;
        for (float time = 0; race->Phase() == RacePhase::Go && time < 200; time += Frame) {
            if (Time::Scale() < 1) ObeyHints(*race);  // the first race waits for who does what it asks
            driver(*race);
            const bool isNear = (me.finishTime - me.trajectoryTime) * me.Trajectory->Distance() < Last;
            Advance(isNear ? 2 : 10, isNear);
        }
        Steer(0);
    }
    void ShootEnd() {
        constexpr float After = 1.5f;
        float over = 0;
        for (float time = 0; time < 12 && over < After; time += Frame) {
            if (race->Phase() == RacePhase::AfterFinish) over += Frame;
            Advance(2);
        }
    }

    void Advance(int every, bool isFilmed = true) {
        Loop::Advance(Frame);
        if (++frames % every == 0 && (IsDisturbed() || isFilmed)) film.Take();
    }
    bool IsDisturbed() const {
        constexpr float Near = 1.2f;  // metres
        const Camera* camera = Camera::Main();
        if (!camera) return false;
        const Depths depths(*camera);
        const float hidden = Hidden(*race->PlayerCar(), *camera, depths), near = depths.Nearer(Near);
        if (hidden < 0.15f && near < 0.02f) return false;
        std::printf("    %5.2f s, %s: %.0f%% of the car are hidden, %.0f%% of the picture are at the camera\n",
                    static_cast<float>(frames) * Frame, EnumToText(race->Phase()).c_str(), 100 * hidden, 100 * near);
        return true;
    }

    Film film;
    RaceController* race = nullptr;
    int frames = 0;
};

// Another car each time: short ones, long ones, low ones and high ones.
void TakeCar(size_t turn) {
    const auto& cars = GlobalData::Configurations->Cars;
    const CarConfig& car = *cars[turn * 5 % cars.size()];
    if (!UserProfileExtensions::GetCar(User(), car.id)) User().Cars.push_back(CarBuilding::ToCarData(car));
    Profile().ActiveCarModel = car.id;
}

}  // namespace

// Each series at all wins in a row that change its cars, with all cars in turn.
void PrintCards(int) {
    GameRun run;
    GameRun::ToHub();
    SettingsManager::ApplyAll(*GlobalData::GameSettings);
    Random::Seed(static_cast<unsigned>(Seed));
    Film film("build/pictures/cards/cards");
    size_t turn = 0;
    for (auto& kind : RaceKinds::All())
        for (int wins = 0; kind.series && RaceGenerators::OfSeries(kind.origin) && wins < 5; ++wins) {
            TakeCar(turn++);
            Ptr<RaceData> race = SeriesRace(kind.origin, wins);
            SceneObject& place = Instantiate(Template::Load("Prefabs/PrerenderSpawners/Prerender"));
            auto& studio = place.Get<PrerenderRaceCarPlaceController>();
            Started<> shot = studio.StartTask(studio.Shot(race));
            GameRun::Until([&] { return shot.Done(); });
            place.DestroyNow();
            SplashScreenController::Instance()->ShowByType(kind.card, true, race);
            GameRun::Wait(1);
            film.Take();
            SplashScreenController::Instance()->HideImmidiately();
        }
}

// Of all kinds of races in turn, on each road and at each hour, with all cars.
void PrintScenes(int races) {
    NewPlayer player;
    SettingsManager::ApplyAll(*GlobalData::GameSettings);
    Window::Resize(768, 432);
    Random::Seed(static_cast<unsigned>(Seed));
    using enum TimesOfDayTypes;
    constexpr TimesOfDayTypes Hours[] = {Day, Evening, Day, Night};
    for (int i = 0; i < (races ? races : 24); ++i) {
        TakeCar(static_cast<size_t>(i));
        Ptr<RaceData> race = RaceOfAnyKind(i);
        race->Track->TimesOfDay = Hours[i % 4];
        const std::string name =
            std::to_string(i) + "-" + EnumToText(race->Origin) + "-" + race->Track->Id + "-" + Profile().ActiveCarModel;
        std::printf("  %s\n", name.c_str());
        Filming("build/pictures/scenes/" + name, race).Shoot(i % 3 == 2 ? Idle : BestDriver(*race));
        std::fflush(stdout);
    }
}

}  // namespace Figures
