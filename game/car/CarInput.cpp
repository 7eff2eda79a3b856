#include "game/car/CarInput.h"

#include "engine/files/JsonFile.h"
#include "game/car/Car.h"
#include "game/car/CarControl.h"
#include "game/car/CarInputModule.h"
#include "game/car/RaceEvents.h"
#include "game/car/RaceRun.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameTime.h"
#include "game/rules/RaceData.h"

namespace Game {

FIELDS(RaceActionData, time, action)
FIELDS(CarInput)
FIELDS(ReplayInput)
FIELDS(CarInputFlexible)

void CarInput::Init(const Ptr<Car>& owner) {
    car = owner;
    carControl = owner->controlComp;
}

void CarInput::ApplyInput() {
    carControl->steeringInput = steering;
    if (isNitro) carControl->ActivateNitro();
    if (isDriftLeft)
        car->Dispatch(EventTypeConstants::DRIFT_LEFT);
    else if (isDriftRight)
        car->Dispatch(EventTypeConstants::DRIFT_RIGHT);
    isNitro = isDriftLeft = isDriftRight = false;
}

void CarInput::AskForDrift() {
    isDriftLeft = carControl->CanDriftLeft || (!carControl->CanDriftRight && isLeft());
    isDriftRight = !isDriftLeft && (carControl->CanDriftRight || isRight());
}

// ----------------------------------------------------------------------------------------------------------- replays

void CarInput::LoadReplay(const std::string& replayPath) {
    if (replayPath.empty() || !Resources::Find(ResourceKind::Data, replayPath)) return;
    defaultRaceActionRecords = ReadJsonFile<List<RaceActionData>>(replayPath);
    std::erase_if(defaultRaceActionRecords, [](auto& record) { return record.time <= 0; });
}

void CarInput::ResetReplay() { played = 0; }

void CarInput::UpdateReplay() {
    if (played >= defaultRaceActionRecords.size()) return;
    const RaceRun* race = RaceRun::Current();
    if (race && race->Description().StartType == RaceStartType::Standing && race->Phase() != RacePhase::Go) return;
    const RaceActionData& next = defaultRaceActionRecords[played];
    if (carControl->trackProgressTime < next.time) return;
    ++played;
    Play(next.action);
}

void CarInput::Play(CarAction action) {
    switch (action) {
        case CarAction::DownLeft: steering = -1; break;
        case CarAction::DownRight: steering = 1; break;
        case CarAction::UpLeft:
        case CarAction::UpRight: steering = 0; break;
        case CarAction::TapNitro: isNitro = true; break;
        case CarAction::TapDriftRight: isDriftRight = true; break;
        case CarAction::TapDriftLeft: isDriftLeft = true; break;
        case CarAction::TapGodModeOff: break;
    }
}

void ReplayInput::OnFrame() {
    UpdateReplay();
    ApplyInput();
}

// ------------------------------------------------------------------------------------------------------------ player

void CarInputFlexible::Init(const Ptr<Car>& owner) {
    CarInput::Init(owner);
    Listen(*owner, EventTypeConstants::RESET_INPUT, &CarInputFlexible::OnIgnoreSteering);
    Listen(*owner, EventTypeConstants::DRIFT_FINISHED, &CarInputFlexible::OnDriftFinished);
}
void CarInputFlexible::OnEnabled() {
    Listen(EventManager::Instance(), SetActiveInputEvent::ID, &CarInputFlexible::OnSetActive);
}
void CarInputFlexible::OnSetActive(const SetActiveInputEvent& event) { enableInput = event.Active; }

Ptr<CarInputModule> CarInputFlexible::SwitchInputBySettingsType() {
    currentInputMode = GlobalData::GameSettings->InputMode;
    switch (currentInputMode) {
        case CarInputMode::AccelSteer_SwipeOneND:
        case CarInputMode::AccelSteer_ButtonsND: return New<GyroscopeInputModule>();
        case CarInputMode::JoystickSteer_SwipeOneND: return New<JoystickInputModule>();
        default: return New<TouchInputModule>();
    }
}

void CarInputFlexible::OnFrame() {
    if (!currentInputModule || currentInputMode != GlobalData::GameSettings->InputMode) {
        currentInputModule = SwitchInputBySettingsType();
        steering = 0;  // what the last way of steering left would stay: buttons tell only changes
    }
    UpdateReplay();
    if (enableInput && !GameTime::IsPaused()) UpdateInput();
    ApplyInput();
}

void CarInputFlexible::UpdateInput() {
    if (!currentInputModule) return;
    UpdateTouches();
    UpdateKeys();
    if (GlobalData::IsDebug) UpdateDebugKeys();
}

void CarInputFlexible::UpdateTouches() {
    using enum CarInputMode;
    CarInputModule& module = *currentInputModule;
    module.Update();
    CarInputMode mode = currentInputMode;
    bool isOneWipe = mode == TouchSteer_SwipeOneND || mode == AccelSteer_SwipeOneND || mode == JoystickSteer_SwipeOneND;
    if (mode == TouchFull || mode == TouchSteer_SwipeOneND || mode == AccelSteer_SwipeOneND ||
        mode == AccelSteer_ButtonsND)
        steering = module.steering;
    if (mode == TouchFull || isOneWipe) isNitro = module.isNitro;
    if (mode == TouchFull) {
        isDriftLeft = module.isDriftLeft;
        isDriftRight = module.isDriftRight;
    } else if (isOneWipe && (module.isDriftLeft || module.isDriftRight))
        AskForDrift();
}

// Where there are keys they work in every mode. They leave alone what fingers and buttons do.
void CarInputFlexible::UpdateKeys() {
    keys.Update();
    if (keys.steering != 0 || areKeysSteering) steering = keys.steering;
    areKeysSteering = keys.steering != 0;
    isNitro = isNitro || keys.isNitro;
    isDriftLeft = isDriftLeft || keys.isDriftLeft;
    isDriftRight = isDriftRight || keys.isDriftRight;
}

void CarInputFlexible::ApplyInput() {
    CarInput::ApplyInput();
    if (!currentInputModule) return;
    currentInputModule->isNitro = currentInputModule->isDriftLeft = currentInputModule->isDriftRight = false;
}

void CarInputFlexible::IgnoreFingers(bool isLeft) {
    if (currentInputModule) currentInputModule->IgnoreFingers(isLeft);
}

void CarInputFlexible::OnIgnoreSteering() {
    steering = 0;
    if (currentInputModule) currentInputModule->IgnoreSteering();
    keys.IgnoreSteering();
    debugKeys.IgnoreSteering();
    ApplyInput();
}
void CarInputFlexible::OnDriftFinished() {
    steering = 0;
    if (currentInputModule) currentInputModule->Reset();
    keys.Reset();
    debugKeys.Reset();
    UpdateInput();
    ApplyInput();
}

}  // namespace Game
