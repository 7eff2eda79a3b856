#pragma once

#include <string>

#include "engine/core/AnimationCurve.h"
#include "engine/core/ValueTypes.h"
#include "game/Game.h"

// How the race camera stands and moves, as authored in content/Cameras. Degrees, metres, seconds.
namespace Game {

struct CameraCutsceneItem {  // a key of a shot
    Vector3 offset{0}, lookAtOffset{0};
    float fov = 30;
    float zDelta = 0;  // roll
    TYPE(CameraCutsceneItem)
};

struct PlayerStartCareerCutscene {  // the player's car on the grid
    std::string trajectory;         // its lane
    CameraCutsceneItem line;        // when all stand in one line
    CameraCutsceneItem piloton;
    TYPE(PlayerStartCareerCutscene)
};

struct RivalStartCareerCutscene {  // a rival is introduced
    std::string trajectory;
    CameraCutsceneItem first, last;
    AnimationCurve curve = AnimationCurve::Linear();
    float animationTime = 1;
    TYPE(RivalStartCareerCutscene)
};

struct CameraShot {  // from one key to another
    CameraCutsceneItem from, to;
    float animationTime = 1;
    AnimationCurve curve = AnimationCurve::Linear();
    TYPE(CameraShot)
};

struct PvPDragCutscene {  // the start of a drag race
    CameraShot first, second;
    CameraCutsceneItem third;  // then into the framing of the race
    float thirdAnimationTime = 1;
    AnimationCurve thirdCurve = AnimationCurve::Linear();
    TYPE(PvPDragCutscene)
};

struct RaceCameraRaceSettings {  // following a car
    std::string name, carSize;
    Vector3 targetOffset{0, 1.2f, 0};
    float minDistance = 6.5f, maxDistance = 7.5f;  // standing, and at 100 m/s
    float xAngle = 5, yAngle = 0;
    float axisZAngleMax = 5, axisZAngleMultiplier = 30, axisZInputAddAngle = 0.15f;  // roll in bends
    float fovStart = 30, fovDefault = 50, fovNitro = 80;
    float watchTargetTime = 0.2f, reachTargetTime = 2;  // around the green light
    AnimationCurve reachTargetCurve = AnimationCurve::Linear();
    float rotationDampeningX = 3, rotationDampeningY = 3, rotationDampeningZ = 3, positionDampening = 0.8f;
    float shakesCount = 25, shakeRadius = 0.2f, shakeRadiusReduce = 0.9f, shakeTime = 0.6f;
    TYPE(RaceCameraRaceSettings)
};

struct RaceCameraRaceDragSettings {  // following a car in a drag race; curves over the way from start to finish
    AnimationCurve targetOffsetX = AnimationCurve::Constant(0), targetOffsetY = AnimationCurve::Constant(1.1f),
                   targetOffsetZ = AnimationCurve::Constant(0.25f);
    float minDistance = 6.5f, maxDistance = 7.5f;
    AnimationCurve xAngle = AnimationCurve::Linear(), yAngle = AnimationCurve::Linear(),
                   zAngle = AnimationCurve::Linear();
    float fovDefault = 50;
    float rotationDampening = 3, positionDampening = 0.8f;
    Vector3 OffsetAt(float progress) const;
    Vector3 AnglesAt(float progress) const;
    TYPE(RaceCameraRaceDragSettings)
};

struct RaceCameraConfigAsset {
    Vector3 playerStartMovingLookAt{0, 1.2f, 0};
    List<RivalStartCareerCutscene> rivalsStartCutscenes;   // one for each lane
    List<PlayerStartCareerCutscene> playerStartCutscenes;  // likewise
    CameraCutsceneItem playerStartBrakeCutscenes;
    CameraCutsceneItem finishCutscene;
    PvPDragCutscene pvpDragCutscene;
    // "race_regular" and "race_drift" for each size of car, "race_on_hood".
    List<Ptr<RaceCameraRaceSettings>> raceSettings;
    RaceCameraRaceDragSettings raceSettingsDrag;
    RaceCameraRaceSettings raceSettingsBrake;
    TYPE(RaceCameraConfigAsset)
};

}  // namespace Game
