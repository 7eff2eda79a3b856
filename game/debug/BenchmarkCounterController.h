#pragma once

#include "game/camera/CameraPathManager.h"
#include "game/frame/Singleton.h"

namespace Game {

// Counts what the game does while the camera of the benchmark flies.
class BenchmarkCounterController : public Singleton<BenchmarkCounterController> {
public:
    int64_t updatesCount = 0, fixedUpdatesCount = 0;  // frames, and steps of the driving
    bool isRun = false;

    void OnEnabled() override;
    void OnFrame() override { updatesCount += isRun; }
    void OnFixedStep() override { fixedUpdatesCount += isRun; }
    TYPE_OF(BenchmarkCounterController, Component)

private:
    void OnPhase(const BenchmarkCameraPathEvent& event);
};

// Shows its mesh only where the settings want water.
class BenchmarkWaterController : public Component {
public:
    void OnEnabled() override;
    TYPE_OF(BenchmarkWaterController, Component)
};

}  // namespace Game
