#include "game/minigames/DonutsCamera.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "game/car/RacePhase.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/MathUtils.h"
#include "game/minigames/DonutsCarControl.h"

namespace Game {

FIELDS(DonutsCamera)

namespace {
constexpr Vector3 StartOffset(-0.05f, 1.5f, -9), StartLookAt(0, 0.8f, 1.55f);
constexpr Vector3 GameOffset(0, 1.5f, -11), GameLookAt(0, 0.8f, 0);
}  // namespace

void DonutsCamera::OnEnabled() {
    EventManager::AddEventListener(RacePhaseChangedEvent::RACE_PHASE_CHANGED, {this, &DonutsCamera::OnPhaseChanged});
}
void DonutsCamera::OnDisabled() {
    EventManager::RemoveEventListener(RacePhaseChangedEvent::RACE_PHASE_CHANGED, {this, &DonutsCamera::OnPhaseChanged});
}

void DonutsCamera::Look(Vector3 at, Quaternion extra) {
    if (target)
        Object().SetRotation(LookRotation(target->Position() + target->Rotation() * at - Object().Position()) * extra);
}

void DonutsCamera::Init(SceneObject& car) {
    constexpr float FieldOfView = 20;
    StopAllTasks();
    target = car;
    isVibro = false;
    Object().Get<Camera>().fieldOfView = MathUtils::AdjustCameraFovToScreenRatio(FieldOfView);
    Object().SetLocalPosition(StartOffset);
    Look(StartLookAt, NoRotation);
}

void DonutsCamera::OnPhaseChanged(const RacePhaseChangedEvent& event) {
    if (event.Phase == RacePhase::StartAnimation) StartTask(Follow());
}

Task<> DonutsCamera::Follow() {
    constexpr float MoveTime = 2, SwingTime = 2, TrembleTime = 0.05f, TrembleMost = 0.1f;
    std::function<void(float)> move = [this](float share) {
        Object().SetLocalPosition(Lerp(StartOffset, GameOffset, share));
        Look(Lerp(StartLookAt, GameLookAt, share), NoRotation);
    };
    co_await CoroutineUtils::DoWithUpdate(MoveTime, move);

    float roll = 0, from = 0, to = 0, swing = SwingTime, tremble = TrembleTime;
    Vector2 shaken(0);
    while (target && target->Get<DonutsCarControl>().Speed() > 0) {
        if (swing >= SwingTime) {
            swing = 0;
            from = roll;
            to = -Sign(roll) * Random::Range(2.f, 4.f);
        }
        if (tremble >= TrembleTime) {
            tremble = 0;
            auto next = [&](float now) { return isVibro ? -Sign(now) * Random::Range(0.5f, 1.f) * TrembleMost : 0; };
            shaken = {next(shaken.x), next(shaken.y)};
        }
        roll = Lerp(from, to, swing / SwingTime);
        Look(GameLookAt, Euler(shaken.x, shaken.y, roll));
        swing += Time::Delta();
        tremble += Time::Delta();
        co_await NextFrame();
    }
    std::function<void(float)> settle = [&](float share) { Look(GameLookAt, Euler(0, 0, Lerp(roll, 0, share))); };
    co_await CoroutineUtils::DoWithUpdate(1, settle);
}

}  // namespace Game
