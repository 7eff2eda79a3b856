#include "game/race/RaceInputButtons.h"

#include "game/car/Car.h"
#include "game/car/CarInput.h"
#include "game/car/Joystick.h"
#include "game/car/PlayerCarControl.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/SettingsManager.h"
#include "game/race/RaceController.h"

namespace Game {

FIELDS(RaceInputButtons, inputUi, joystick, nitro)
HANDLERS(RaceInputButtons, LeftHandlerDown, LeftHandlerUp, RightHandlerDown, RightHandlerUp, DriftOneHandlerDown,
         DriftOneHandlerUp, DriftLeftHandlerDown, DriftLeftHandlerUp, DriftRightHandlerDown, DriftRightHandlerUp,
         NitroHandler)

void RaceInputButtons::OnCreated() {
    player = dynamic_cast<PlayerCarControl&>(*RaceController::Instance()->PlayerCar()->controlComp);
    Listen(*player->car.Lock(), EventTypeConstants::DRIFT_FINISHED, &RaceInputButtons::OnDriftFinished);
    nitro->SetActive(RaceController::Instance()->RaceData()->Type != RaceType::Drift);
    UpdateActiveUi();
}
void RaceInputButtons::OnEnabled() {
    Listen(EventManager::Instance(), SettingsChangedEvent::ID, &RaceInputButtons::UpdateActiveUi);
}

void RaceInputButtons::UpdateActiveUi() {
    CarInputMode mode = GlobalData::GameSettings->InputMode;
    for (int i = 0; i < inputUi.Count(); ++i) inputUi[static_cast<size_t>(i)]->SetActive(i == static_cast<int>(mode));
    joystick->SetActive(mode == CarInputMode::JoystickSteer_SwipeOneND ||
                        mode == CarInputMode::JoystickSteer_ButtonsND);
}

// Of two held buttons the first one steers on, if it does: a drift that ends has taken the wheel from it.
void RaceInputButtons::Steer() {
    if (isLeft && isRight) return;
    player->car->inputComp->steering = isLeft ? -1.f : isRight ? 1.f : 0.f;
}
void RaceInputButtons::LeftHandlerDown() { isLeft = true, Steer(); }
void RaceInputButtons::LeftHandlerUp() { isLeft = false, Steer(); }
void RaceInputButtons::RightHandlerDown() { isRight = true, Steer(); }
void RaceInputButtons::RightHandlerUp() { isRight = false, Steer(); }

void RaceInputButtons::OnDriftFinished() {
    if (isLeft || isRight) player->car->inputComp->steering = isRight ? 1.f : -1.f;
    joystick->Get<Joystick>().SteerOn();
}
void RaceInputButtons::NitroHandler() { player->ActivateNitro(); }

void RaceInputButtons::OnFrame() {
    if (isDriftOne) player->car->inputComp->AskForDrift();
    if (isDriftLeft) player->car->Dispatch(EventTypeConstants::DRIFT_LEFT);
    if (isDriftRight) player->car->Dispatch(EventTypeConstants::DRIFT_RIGHT);
}

}  // namespace Game
