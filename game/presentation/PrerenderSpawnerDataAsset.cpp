#include "game/presentation/PrerenderSpawnerDataAsset.h"

namespace Game {

FIELDS(PrerenderSpawnerCarParams, name, position, rotation, rotationBody, carWheelSteerAngle, spinStage, carLightMode,
       lightMultiplerF, lightMultiplerR)
FIELDS(PrerenderSpawnerTemplateData, (templateName, Json("template")), position, rotation)
FIELDS(PrerenderSpawnerData, names, positionMap, rotationMap, cameraPosition, cameraRotation, cameraFOV, dofDownsample,
       dofBlurSize, dofBlurIterations, dofMask, mbDownsample, mbBlurSize, mbBlurIterations, mbAngle, mbDepthLevel,
       mbMask, rbDownsample, rbOffset, rbBlurStrength, rbBlurWidth, rbSteps, rbMask, vigMode, vigIntensity,
       vigChromaticAberration, vigAxialAberration, vigBlur, vigBlurSpread, vigLuminanceDependency, vigBlurDistance,
       gradingQuality, gradingBlendAmount, gradingLutTexture, gradingLutBlendTexture, gradingMaskTexture,
       gradingUseDepthMask, gradingDepthMaskCurve, transforms, templates)
FIELDS(PrerenderSpawnerDataAsset, prerenders)

}  // namespace Game
