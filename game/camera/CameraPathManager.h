#pragma once

#include "engine/core/AnimationCurve.h"
#include "engine/core/Events.h"
#include "engine/draw/Camera.h"
#include "game/presentation/PathData.h"

namespace Game {

enum class CameraPathPhase { Play, Pause, Resume, Stop };
ENUM(CameraPathPhase)

class MainMenuCameraPathEvent : public Event {  // a wish: to the flight of the hub
public:
    static constexpr const char* ID = "MainMenuCameraPath";
    explicit MainMenuCameraPathEvent(CameraPathPhase phase) : Event(ID), Phase(phase) {}
    CameraPathPhase Phase;
};
class BenchmarkCameraPathEvent : public Event {  // tells what the flight of the benchmark does
public:
    static constexpr const char* ID = "BenchmarkCameraPath";
    explicit BenchmarkCameraPathEvent(CameraPathPhase phase) : Event(ID), Phase(phase) {}
    CameraPathPhase Phase;
};

// One shot of a flight. The curves go over its seconds; the longest one is its length.
struct CameraPathSample {
    std::string cameraPathId, targetPathId;           // where the camera flies, and where what it looks at goes
    AnimationCurve cameraTimeCurve, targetTimeCurve;  // places on these paths
    AnimationCurve fovCurve, zAngleCurve;             // degrees
    float Duration() const;
    TYPE(CameraPathSample)
};

struct CameraPathDataAsset {
    List<CameraPathSample> samples;  // in their order
    List<PathData> paths;
    TYPE(CameraPathDataAsset)
};

// Flies a camera along paths in the space of its own object, shot by shot.
class CameraPathManager : public Component {
public:
    std::string data;           // a CameraPathDataAsset in content/Cameras
    Ref<Camera> currentCamera;  // none: the main one
    bool isLoop = false;

    bool IsPaused = false, IsPlaying = false;
    float CurrentTime = 0;  // seconds into the shot
    const CameraPathSample* CurrentSample() const;

    virtual void Init();
    virtual void SetTimeAndPause(float time);  // shows the flight as it is at that second, until it goes on
    virtual void PlayPath();
    virtual void StopPath();
    virtual void PausePath();
    virtual void ResumePath();  // a stopped one begins anew
    float Duration() const;     // of the whole flight; 0 without one

    void OnCreated() override { Init(); }
    void OnLateFrame() override;
    TYPE_OF(CameraPathManager, Component)

private:
    bool Take(int sample);  // false when there is none from there on
    void UpdateCameraTransform();
    void CalculateTransform();
    const PathData* PathOf(const std::string& name) const;

    CameraPathDataAsset flight;
    int current = -1;
    bool isHeld = false;  // the camera, where nothing else may move it
    const PathData *cameraPath = nullptr, *targetPath = nullptr;
};

// Rides on the hub's car, and does what MainMenuCameraPathEvent says.
class MainMenuCameraPathManager : public CameraPathManager {
public:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;
    TYPE_OF(MainMenuCameraPathManager, CameraPathManager)

private:
    void OnPhase(const MainMenuCameraPathEvent& event);
};

// Tells what it does by BenchmarkCameraPathEvent.
class BenchmarkCameraPathManager : public CameraPathManager {
public:
    void PlayPath() override;
    void StopPath() override;
    void PausePath() override;
    void ResumePath() override;
    TYPE_OF(BenchmarkCameraPathManager, CameraPathManager)
};

}  // namespace Game
