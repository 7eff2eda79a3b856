#include "game/race/MinimapController.h"

#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "game/car/Trajectory.h"

namespace Game {

FIELDS(MinimapController, pointsStep, timeDiffForward, timeDiffBack, lineRenderer, camera, playerMarker, clipPlainCoeff,
       lookForwardOffset, moveBackwardOffset, sizeScale, screenPlace)

void MinimapController::UpdateSegmented(const Trajectory& trajectory, float playerTime, float minTime, float maxTime) {
    int start = trajectory.GetIndexAtTime(Clamp(playerTime - timeDiffBack, minTime, maxTime));
    int end = trajectory.GetIndexAtTime(Clamp(playerTime + timeDiffForward, minTime, maxTime));
    List<Vector3> points;
    for (int i = start; i < end; i += pointsStep) points.push_back(trajectory.GetPointByIndex(i) / sizeScale);
    lineRenderer->SetPoints(points);

    int player = trajectory.GetIndexAtTime(playerTime);
    Vector3 place = trajectory.GetPointByIndex(player) / sizeScale;
    Vector3 way = trajectory.GetPointByIndex(player + 1) / sizeScale - place;
    playerMarker->SetPosition(place + Up * (lineRenderer->startWidth * 0.5f));
    if (way != Vector3(0)) playerMarker->SetRotation(LookRotation(way) * AngleAxis(90, Right));  // lies on the road

    cameraPositionDesired = playerMarker->Position() - playerMarker->ForwardAxis() * (camera->far * clipPlainCoeff) -
                            playerMarker->UpAxis() * moveBackwardOffset;
    if (way != Vector3(0)) {
        Vector3 ahead = playerMarker->Position() + playerMarker->UpAxis() * lookForwardOffset;
        cameraRotationDesired =
            lookForwardOffset > 1 ? LookRotation(ahead - cameraPositionDesired) : playerMarker->Rotation();
    }
    if (isFirstTime) SetCameraImidiate();
    isFirstTime = false;
}

void MinimapController::SetCameraImidiate() {
    camera->Object().SetPosition(cameraPositionDesired);
    camera->Object().SetRotation(cameraRotationDesired);
}

void MinimapController::FitScreen() {
    const Vector2 unit = Canvas::ScreenScale() / Canvas::ScreenSize();
    const Vector2 size = Vector2(screenPlace.width, screenPlace.height) * unit,
                  corner = Vector2(screenPlace.x, screenPlace.y) * unit;
    camera->part = {1 - corner.x - size.x, 1 - corner.y - size.y, size.x, size.y};
}

void MinimapController::OnFrame() {
    FitScreen();
    constexpr float Share = 0.85f, Metres = 0.2f, Degrees = 30;  // a second
    if (isFirstTime) return;
    float time = Time::Delta();
    SceneObject& eye = camera->Object();
    eye.SetPosition(
        MoveTowards(Lerp(eye.Position(), cameraPositionDesired, time * Share), cameraPositionDesired, time * Metres));
    if (Angle(eye.Rotation(), cameraRotationDesired) > 1)
        eye.SetRotation(RotateTowards(LerpRotation(eye.Rotation(), cameraRotationDesired, time * Share),
                                      cameraRotationDesired, time * Degrees));
}

}  // namespace Game
