#include <gtest/gtest.h>

#include "engine/core/Time.h"
#include "engine/draw/Window.h"
#include "engine/scene/BezierSpline.h"
#include "engine/scene/Loop.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/Range.h"
#include "game/frame/ResourcesManager.h"
#include "game/minigames/BrakeRaceCar.h"
#include "game/minigames/BrakeRaceCarControl.h"
#include "game/minigames/BrakeRaceController.h"
#include "game/rules/CarBuilding.h"
#include "game/start/ApplicationManager.h"
#include "tests/game/car/FakeRun.h"

using namespace Engine;
using namespace Game;

namespace {

// How hard the brake race is, measured: each car drives each track with gas for so long, then brakes.
class BrakeWindow : public testing::Test {
protected:
    BrakeWindow() {
        Loop::Reset();
        Window::EnsureOpen();
        GlobalData::LoadConfigurations(true);
        GlobalData::GameSettings = New<GameSettings>();
        GlobalData::UserProfile = ApplicationManager::CreateProfile();
        run = SceneObject::Make("race").Add<FakeRun>();
    }
    ~BrakeWindow() override {
        if (car) car->Destroy();
        Loop::Reset();
        GlobalData::UserProfile = nullptr;
        GlobalData::GameSettings = nullptr;
        GlobalData::Configurations = nullptr;
    }

    void Load(const std::string& track) {
        if (place) place->DestroyNow();
        place = ResourcesManager::InstantiatePrefab(run->Object(), track);
        run->centre = BrakeRaceController::ToLine(*place->FindInChildren<BezierSpline>());
    }
    void Take(const CarConfig& config) {
        if (car) car->Destroy();
        data = CarBuilding::ToCarData(config);
        run->player = car = New<BrakeRaceCar>(data, CarVisualSettings{.generateVinyls = false});
        car->Compile();
        auto& control = Control();
        control.Trajectory = run->centre;
        control.startTime = place->Get<BrakeRaceTrack>().startPlayerTime;
        control.SetParams(New<CarParams>(*data));
        control.InitModifiers();
    }
    BrakeRaceCarControl& Control() { return dynamic_cast<BrakeRaceCarControl&>(*car->controlComp); }

    static constexpr float Limit = 3;
    // Seconds until it stands inside the zone; 0 when it doesn't in time.
    float Drive(float gas, float grip = 1, float slip = 0) {
        auto& control = Control();
        control.SetPositionAndRotation(control.startTime);
        Loop::Advance(Time::FixedStep());  // the zone forgets the last run
        control.isFinished = control.isInFinishCollider = control.isBreak = control.isAccelerates = false;
        control.startSlipTime = control.carParams->startSlipTime;
        control.gripCoeff = grip;
        control.controlCoeff = slip;
        control.SetSpeed(0);
        control.currentGearIndex = 0;
        control.gearChangeTimeout = 0;
        run->SetPhase(RacePhase::Go);
        EventManager::DispatchEvent(EventTypeConstants::START_LIGHTS_GO);
        float time = 0;
        for (; time <= Limit && !control.isFinished; time += Time::FixedStep()) {
            if (time > gas + 0.1f && control.Speed() == 0) break;  // it stands before the zone
            control.requestedAccelerate = time < gas;
            control.requestedBrake = !control.requestedAccelerate;
            run->trackTime = time;
            Loop::Advance(Time::FixedStep());
        }
        bool isInside = control.isFinished && control.isInFinishCollider;
        run->SetPhase(RacePhase::Steady);
        return isInside ? time : 0;
    }
    // The moments of braking that win, of somebody who has started well; none: nothing between.
    Range Window() {
        constexpr float Coarse = 0.3f, Fine = 0.01f;
        auto wins = [this](float gas) { return Drive(gas, 0.8f, 0.2f) > 0; };
        float inside = 0.4f;
        while (inside < Limit && !wins(inside)) inside += Coarse;
        if (inside >= Limit) return {0, 0};
        auto edge = [&](float in, float out) {
            while (std::abs(in - out) > Fine) (wins((in + out) / 2) ? in : out) = (in + out) / 2;
            return in;
        };
        return {edge(inside, inside - Coarse), edge(inside, inside + 2 * Coarse)};
    }

    Ref<FakeRun> run;
    Ref<SceneObject> place;
    Ptr<CarData> data;
    Ptr<Car> car;
};

// Half of a player's tries lie within 0.1 s of the moment that he aims at, seven of ten within 0.16 s, when he needs
// 0.3 s to react.
TEST_F(BrakeWindow, EveryCarHasThreeTenthsOfASecondToBrakeIn) {
    constexpr float Least = 0.32f;
    for (const char* track : {"Prefabs/Brake/Sea", "Prefabs/Brake/Bend", "Prefabs/Brake/Slalom"}) {
        Load(track);
        for (auto& config : GlobalData::Configurations->Cars) {
            Take(*config);
            Range window = Window();
            std::printf("%-20s %-18s brake %.2f to %.2f s after green\n", track, config->id.c_str(), window.min,
                        window.max);
            EXPECT_GE(window.max - window.min, Least) << track << ", " << config->id;
        }
    }
}

TEST_F(BrakeWindow, SpinningTyresCostTime) {
    Load("Prefabs/Brake/Sea");
    Take(*GlobalData::Configurations->Cars[0]);
    auto way = [&](float slip) {
        Drive(1, 1, slip);
        return Control().trajectoryTime;
    };
    float calm = way(0), halfway = way(0.4f), limiter = way(1);
    EXPECT_GT(calm, halfway);
    EXPECT_GT(halfway, limiter);
}

}  // namespace
