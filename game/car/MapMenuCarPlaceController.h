#pragma once

#include "engine/core/AnimationCurve.h"
#include "game/car/CarPlace.h"
#include "game/car/GarageCar.h"
#include "game/frame/Singleton.h"
#include "game/presentation/PathData.h"

namespace Game {

// Where the hub shows the player's car, and drives it round and round.
class MapMenuCarPlaceController : public Singleton<MapMenuCarPlaceController> {
public:
    std::string data;                                         // a PathDataAsset; its first path is driven
    AnimationCurve trajectoryTimeline;                        // seconds of a round to the share of the path
    AnimationCurve steeringWheelTimeline;                     // to degrees of the front wheels
    AnimationCurve carBodyXRotateCurve, carBodyZRotateCurve;  // to degrees by which the body leans

    void SpawnCar(const Ptr<CarData>& car);  // in place of the one that is there, and where that one was
    void CleanCar() { place.Clean(); }
    const Ptr<GarageCar>& CurrentCar() const { return place.Get(); }  // none while it is empty

    void PlayPath();  // from the start, unless it runs
    void PausePath();
    void ResumePath();  // only what was paused
    void StopPath();
    bool IsPlaying() const { return isPlaying; }
    float CurrentTime = 0;  // seconds of the round
    float Duration() const { return trajectoryTimeline.Duration(); }

    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override;
    TYPE_OF(MapMenuCarPlaceController, Component)

private:
    void Position();
    CarPlace<GarageCar> place;
    PathDataAsset paths;
    bool isPlaying = false, isPaused = false;
};

}  // namespace Game
