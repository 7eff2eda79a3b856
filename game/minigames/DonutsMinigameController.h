#pragma once

#include "game/frame/Singleton.h"
#include "game/minigames/DonutsCar.h"
#include "game/race/RaceTypes.h"

namespace Game {

class DonutsCamera;
class DonutsCarControl;

struct DonutsData {
    int toWin = 5;  // full turns
};

// The player spins his car round a point: every full turn is a donut. A finger on the screen gives it gas, and the
// needle has to stay inside a green range that swings.
class DonutsMinigameController : public Singleton<DonutsMinigameController> {
public:
    Ref<SceneObject> epicenter;
    Ref<DonutsCamera> donutsCamera;

    void Initialize(const Ptr<CarData>& car);
    void DestroyCar();
    RacePhase Phase() const { return racePhase; }
    void SetPhase(RacePhase phase);  // told to everybody, as in a race
    const Ptr<DonutsCar>& Car() const { return car; }
    DonutsCarControl* GetDonutsCarControl() const;  // none without a car
    int Donuts() const;                             // whole ones
    float DonutProgress() const;                    // of the present one, 0 to 1
    void Pause();
    void Unpause();

    void OnDisabled() override;
    TYPE_OF(DonutsMinigameController, Component)

private:
    Ptr<DonutsCar> car;
    Ref<SceneObject> tyres;  // smoke and marks, which races have of their own
    RacePhase racePhase = RacePhase::Init;
};

}  // namespace Game
