#pragma once

#include "game/car/Car.h"
#include "game/car/RaceRun.h"
#include "game/frame/Singleton.h"
#include "game/rules/RaceData.h"

namespace Engine {
class BezierSpline;
}

namespace Game {

class BrakeRaceCarControl;

// The root of a brake race's track. Below it stand the way of the car as a BezierSpline, the zone to stop in (tag
// "Finish"), the line behind it ("FinishPoint") and loose things to hit ("Obstacles").
class BrakeRaceTrack : public Component {
public:
    float startPlayerTime = 0;  // where the car stands at first, from 0 at the beginning of its way to 1
    TYPE_OF(BrakeRaceTrack, Component)
};

// Start, stop inside the zone, and be in time. The race is judged once, in the moment that ends it.
class BrakeRaceController : public Singleton<BrakeRaceController>, public RaceRun {
public:
    List<std::string> trackTemplates;  // one by chance
    std::string stage;                 // what every run needs besides: camera, cutscenes, tyres

    void Initialize(float time, const Ptr<CarData>& car);  // seconds from the green light
    void Restart();                                        // takes everything away
    void Cancel();                                         // the player leaves: lost
    bool CheckRaceResult() const { return isWon; }
    float timer() const { return goalTime - trackTime; }        // seconds left
    BrakeRaceCarControl* PlayerControl() const;                 // none before a run
    static Ptr<Trajectory> ToLine(const BezierSpline& spline);  // as cars follow it
    using RaceRun::Pause;                                       // a component has the name, too

    const RaceData& Description() const override { return *description; }
    Ptr<Car> Player() const override { return playerCar; }
    const Trajectory* Centre() const override { return line.Get(); }
    float TrackTime() const override { return trackTime; }
    void Finish(Car& car) override;
    bool IsWon() const override { return isWon; }

    void OnEnabled() override { Enter(); }
    void OnFrame() override;
    void OnDisabled() override;
    TYPE_OF(BrakeRaceController, Component)

private:
    void Clear();
    Ptr<RaceData> description = New<RaceData>();
    Ref<SceneObject> currentTrack, currentStage;
    Ptr<Car> playerCar;
    Ptr<Trajectory> line;
    float goalTime = 3, trackTime = 0;
    bool isWon = false;
};

}  // namespace Game
