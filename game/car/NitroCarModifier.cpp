#include "game/car/NitroCarModifier.h"

#include <algorithm>

#include "game/car/Car.h"
#include "game/car/CarAudioController.h"
#include "game/car/RaceRun.h"
#include "game/frame/Ease.h"
#include "game/frame/EventManager.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/RaceData.h"

namespace Game {

NitroCarModifier::NitroCarModifier(CarControl& carControl, float percentsCurrent)
    : CarModifier(carControl.carParams->nitroMaxTime),
      carControl(carControl),
      durationCurrent(duration * percentsCurrent),
      restoreSpeedDefault(carControl.carParams->nitroRestoreSpeed),
      restoreSpeedMax(ConfigurationsExtensions::GetConstantFloat("carDriftRestoreNitroSpeedMax")) {}

bool NitroCarModifier::CanStart() const {
    return durationCurrent > activationMin && carControl->carParams->nitroMaxPower > 0;
}
void NitroCarModifier::SetRestoreSpeedMax(float value) {
    restoreSpeedMax = value;
    restoreSpeedDefault = std::min(restoreSpeedDefault, value);
}
void NitroCarModifier::RestorePercents(float fraction) { Fill(duration * fraction); }

void NitroCarModifier::OnStart() {
    time = duration * (1 - durationCurrent / duration);
    boosted = carControl->carParams->transmission;
    for (Gear& gear : boosted->gears) gear.AddAcceleration(gear.NitroAcceleration);

    if (auto* audio = carControl->Find<CarAudioController>()) audio->PlayNitro();
    Car& car = *carControl->car.Lock();
    car.Dispatch(NitroActiveEvent(true, super));
    if (RaceRun::Current()->Description().Origin != RaceOrigin::DragRacers)
        car.Dispatch(super ? EventTypeConstants::NITRO_ACTIVATE_SUPER_BARRIER
                           : EventTypeConstants::NITRO_ACTIVATE_BARRIER);
}

void NitroCarModifier::OnUpdate(float deltaTime) { Fill(-deltaTime); }

void NitroCarModifier::OnUpdateDisabled(float deltaTime) {
    if (!carControl->isStarted) return;
    driftTime = carControl->driftingForcedAngle != 0 ? driftTime + deltaTime : 0;
    float rate = Lerp(restoreSpeedDefault, restoreSpeedMax, Ease::SineOut(Clamp01(driftTime / superNitro)));
    Fill(rate * deltaTime);
    super = durationCurrent / duration >= 1;
}

void NitroCarModifier::OnStop() {
    carControl->car->Dispatch(NitroActiveEvent(false, super));
    if (boosted == carControl->carParams->transmission)
        for (Gear& gear : boosted->gears) gear.AddAcceleration(-gear.NitroAcceleration);
    boosted = nullptr;
    super = false;
}

}  // namespace Game
