#pragma once

#include "game/camera/RaceCameraModule.h"

// Beside the road, at the end of a race: they stand still and look after the car.
namespace Game {

class RaceCameraModuleFinish1 : public RaceCameraModule {  // ahead of the car, that drives past
public:
    using RaceCameraModule::RaceCameraModule;
    void LateTick() override;

protected:
    void OnStart() override;
};

class RaceCameraModuleFinish2 : public RaceCameraModule {  // where it comes to a stop
public:
    using RaceCameraModule::RaceCameraModule;
    void LateTick() override;

protected:
    void OnStart() override;
};

// Ahead of a car in a brake race, which stands or rolls to a stop.
class RaceCameraModuleFinishBrake : public RaceCameraModule {
public:
    using RaceCameraModule::RaceCameraModule;
    void LateTick() override;

protected:
    void OnStart() override;
};

// Where the tutorial wants it.
class RaceCameraModuleTutorial : public RaceCameraModule {
public:
    using RaceCameraModule::RaceCameraModule;
    void Modify(float distance, Vector3 offset);  // metres ahead of the car; to the right, up and along the road
    void LateTick() override;

protected:
    void OnStart() override { AdoptParameters(); }
};

}  // namespace Game
