#include "game/minigames/DonutsCamera.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "game/camera/CameraIdleAnimationDefault.h"
#include "game/car/RacePhase.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/MathUtils.h"
#include "game/minigames/DonutsCarControl.h"
#include "game/minigames/DonutsMinigameController.h"

namespace Game {

FIELDS(DonutsCamera, audioListener)

namespace {

constexpr Vector3 StartOffset(-0.05f, 1.5f, -9), StartLookAt(0, 0.8f, 1.55f);
constexpr Vector3 GameOffset(0, 1.5f, -11), GameLookAt(0, 0.8f, 0);

// Around the run: to the other side every two seconds, by the car's side of a figure eight.
class Roll {
public:
    explicit Roll(bool isEight) : isEight(isEight) {}
    float Next(float side, float seconds) {
        constexpr float zAngleLeft = 10, zAngleRight = -10, Speed = 5, SwingTime = 2;
        if (isEight) return now = MoveTowards(now, Lerp(zAngleLeft, zAngleRight, side), Speed * seconds);
        if (swing >= SwingTime) {
            swing = 0;
            from = now;
            to = -Sign(now) * Random::Aside(2.f, 4.f);
        }
        now = Lerp(from, to, swing / SwingTime);
        swing += seconds;
        return now;
    }

private:
    bool isEight;
    float now = 0, from = 0, to = 0, swing = 2;
};

// Hardly to be seen: each step ends after a twentieth of its way.
class Tremble {
public:
    Vector2 Next(bool isOn, float seconds) {
        constexpr float Step = 0.05f, Most = 0.1f;
        if (time >= Step) {
            time = 0;
            auto other = [&](float angle) { return isOn ? -Sign(angle) * Random::Aside(0.5f, 1.f) * Most : 0; };
            from = now;
            to = {other(now.x), other(now.y)};
        }
        now = Lerp(from, to, time);
        time += seconds;
        return now;
    }

private:
    Vector2 now{0}, from{0}, to{0};  // degrees
    float time = 0.05f;              // of the step, seconds
};

}  // namespace

void DonutsCamera::OnEnabled() {
    Listen(EventManager::Instance(), RacePhaseChangedEvent::RACE_PHASE_CHANGED, &DonutsCamera::OnPhaseChanged);
}

void DonutsCamera::OnLateFrame() {
    constexpr float FieldOfView = 20;
    Object().Get<Camera>().fieldOfView = MathUtils::AdjustCameraFovToScreenRatio(FieldOfView);
}

void DonutsCamera::Look(Vector3 at, Quaternion extra) {
    if (target)
        Object().SetRotation(LookRotation(target->Position() + target->Rotation() * at - Object().Position()) * extra);
}

void DonutsCamera::SetIdle(bool isIdle) {
    auto* idle = Find<CameraIdleAnimationDefault>();
    if (!idle) idle = &Object().Add<CameraIdleAnimationDefault>();
    idle->SetEnabled(false);  // it begins anew where the camera looks now
    idle->SetEnabled(isIdle);
}

void DonutsCamera::Init(SceneObject& car) {
    StopAllTasks();
    target = car;
    isVibro = false;
    Object().SetLocalPosition(StartOffset);
    Look(StartLookAt, NoRotation);
}

void DonutsCamera::OnPhaseChanged(const RacePhaseChangedEvent& event) {
    if (event.Phase == RacePhase::Steady) SetIdle(true);
    if (event.Phase != RacePhase::StartAnimation) return;
    SetIdle(false);
    StartTask(ComeCloser());
}

Task<> DonutsCamera::ComeCloser() {
    constexpr float Duration = 2;
    std::function<void(float)> move = [this](float share) {
        Object().SetLocalPosition(Lerp(StartOffset, GameOffset, share));
        Look(Lerp(StartLookAt, GameLookAt, share), NoRotation);
    };
    co_await CoroutineUtils::DoWithUpdate(Duration, move);
    co_await Follow();
}

Task<> DonutsCamera::Follow() {
    auto* minigame = DonutsMinigameController::Instance();
    Roll roll(minigame->Data().type == DonutsType::TwoPoints);
    Tremble tremble;
    Vector3 angles(0);
    while (target && target->Get<DonutsCarControl>().Speed() > 0) {
        Vector2 shaken = tremble.Next(isVibro, Time::Delta());
        angles = {shaken, roll.Next(minigame->GetEpicenterMove(), Time::Delta())};
        Look(GameLookAt, Euler(angles));
        co_await NextFrame();
    }
    co_await Settle(angles);
}

Task<> DonutsCamera::Settle(Vector3 angles) {
    std::function<void(float)> settle = [=, this](float share) {
        Look(GameLookAt, Euler(Lerp(angles, Vector3(0), share)));
    };
    co_await CoroutineUtils::DoWithUpdate(1, settle);
    SetIdle(true);
}

}  // namespace Game
