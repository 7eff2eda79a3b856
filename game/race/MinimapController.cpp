#include "game/race/MinimapController.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "game/car/Trajectory.h"

namespace Game {

FIELDS(MinimapController, pointsStep, timeDiffForward, timeDiffBack, lineRenderer, camera, playerMarker, clipPlainCoeff,
       lookForwardOffset, moveBackwardOffset, sizeScale)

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
    if (!isFirstTime) return;
    isFirstTime = false;
    camera->Object().SetPosition(cameraPositionDesired);
    camera->Object().SetRotation(cameraRotationDesired);
}

// On squarer screens it stays as large as the buttons above it, and as near to them.
void MinimapController::FitScreen() {
    constexpr float Plain = 16 / 9.f;
    if (place == Rect{}) place = camera->part;
    const Vector2 screen = Canvas::ScreenSize();
    const float share = std::min(screen.x / screen.y / Plain, 1.f);
    camera->part = {place.x, 1 - (1 - place.y) * share, place.width, place.height * share};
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
