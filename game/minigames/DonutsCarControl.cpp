#include "game/minigames/DonutsCarControl.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "engine/input/Keys.h"
#include "game/car/Car.h"
#include "game/data/GlobalData.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/Ease.h"
#include "game/frame/EventManager.h"
#include "game/minigames/DonutsCamera.h"
#include "game/minigames/DonutsCarWheelsController.h"
#include "game/minigames/DonutsMinigameController.h"
#include "game/start/ApplicationManager.h"

namespace Game {

FIELDS(DonutsCarControl)

namespace {

constexpr float SPEED_MIN = 40;  // slower than that the car stands
constexpr float SteerAngleMax = 35;

Ptr<DonutsConfig> Rules() {
    int stage = GlobalData::UserProfile->UserProfileData->SeriesDonuts.Wins + 1;
    auto& all = GlobalData::Configurations->Donuts;
    auto rules = First(all, [&](auto& entry) { return entry.id == stage; });
    return rules ? rules : all.back();
}

}  // namespace

void DonutsCarControl::OnCreated() {
    EventManager::AddEventListener(RacePhaseChangedEvent::RACE_PHASE_CHANGED,
                                   {this, &DonutsCarControl::OnPhaseChanged});
}
void DonutsCarControl::OnDestroyed() {
    EventManager::RemoveEventListener(RacePhaseChangedEvent::RACE_PHASE_CHANGED,
                                      {this, &DonutsCarControl::OnPhaseChanged});
}

void DonutsCarControl::Init(const Ptr<Car>& owner) {
    CarControl::Init(owner);
    minigame = DonutsMinigameController::Instance();
    wheels = dynamic_cast<DonutsCarWheelsController&>(*owner->carWheelsController);
    carBody = owner->FindElement(CarElementType::body)->sceneObject;
    sectorSpeed = Rules()->sectorSpeed;
    SwingRange();
}

void DonutsCarControl::SetEpicenter(Vector3 place) {
    middle = place;
    SetPositionAndRotation(place + Vector3(-8, 0, -3), AngleAxis(currentAngleY, Up));
}

// ------------------------------------------------------------------------------------------------------- begin and end

void DonutsCarControl::OnPhaseChanged(const RacePhaseChangedEvent& event) {
    if (event.Phase == RacePhase::StartAnimation)
        StartTask(DriveOntoCircle());
    else if (event.Phase == RacePhase::AfterFinish) {
        StopAllTasks();
        StartTask(SlowDown());
    }
}

Task<> DonutsCarControl::DriveOntoCircle() {
    constexpr float Duration = 2, RevUp = 0.3f;
    const Vector3 from = mainPosition;
    auto needle = [this](float share) { return Lerp(speedRangeIncrease.min, speedRangeIncrease.max, share); };
    std::function<void(float)> drive = [&](float progress) {
        if (progress <= RevUp) {
            float share = progress / RevUp;
            tachometerAngle = share * needle(0.35f);
            speed = SPEED_MIN * share;
            wheels->speedF = 2 * share;
            wheels->speedR = 4 * share;
            return;
        }
        float share = Ease::SineIn((progress - RevUp) / (1 - RevUp));
        currentAngleY = Lerp(90, 0, share);
        mainRotation = AngleAxis(currentAngleY, Up);
        mainPosition = Lerp(from, middle - mainRotation * Forward * distance, share);
        tachometerAngle = Lerp(needle(0.35f), needle(0.75f), share);
        speed = Lerp(SPEED_MIN, 100, share);
        wheels->steerAngle = share * SteerAngleMax;
        wheels->speedF = 2 + 2 * share;
        wheels->speedR = Lerp(4, (tachometerAngle - TACHOMETER_ANGLE_MIN) * 10, share);
        wheels->isSkidding = true;
    };
    co_await CoroutineUtils::DoWithUpdate(Duration, drive);
    if (minigame->Phase() == RacePhase::StartAnimation) minigame->SetPhase(RacePhase::Go);
}

Task<> DonutsCarControl::SlowDown() {
    constexpr float Duration = 1;
    const float fromSpeed = speed, fromNeedle = tachometerAngle;
    std::function<void(float)> slow = [&](float share) {
        speed = Lerp(fromSpeed, 0, share);
        tachometerAngle = Lerp(fromNeedle, TACHOMETER_ANGLE_MIN, share);
    };
    co_await CoroutineUtils::DoWithUpdate(Duration, slow);
    wheels->speedF = wheels->speedR = 0;
    wheels->isSkidding = false;
}

// ---------------------------------------------------------------------------------------------------------- the needle

void DonutsCarControl::OnFrame() {
    ApplyPositionAndRotation();
    if (minigame->Phase() == RacePhase::Go) {
        if (!ApplicationManager::IsPaused()) isHeld = Keys::AnyHeld();
        MoveNeedle();
    }
    SwingRange();
    NodBody();
}

void DonutsCarControl::MoveNeedle() {
    constexpr float Rise = 150, Fall = 120;
    float seconds = Time::Delta();
    if (isHeld) {
        idleTime = 0;
        indicatorDecrease = Fall;
    } else
        idleTime += seconds;
    tachometerAngle = Clamp(tachometerAngle + (isHeld ? Rise : -indicatorDecrease) * seconds, TACHOMETER_ANGLE_MIN,
                            TACHOMETER_ANGLE_MAX);

    constexpr float SqueezeSpeed = 5, Widest = 25;
    const Range stable = speedRangeStable();
    float change = 0;  // it rewards a needle that stands inside
    if (tachometerAngle >= speedRangeIncrease.min && tachometerAngle <= speedRangeIncrease.max)
        change = 0.5f;
    else if (tachometerAngle < stable.min || tachometerAngle > stable.max)
        change = -3;
    rangeIncreaseDelta = Clamp(rangeIncreaseDelta + SqueezeSpeed * change * seconds, 0.f, Widest);
    changeElapsedTime += seconds * sectorSpeed;
}

void DonutsCarControl::SwingRange() {
    constexpr float Middle = 180, Swing = 40, OneWay = 4;
    float share = Ease::SineInOut(PingPong(changeElapsedTime, OneWay) / OneWay);
    float centre = Middle + Lerp(-Swing, Swing, share);
    speedRangeIncrease = {centre - rangeIncreaseDelta, centre + rangeIncreaseDelta};
}

void DonutsCarControl::NodBody() {
    constexpr float Most = -3, Speed = 20;
    float pitch = speed > 0 ? Lerp(0, Most, tachometerAngle / 360) : 0;
    carBody->SetLocalRotation(RotateTowards(carBody->LocalRotation(), Euler(pitch, 0, 0), Speed * Time::Delta()));
}

// ------------------------------------------------------------------------------------------------------------ the turn

void DonutsCarControl::OnFixedStep() {
    RacePhase phase = minigame->Phase();
    if (phase == RacePhase::Go) ChangeSpeed();
    if (phase == RacePhase::Go || phase == RacePhase::AfterFinish) Turn();
}

void DonutsCarControl::ChangeSpeed() {
    constexpr float Gain = 35, BreakingMost = 75, IDLE_TIME_MAX = 1.5f;
    float seconds = Time::FixedStep();
    const Range green = speedRangeIncrease;
    bool isCollapsed = rangeIncreaseDelta == 0, isFaster = false;
    float easing = -1;
    if (tachometerAngle < speedRangeStable().min || isCollapsed) {
        easing = 1;
        speed -= speedBreaking * seconds;
    } else if (tachometerAngle > green.min && tachometerAngle < green.max) {
        easing = -5;
        speed += Gain * seconds;
        isFaster = true;
    }
    speedBreaking = Clamp(speedBreaking + easing * seconds, 0.f, BreakingMost);
    minigame->donutsCamera->isVibro = isFaster;

    // Too little gas drives it outwards, too much inwards.
    float drift = tachometerAngle < green.min ? 1.f : tachometerAngle > green.max ? -1.f : 0.f;
    distance = Clamp(distance + drift * seconds * speed / 100, DISTANCE_MIN, DISTANCE_MAX);
    float most = 300 / distance;
    if (speed > most) speed = MoveTowards(speed, most, 30 * seconds);
    if (speed <= SPEED_MIN || isCollapsed || idleTime >= IDLE_TIME_MAX) minigame->Finish(*car.Lock());
}

void DonutsCarControl::Turn() {
    float seconds = Time::FixedStep();
    currentAngleY -= speed * seconds;
    wheels->isSkidding = speed > 0 && tachometerAngle > speedRangeIncrease.min;
    wheels->speedF = speed * seconds * 1.5f;
    wheels->speedR = speed * seconds * 10;
    wheels->steerAngle = Lerp(SteerAngleMax, 10, InverseLerp(DISTANCE_MIN, DISTANCE_MAX, distance));
    mainRotation = AngleAxis(currentAngleY, Up);
    mainPosition = middle - mainRotation * Forward * distance;
}

}  // namespace Game
