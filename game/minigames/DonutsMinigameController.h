#pragma once

#include "game/car/RaceRun.h"
#include "game/frame/Singleton.h"
#include "game/minigames/DonutsCar.h"
#include "game/rules/MinigameData.h"
#include "game/rules/RaceData.h"

namespace Game {

class DonutsCamera;
class DonutsCarControl;

// The player spins his car round a point, or in a figure eight round two: every full round is a donut. A finger on the
// screen gives it gas, and the needle has to stay inside a green range that swings.
class DonutsMinigameController : public Singleton<DonutsMinigameController>, public RaceRun {
public:
    Ref<SceneObject> drift1Point;
    List<Ref<SceneObject>> drift2Points;  // there in a figure eight
    Ref<DonutsCamera> donutsCamera;
    std::string curvesConfig = "Cameras/DonutsEight";
    bool dontFailed = false;  // nobody loses; for who tries the camera or the curves

    void Initialize(const Ptr<CarData>& car, const DonutsData& data);
    void DestroyCar();
    void Cancel() { SetPhase(RacePhase::AfterFinish); }  // the player leaves
    DonutsCarControl* GetDonutsCarControl() const;       // none without a car
    const DonutsData& Data() const { return donutsData; }
    int Donuts() const;              // whole ones
    float DonutProgress() const;     // of the present one, 0 to 1
    float GetEpicenterMove() const;  // 0 at the first point, 1 at the second
    using RaceRun::Pause;            // a component has the name, too

    const RaceData& Description() const override { return description; }
    Ptr<Car> Player() const override { return car; }
    float TrackTime() const override { return trackTime; }
    void Finish(Car&) override { SetPhase(RacePhase::AfterFinish); }
    bool IsWon() const override { return Donuts() >= donutsData.toWin; }

    void OnEnabled() override { Enter(); }
    void OnFrame() override;
    void OnDisabled() override;
    TYPE_OF(DonutsMinigameController, Component)

private:
    Ptr<DonutsCar> car;
    Ref<SceneObject> tyres;  // smoke and marks, which races have of their own
    RaceData description;
    DonutsData donutsData;
    float trackTime = 0;
};

}  // namespace Game
