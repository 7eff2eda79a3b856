#include "game/camera/StartCameraModules.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "game/camera/CameraBlackOut.h"
#include "game/camera/RaceCamera.h"
#include "game/car/BotCar.h"
#include "game/car/RaceKeys.h"
#include "game/car/RaceRun.h"
#include "game/car/StartCarModifiers.h"
#include "game/car/Trajectory.h"
#include "game/frame/CoroutineUtils.h"
#include "game/rules/RaceData.h"
#include "game/ui/SplashScreenController.h"

namespace Game {

using CoroutineUtils::DoWithUpdate;

namespace {

// Of a lane; the first when nobody made one for it.
template <class Entry>
const Entry& OfLane(const List<Entry>& entries, const std::string& lane) {
    auto found = std::ranges::find_if(entries, [&](auto& entry) { return entry.trajectory == lane; });
    return found == entries.end() ? entries.front() : *found;
}

}  // namespace

bool IsLineStart() {
    const RaceData& race = RaceRun::Current()->Description();
    float offset = race.PlayerMember()->TimeOffset;
    return race.Members.Count() > 1 &&
           std::ranges::all_of(race.Members, [&](auto& member) { return member->TimeOffset == offset; });
}

// -------------------------------------------------------------------------------------------------- standing start

Task<> RaceCameraModuleBeforeStartLights::Play() {
    const List<Ptr<BotCar>> bots = RaceRun::Current()->Rivals();
    for (auto& bot : bots) {
        if (bot->carDefaultSettings.isGhost) continue;
        const CarControl& car = *bot->controlComp;
        const RivalStartCareerCutscene& scene =
            OfLane(raceCamera.assetDirty.rivalsStartCutscenes, car.Trajectory->trajectoryInfo.id);
        std::function<void(float)> show = [&](float share) {
            CameraCutsceneItem key = Between(scene.first, scene.last, Clamp01(scene.curve.Evaluate(share)));
            position = car.Trajectory->TransformOffset(car.trajectoryTime, key.offset);
            Show(key, car.MainPosition() + car.MainRotation() * key.lookAtOffset);
        };
        co_await DoWithUpdate(scene.animationTime, show);
    }
}

CameraCutsceneItem RaceCameraModuleDuringStartLights::Key() const {
    const PlayerStartCareerCutscene& scene =
        OfLane(raceCamera.assetDirty.playerStartCutscenes, Target().Trajectory->trajectoryInfo.id);
    return IsLineStart() ? scene.line : scene.piloton;
}
CameraCutsceneItem RaceCameraModuleStartBrakeRace::Key() const {
    return raceCamera.assetDirty.playerStartBrakeCutscenes;
}
void RaceCameraModuleDuringStartLights::Stand(const CameraCutsceneItem& key) {
    position = Target().Trajectory->TransformOffset(Target().startTime, key.offset);
    Show(key, CarPoint(key.lookAtOffset));
}
void RaceCameraModuleDuringStartLights::OnStop() {
    RaceCameraAnimation::OnStop();
    Stand(Key());
}
Task<> RaceCameraModuleDuringStartLights::Play() {
    const CameraCutsceneItem key = Key();
    const float startFov = fov;
    std::function<void(float)> show = [&](float share) {
        Stand(key);
        fov = Lerp(startFov, key.fov, share);
    };
    co_await DoWithUpdate(StartStandingPlayerCarModifier::ANIMATION_DURATION, show);
}

Task<> RaceCameraModuleReachTarget::Play() {
    constexpr float FullSpeed = 100;
    const Ptr<RaceCameraRaceSettings> settings = raceCamera.raceSettings;
    const Vector3 startPosition = position;
    const Quaternion startRotation = rotation;
    const float startFov = fov;
    const Vector3 pivot = FollowedOffset();
    std::function<void(float)> show = [&](float share) {
        const CarControl& car = Target();
        float done = Clamp01(settings->reachTargetCurve.Evaluate(share));
        float distance = Lerp(settings->minDistance, settings->maxDistance, car.Speed() / FullSpeed);
        float yaw = settings->yAngle + ToEuler(LerpRotation(TargetPose().rotation, car.trajectoryRotation, 0.5f)).y;
        Quaternion goal = Euler(settings->xAngle, yaw, ToEuler(startRotation).z);
        position = Lerp(startPosition, CarPoint(pivot) - goal * Forward * distance, done);
        rotation = LerpRotation(startRotation, goal, done);
        fov = Lerp(startFov, settings->fovDefault, done);
    };
    co_await DoWithUpdate(settings->reachTargetTime, show);
}

// ----------------------------------------------------------------------------------------------------- flying start

Task<> RaceCameraModuleStartMoving::Play() {
    constexpr float Seconds = StartMovingPlayerCarModifier::ANIMATION_REACH_TIME;
    constexpr float Highest = 1.8f;  // metres that it rises
    const CarControl& car = Target();
    const Game::Trajectory& lane = *car.Trajectory;
    const Vector3 start = lane.TransformOffset(car.trajectoryTime + 0.05f, {-5, 7, 0});
    const Quaternion startRotation = LookRotation(car.MainPosition() - start) * AngleAxis(15, Forward);
    const Vector3 end = lane.TransformOffset(
        car.trajectoryTime + StartMovingPlayerCarModifier::START_MOVING_SPEED * Seconds / lane.Distance(),
        {raceCamera.raceSettings->minDistance, 1.2f, 0});
    float along = car.trajectoryTime;
    std::function<void(float)> show = [&](float share) {
        // Who steers already mustn't drive through it. To the right it comes behind the wall, and looks over it.
        const Vector3 place = TargetPose().position;
        along = lane.GetClosestTime(place, along);
        const TrajectoryPointTransform beside = lane.GetTransformByTime(along);
        const Vector3 right = beside.rotation * Right;
        const float aside = Dot(place - beside.position, right);
        position = Lerp(start, end + right * aside + Up * Clamp(aside, 0.f, Highest), share);
        Vector3 at = CarPoint(raceCamera.assetDirty.playerStartMovingLookAt);
        rotation = LerpRotation(startRotation, LookRotation(at - position), share);
        fov = raceCamera.raceSettings->fovStart;
    };
    co_await DoWithUpdate(Seconds, show);
}

// --------------------------------------------------------------------------------------------------------------- drag

void RaceCameraModuleDragStart::ShowShot(const CameraShot& shot, float share) {
    const Trajectory& centre = *RaceRun::Current()->Centre();
    CameraCutsceneItem key = Between(shot.from, shot.to, Clamp01(shot.curve.Evaluate(share)));
    position = centre.TransformOffset(Target().trackProgressTime, key.offset);
    Show(key, centre.TransformOffset(Target().trackProgressTime, key.lookAtOffset));
}

Task<bool> RaceCameraModuleDragStart::PlayShot(Ptr<CameraShot> shot, bool fadesOut) {
    auto* fader = CameraBlackOut::Find();
    fader->BlackOut(true);
    bool isFading = false;
    RaceKeys keys;
    for (float time = 0; time <= shot->animationTime; time += Time::Delta()) {
        ShowShot(*shot, time / shot->animationTime);
        if (keys.AnyWentDown() && !SplashScreenController::Instance()->IsActive()) co_return true;
        if (fadesOut && !isFading && time >= shot->animationTime - fader->BleachAnimationTime) {
            isFading = true;
            fader->BlackOut(false);
        }
        co_await NextFrame();
    }
    co_return false;
}

Task<> RaceCameraModuleDragStart::Play() {
    auto first = New<CameraShot>(raceCamera.assetDirty.pvpDragCutscene.first);
    auto second = New<CameraShot>(raceCamera.assetDirty.pvpDragCutscene.second);
    isFirstOver = false;
    ShowShot(*first, 0);
    bool isSkipped = co_await PlayShot(first, true);
    ShowShot(*first, 1);
    isFirstOver = true;
    if (!isSkipped) isSkipped = co_await PlayShot(second, false);
    ShowShot(*second, 1);
    raceCamera.SetParameters(position, rotation, fov);
    if (isSkipped) CameraBlackOut::Find()->BlackOutInstant(true);
}

RaceCameraModuleDragReady::Pose RaceCameraModuleDragReady::End() const {
    const RaceCameraRaceDragSettings& settings = raceCamera.assetDirty.raceSettingsDrag;
    Quaternion turned = Target().MainRotation() * Euler(settings.AnglesAt(0));
    return {CarPoint(settings.OffsetAt(0)) - turned * Forward * settings.minDistance, turned, settings.fovDefault};
}
void RaceCameraModuleDragReady::ShowBetween(const Pose& from, const Pose& to, float share) {
    position = Lerp(from.position, to.position, share);
    rotation = LerpRotation(from.rotation, to.rotation, share);
    fov = Lerp(from.fov, to.fov, share);
}
void RaceCameraModuleDragReady::OnStop() {
    RaceCameraAnimation::OnStop();
    ShowBetween(End(), End(), 1);
}
Task<> RaceCameraModuleDragReady::Play() {
    const PvPDragCutscene& scene = raceCamera.assetDirty.pvpDragCutscene;
    position = CarPoint(scene.third.offset);
    Show(scene.third, Target().Trajectory->TransformOffset(Target().trackProgressTime, scene.third.lookAtOffset));
    const Pose start{position, rotation, fov}, end = End();
    std::function<void(float)> show = [&](float share) {
        ShowBetween(start, end, Clamp01(scene.thirdCurve.Evaluate(share)));
    };
    co_await DoWithUpdate(scene.thirdAnimationTime, show);
}

}  // namespace Game
