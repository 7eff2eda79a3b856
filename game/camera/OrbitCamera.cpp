#include "game/camera/OrbitCamera.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/TextTools.h"
#include "engine/core/Time.h"
#include "engine/files/JsonFile.h"
#include "game/frame/MathUtils.h"

namespace Game {

FIELDS(OrbitCamera, settings, view, subject, rotationDampening, zoomDampening, interpolationTime, motionDelay,
       idleAnimationTime, idleAnimationXStep, idleAnimationYStep, rotateDirDefault, keepsPinch, roomMin, roomMax)

namespace {

constexpr float DegreesPerUnit = 0.36f;  // of the canvas: the near side of a car keeps up with the finger
constexpr float Settled = 20;            // degrees behind the finger
constexpr float Margin = 1.04f;          // around the car
constexpr float Closest = 2.6f;          // metres from its middle

std::vector<OrbitCamera*> shown;

// 0 along the car, 1 from its side.
float SideShare(float yaw) { return PingPong(MathUtils::ClampAngle(yaw) / 90, 1); }

}  // namespace

OrbitCamera* OrbitCamera::Current() { return shown.empty() ? nullptr : shown.back(); }

void OrbitCamera::OnEnabled() {
    if (asset.items.empty()) asset = ReadJsonFile<GarageCameraConfigAsset>(settings);
    shown.push_back(this);
    isFramed = false;
    RotateToTypeId(view, false, true);
}
void OrbitCamera::OnDisabled() {
    std::erase(shown, this);
    turn.Stop();
    isBusy = false;
}

void OrbitCamera::Show(SceneObject& shownSubject, Vector3 shownSize) {
    subject = shownSubject;
    size = shownSize;
}

void OrbitCamera::Level() {
    now.pitch = desired.pitch = currentSettings.angleXRestraint.Default;
    drift.isRunning = false;
}

// A panel that opens doesn't make the car jump.
void OrbitCamera::SetRoom(Vector2 share) {
    wantedRoom = share;
    if (!isFramed) room = share;
    isFramed = true;
}

// -------------------------------------------------------------------------------------------------------------- views

const GarageCameraConfigItem& OrbitCamera::Find(const std::string& name) const {
    auto named = [&](const std::string& wanted) {
        return std::ranges::find_if(asset.items, [&](auto& item) { return item.name == wanted; });
    };
    auto found = named(name);
    if (found != asset.items.end()) return *found;
    Log::Warning("No camera view \"" + name + "\" in " + settings);
    found = named("default_view");
    static const GarageCameraConfigItem plain;
    return found != asset.items.end() ? *found : plain;
}

Started<> OrbitCamera::RotateToTypeId(const std::string& settingsName, bool keepYAngle, bool instant, Vector3 target) {
    if (keepYAngle && currentSettings.name == settingsName && desired.target == target) return {};
    currentSettings = Find(settingsName.empty() ? "default" : ToLower(settingsName));
    const GarageCameraConfigItem& item = currentSettings;
    if (!keepYAngle) desired.yaw = item.angleYRestraint.Default;
    desired.pitch = Clamp(item.angleXRestraint.Default, item.angleXRestraint.Min, item.angleXRestraint.Max);
    desired.fov = item.fov;
    desired.slide = item.lookAtOffset;
    desired.target = target;
    holdAutorotateTimer = 0;
    if (!keepsPinch) distanceDelta = 0;
    desired.distance = DistanceFor(desired.yaw);
    rotateDir = rotateDirDefault;
    autoRotationSpeed = item.rotationAutoSpeed;
    drift.isRunning = false;
    if (auto* camera = Object().Find<Camera>()) {
        camera->near = item.nearClippingPlane;
        camera->far = item.farClippingPlane;
    }
    turn.Stop();
    isBusy = false;
    if (instant) {
        now = desired;
        return {};
    }
    turn = StartTask(Go(interpolationTime));
    return turn;
}

OrbitCamera::Pose OrbitCamera::Between(const Pose& from, const Pose& to, float t) {
    return {LerpAngle(from.yaw, to.yaw, t), Lerp(from.pitch, to.pitch, t), Lerp(from.distance, to.distance, t),
            Lerp(from.slide, to.slide, t),  Lerp(from.fov, to.fov, t),     Lerp(from.target, to.target, t)};
}

Task<> OrbitCamera::Go(float seconds) {
    isBusy = true;
    const Pose from = now;
    for (float time = 0; time < seconds; time += Time::Delta()) {
        now = Between(from, desired, MathUtils::LerpTimeToCosLerpTime(time / seconds));
        co_await NextFrame();
    }
    desired.yaw = Repeat(desired.yaw, 360);
    now = desired;
    isBusy = false;
}

// ------------------------------------------------------------------------------------------------------------ fingers

void OrbitCamera::Touch() { isInput = true; }

void OrbitCamera::Turn(Vector2 canvasUnits) {
    Touch();
    if (isBusy) return;  // who still drags when it has arrived is followed from there
    if (canvasUnits.x != 0) rotateDir = Sign(canvasUnits.x);
    if (!currentSettings.allowUserRotation) canvasUnits.x = 0;
    if (!currentSettings.allowUserHeight || std::abs(canvasUnits.x) > std::abs(canvasUnits.y)) canvasUnits.y = 0;
    desired.yaw += canvasUnits.x * DegreesPerUnit;
    desired.pitch -= canvasUnits.y * DegreesPerUnit;
}

void OrbitCamera::Pinch(float factor) {
    Touch();
    if (isBusy || !currentSettings.allowUserPinchZoom || factor <= 0) return;
    const DistanceRestraint& limits = currentSettings.distanceRestraint;
    float plain = DistanceFor(desired.yaw) - distanceDelta;
    distanceDelta = Clamp((plain + distanceDelta) / factor - plain, limits.MinDelta, limits.MaxDelta);
}

// ------------------------------------------------------------------------------------------------------- every frame

float OrbitCamera::DistanceFor(float yaw) const {
    const DistanceRestraint& distance = currentSettings.distanceRestraint;
    return Lerp(distance.Default90, distance.Default180, SideShare(yaw)) + distanceDelta;
}

void OrbitCamera::OnLateFrame() {
    float seconds = Time::Delta();
    if (!isBusy && seconds > 0) {
        TurnByItself(seconds);
        Drift(seconds);
        Follow(seconds);
    }
    isTouched = std::exchange(isInput, false);
    room = Lerp(room, wantedRoom, Clamp01(seconds * zoomDampening));
    Place();
}

void OrbitCamera::TurnByItself(float seconds) {
    const GarageCameraConfigItem& item = currentSettings;
    bool isBehind = std::abs(desired.yaw - now.yaw) >= Settled;
    holdAutorotateTimer = std::max(0.f, holdAutorotateTimer - seconds);
    if (isInput && !isBehind) holdAutorotateTimer = motionDelay;
    if (!item.autorotate) return;
    float change = seconds * std::max(15.f, std::abs(item.rotationAutoSpeed - autoRotationSpeed) / 3);
    if (isInput)
        autoRotationSpeed = isBehind ? item.rotationAutoSpeed : std::max(0.f, autoRotationSpeed - change);
    else if (holdAutorotateTimer == 0 || autoRotationSpeed > item.rotationAutoSpeed)
        autoRotationSpeed = MoveTowards(autoRotationSpeed, item.rotationAutoSpeed, change);
    if (!isInput) desired.yaw += rotateDir * autoRotationSpeed * seconds;
}

// Swings around where it came to rest, as if somebody held it.
void OrbitCamera::Drift(float seconds) {
    if (isInput || currentSettings.autorotate || idleAnimationXStep + idleAnimationYStep == 0) {
        drift.isRunning = false;
        return;
    }
    Vector2 at(desired.pitch, desired.yaw);
    if (!drift.isRunning) {
        drift.centre = drift.written = at;
        drift.time = idleAnimationTime;
        drift.isRunning = true;
    }
    if (drift.time >= idleAnimationTime || at != drift.written) {
        drift.time = 0;
        drift.from = at;
        drift.to = drift.centre + Vector2(Random::Aside(-idleAnimationXStep, idleAnimationXStep),
                                          Random::Aside(-idleAnimationYStep, idleAnimationYStep));
    }
    drift.time += seconds;
    drift.written =
        Lerp(drift.from, drift.to, MathUtils::LerpTimeToCosLerpTime(Clamp01(drift.time / idleAnimationTime)));
    desired.pitch = drift.written.x;
    desired.yaw = drift.written.y;
}

void OrbitCamera::Follow(float seconds) {
    const ValueRestraint &yaw = currentSettings.angleYRestraint, &pitch = currentSettings.angleXRestraint;
    float turned = Clamp01(seconds * rotationDampening), moved = Clamp01(seconds * zoomDampening);
    if (yaw.Min + yaw.Max < 360)
        desired.yaw = yaw.Default + Clamp(DeltaAngle(yaw.Default, desired.yaw), -yaw.Min, yaw.Max);
    // A long way of the finger is turned the long way round.
    now.yaw = Lerp(now.yaw, desired.yaw, turned);
    desired.pitch = Clamp(desired.pitch, pitch.Min, pitch.Max);
    now.pitch = Lerp(now.pitch, desired.pitch, turned);
    now.distance = Lerp(now.distance, DistanceFor(now.yaw), moved);
    float whole = now.yaw - Repeat(now.yaw, 360);
    if (yaw.Min + yaw.Max < 360) return;
    now.yaw -= whole;
    desired.yaw -= whole;
    drift.centre.y -= whole, drift.from.y -= whole, drift.to.y -= whole, drift.written.y = desired.yaw;
}

// The car's corners, measured from its middle along the axes of a camera that is turned like this against it.
std::array<Vector3, 8> OrbitCamera::Corners(Quaternion look) const {
    std::array<Vector3, 8> corners;
    for (int i = 0; i < 8; ++i)
        corners[i] = Inverse(look) * (Vector3(i & 1 ? 0.5f : -0.5f, i & 2 ? 0.5f : -0.5f, i & 4 ? 0.5f : -0.5f) * size);
    return corners;
}

// From the middle of the car, so that no corner of it leaves its share of the screen.
float OrbitCamera::FittingDistance(Quaternion look, float fov) const {
    float high = std::tan(fov * DegreesToRadians / 2), wide = high * Object().Get<Camera>().Aspect();
    float distance = 0;
    for (Vector3 point : Corners(look))
        distance = std::max(
            {distance, std::abs(point.x) / (wide * room.x) - point.z, std::abs(point.y) / (high * room.y) - point.z});
    return distance * Margin;
}

// How wide a camera must see, as the tangent of half its angle, so that a car whose middle lies there just fills its
// room. The nearer it is, the more its near end bulges.
float OrbitCamera::FittingWidth(Quaternion look, Vector3 middle) const {
    constexpr float Nearest = 0.5f;
    const float aspect = Object().Get<Camera>().Aspect();
    float most = 0;
    for (Vector3 corner : Corners(look)) {
        const Vector3 point = middle + corner;
        most = std::max(most, std::max(std::abs(point.x) / (aspect * room.x), std::abs(point.y) / room.y) /
                                  std::max(Nearest, point.z));
    }
    return most;
}

// How far the middle of what is seen lies to the right of that of the car: the end that is nearer looks longer.
float OrbitCamera::SeenMiddle(Quaternion look, float distance) const {
    float left = 0, right = 0;
    for (Vector3 point : Corners(look)) {
        float seen = point.x / (point.z + distance);
        left = std::min(left, seen);
        right = std::max(right, seen);
    }
    return (left + right) / 2 * distance;
}

void OrbitCamera::Widen() {
    auto* camera = Object().Find<Camera>();
    if (!subject || !camera) return;
    const Quaternion look = Object().Rotation();
    const Vector3 middle = Inverse(look) * (subject->Position() + Up * (size.y / 2) - Object().Position());
    const float width = FittingWidth(Inverse(AngleAxis(subject->EulerAngles().y, Up)) * look, middle) * Margin;
    camera->fieldOfView = std::max(camera->fieldOfView, 2 * RadiansToDegrees * std::atan(width));
}

float OrbitCamera::DistanceToWall(Vector3 from, Vector3 direction) const {
    float distance = 1e6f;
    if (roomMin == roomMax) return distance;
    for (int axis = 0; axis < 3; ++axis) {
        float wall = direction[axis] > 0 ? roomMax[axis] : roomMin[axis];
        if (std::abs(direction[axis]) > 1e-3f) distance = std::min(distance, (wall - from[axis]) / direction[axis]);
    }
    return distance;
}

void OrbitCamera::Place() {
    auto* camera = Object().Find<Camera>();
    if (!subject || !camera) return;
    Quaternion heading = AngleAxis(subject->EulerAngles().y, Up), look = Euler(now.pitch, now.yaw, 0);
    float front = MathUtils::LerpTimeToCosLerpTime(PingPong(MathUtils::ClampAngle(now.yaw) / 180, 1));
    Vector3 middle = Up * (size.y / 2) + now.target + Forward * (now.slide * (2 * front - 1));
    Vector3 pivot = subject->Position() + heading * middle;
    const float fitting = FittingDistance(look, now.fov), distance = std::max(Closest, fitting * now.distance);
    Quaternion rotation = heading * look;
    pivot += rotation * Right * SeenMiddle(look, fitting);
    Vector3 away = rotation * -Forward;
    // With a wall at its back it sees wider instead, and the car as large.
    const float reached = std::min(distance, std::max(Closest, DistanceToWall(pivot, away)));
    auto width = [&](float away) { return FittingWidth(look, Forward * away); };
    const float wider = reached < distance ? width(reached) / width(distance) : 1;
    camera->fieldOfView = 2 * RadiansToDegrees * std::atan(std::tan(now.fov * DegreesToRadians / 2) * wider);
    Object().SetRotation(rotation);
    Object().SetPosition(pivot + away * reached);
}

}  // namespace Game
