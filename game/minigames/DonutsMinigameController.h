#pragma once

#include "game/car/RaceRun.h"
#include "game/frame/Singleton.h"
#include "game/minigames/DonutsCar.h"
#include "game/rules/RaceData.h"

namespace Game {

class DonutsCamera;
class DonutsCarControl;

struct DonutsData {
    int toWin = 5;  // full turns
};

// The player spins his car round a point: every full turn is a donut. A finger on the screen gives it gas, and the
// needle has to stay inside a green range that swings.
class DonutsMinigameController : public Singleton<DonutsMinigameController>, public RaceRun {
public:
    Ref<SceneObject> epicenter;
    Ref<DonutsCamera> donutsCamera;

    void Initialize(const Ptr<CarData>& car, const DonutsData& data);
    void DestroyCar();
    DonutsCarControl* GetDonutsCarControl() const;  // none without a car
    int Donuts() const;                             // whole ones
    float DonutProgress() const;                    // of the present one, 0 to 1
    using RaceRun::Pause;                           // a component has the name, too

    const RaceData& Description() const override { return description; }
    Ptr<Car> Player() const override { return car; }
    float TrackTime() const override { return trackTime; }
    void Finish(Car&) override { SetPhase(RacePhase::AfterFinish); }
    bool IsWon() const override { return Donuts() >= toWin; }

    void OnEnabled() override { Enter(); }
    void OnFrame() override;
    void OnDisabled() override;
    TYPE_OF(DonutsMinigameController, Component)

private:
    Ptr<DonutsCar> car;
    Ref<SceneObject> tyres;  // smoke and marks, which races have of their own
    RaceData description;
    int toWin = 0;
    float trackTime = 0;
};

}  // namespace Game
