#include "game/presentation/SceneMotion.h"

#include "engine/core/Time.h"
#include "game/frame/GeometryUtils.h"

namespace Game {

FIELDS(LocalRotate, fSpeedOfRotation)
FIELDS(CloudController, simulateTime)
FIELDS(InterpolateDiformation, deformationRange, scaleRange)

void LocalRotate::OnFrame() {
    Object().SetLocalRotation(Object().LocalRotation() * AngleAxis(fSpeedOfRotation * Time::Delta(), Forward));
}

void CloudController::OnStart() {
    auto& clouds = Object().Get<ParticleSystem>();
    clouds.FastForward(simulateTime);
    clouds.Play();
}

void InterpolateDiformation::OnFrame() {
    auto* renderer = Find<MeshRenderer>();
    if (!renderer || (deformationRange == currentDeformationRange && scaleRange == currentScaleRange)) return;
    currentDeformationRange = deformationRange;
    currentScaleRange = scaleRange;
    renderer->mesh = GeometryUtils::InterpolateMesh(mesh1, mesh2, deformationRange, scaleRange);
}

}  // namespace Game
