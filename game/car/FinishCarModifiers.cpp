#include "game/car/FinishCarModifiers.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "game/car/BotCar.h"
#include "game/car/DriftCarModifier.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/RaceCarWheelsController.h"
#include "game/car/RaceRun.h"
#include "game/car/Trajectory.h"
#include "game/frame/Console.h"
#include "game/frame/Ease.h"

namespace Game {

namespace {
constexpr float TRAJECTORY_STOP_TIME = 0.997f;  // the road's model ends soon after
}

// ------------------------------------------------------------------------------------------------------------ rivals

void FinishBotCarModifier::OnStart() { speed = carControl->Speed(); }
void FinishBotCarModifier::OnUpdate(float) {
    if (carControl->trajectoryTime >= TRAJECTORY_STOP_TIME) Stop();
    carControl->SetSpeed(speed);
}
void FinishBotCarModifier::OnStop() { carControl->Object().SetActive(false); }

// ------------------------------------------------------------------------------------------------------------ player

void FinishPlayerFirstCarModifier::OnStart() {
    speed = carControl->Speed();
    float length = carControl->Trajectory->Distance(), finish = carControl->trajectoryTime;
    endTime = finish + std::min(DISTANCE, (TRAJECTORY_STOP_TIME - finish) * length) / length;
}
void FinishPlayerFirstCarModifier::OnUpdate(float) {
    if (carControl->trajectoryTime >= endTime) Stop();
    carControl->SetSpeed(speed);
}

FinishPlayerSecondCarModifier::FinishPlayerSecondCarModifier(CarControl& carControl, float bodyAngle, float wheelsAngle)
    : CarModifier(ANIMATION_REACH_TIME),
      carControl(carControl),
      FINISH_BODY_ROTATION_ANGLE(bodyAngle),
      FINISH_WHEELS_ROTATION_ANGLE(wheelsAngle),
      carWheelController(carControl.Find<RaceCarWheelsController>()) {}

float FinishPlayerSecondCarModifier::StartAnimTime() {
    return RaceRun::Current()->FinishTime() + DISTANCE_FROM_FINISH / RaceRun::Current()->Centre()->Distance();
}
float FinishPlayerSecondLoseCarModifier::StartAnimTime() {
    bool isBehindFinish = carControl->trajectoryTime >= RaceRun::Current()->FinishTime();
    if (!isBehindFinish) return carControl->trajectoryTime;
    return carControl->trajectoryTime = FinishPlayerSecondCarModifier::StartAnimTime();
}

void FinishPlayerSecondCarModifier::OnStart() {
    constexpr float FirstWheelAngle = 25;
    startAnimTrajectoryTime = StartAnimTime();
    endAnimTrajectoryTime = std::min(
        startAnimTrajectoryTime + DISTANCE_TO_STOP / RaceRun::Current()->Centre()->Distance(), TRAJECTORY_STOP_TIME);
    carControl->isCalcPhysics = false;
    carControl->isOverrun = true;
    carControl->SetSpeed(0);
    carControl->SetVelocity(Vector3(0));
    carControl->SetWheelAngle(FirstWheelAngle);
    carControl->fakeWheelAngle = 0;
    if (carControl->driftCarModifier) carControl->driftCarModifier->Stop();
    if (auto nitro = carControl->GetCarModifier<NitroCarModifier>()) nitro->Stop();
    ClearRoad();
    OnUpdate(0);
}

void FinishPlayerSecondCarModifier::ClearRoad() {
    RaceRun::Current()->HideTraffic();
    for (auto& bot : RaceRun::Current()->Rivals()) {
        auto finish = bot->controlComp->GetCarModifier<FinishBotCarModifier>();
        if (finish && finish->Enabled())
            finish->Stop();
        else
            bot->sceneObject->SetActive(false);
    }
}

void FinishPlayerSecondCarModifier::OnUpdate(float) {
    constexpr float Ahead = 0.001f, Half = 0.5f;
    float progress = Progress(), eased = Ease::QuadOut(progress);
    carControl->SetSpeed(0);
    carControl->SetVelocity(Vector3(0));
    const Trajectory& centre = *RaceRun::Current()->Centre();
    float now = Lerp(startAnimTrajectoryTime, endAnimTrajectoryTime, eased);
    Vector3 place = centre.GetPointAtTime(now);
    Quaternion turn = AngleAxis(Lerp(0, FINISH_BODY_ROTATION_ANGLE, eased), Up);
    carControl->fakeWheelAngle = 0;
    carControl->SetWheelAngle(
        Lerp(0, FINISH_WHEELS_ROTATION_ANGLE, progress <= Half ? Ease::QuadOut(2 * progress) : 1));
    if (progress > Half) carWheelController->wheelManualSmokeType = ManualWheelSmokeType::All;
    carControl->SetPositionAndRotation(place,
                                       LookRotation(Normalized(centre.GetPointAtTime(now + Ahead) - place)) * turn);
}

void FinishPlayerSecondCarModifier::OnStop() {
    carControl->SetSpeed(0);
    carControl->SetWheelAngle(FINISH_WHEELS_ROTATION_ANGLE);
    carControl->SetEnabled(false);
    carControl->ApplyTransmission(0);
    carWheelController->wheelManualSmokeType = ManualWheelSmokeType::None;
}

void FinishPlayerSecondWinCarModifier::OnStop() {
    carControl->SetAcceleration(0);
    FinishPlayerSecondCarModifier::OnStop();
}
void FinishPlayerSecondLoseCarModifier::OnStop() {
    Console::Log(
        Format("EndAnimTrajectoryTime: {0}, TrajectoryTime: {1}", endAnimTrajectoryTime, carControl->trajectoryTime));
    FinishPlayerSecondCarModifier::OnStop();
    RaceRun::Current()->SetPhase(RacePhase::AfterFinish);
}

}  // namespace Game
