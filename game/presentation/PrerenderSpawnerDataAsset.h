#pragma once

#include <string>

#include "engine/core/ValueTypes.h"
#include "game/Game.h"
#include "game/data/CarVisualSettings.h"
#include "game/presentation/ScreenEffects.h"

// How the cars of a race stand for its picture, as authored in content/Cameras. Metres and degrees, from the place.
// Copies are whole: nothing is shared but pictures.
namespace Game {

struct PrerenderSpawnerCarParams {
    std::string name;
    Vector3 position{0}, rotation{0};
    Vector3 rotationBody{0};  // how its body leans
    float carWheelSteerAngle = 0;
    int spinStage = 2;      // how much its wheels are blurred: a CarWheelSpinStageType
    int carLightMode = 11;  // CarLightMode flags
    float lightMultiplerF = 0.5f, lightMultiplerR = 1;
    TYPE(PrerenderSpawnerCarParams)
};

struct PrerenderSpawnerTemplateData {
    std::string templateName;  // of what else stands there
    Vector3 position{0}, rotation{0};
    TYPE(PrerenderSpawnerTemplateData)
};

struct PrerenderSpawnerData {
    List<std::string> names;                 // by which races ask for it
    Vector3 positionMap{0}, rotationMap{0};  // of the place in the menu's scene
    Vector3 cameraPosition{0}, cameraRotation{0};
    float cameraFOV = 35;
    // What the camera's effects do: game/presentation/MaskedBlur.h, ScreenEffects.h.
    int dofDownsample = 0, dofBlurIterations = 8;
    float dofBlurSize = 0;
    std::string dofMask;
    int mbDownsample = 0, mbBlurIterations = 8;
    float mbBlurSize = 0, mbAngle = 315, mbDepthLevel = 1;
    std::string mbMask;
    int rbDownsample = 0, rbSteps = 250;
    Vector2 rbOffset{0};
    float rbBlurStrength = 2, rbBlurWidth = 0;
    std::string rbMask;
    VignetteMode vigMode = VignetteMode::Simple;
    float vigIntensity = 0.036f, vigChromaticAberration = 0.2f, vigAxialAberration = 0.5f;
    float vigBlur = 0, vigBlurSpread = 0.75f, vigLuminanceDependency = 0.25f, vigBlurDistance = 2.5f;
    GradingQuality gradingQuality = GradingQuality::Mobile;
    float gradingBlendAmount = 1;        // how much of its look, or how far from that to the second one
    std::string gradingLutTexture;       // its own look, "Textures/Grades/<name>"; none: that of the place
    std::string gradingLutBlendTexture;  // the second one
    std::string gradingMaskTexture;
    bool gradingUseDepthMask = false;
    AnimationCurve gradingDepthMaskCurve = CurveFromText("0 1, 1 1");  // from 0 to 100 m
    List<PrerenderSpawnerCarParams> transforms;  // the player first; more cars than these stay out of the picture
    List<PrerenderSpawnerTemplateData> templates;
    TYPE(PrerenderSpawnerData)
};

struct PrerenderSpawnerDataAsset {
    List<PrerenderSpawnerData> prerenders;
    TYPE(PrerenderSpawnerDataAsset)
};

}  // namespace Game
