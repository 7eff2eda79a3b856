#include "game/debug/EngineSoundsController.h"

#include <cmath>

#include "engine/files/JsonFile.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/CarUtils.h"

namespace Game {

FIELDS(EngineSoundsController, mixer, cars, state)
HANDLERS(EngineSoundsController, OnCar, OnPower, OnGearbox, OnWeight)

void EngineSoundsController::OnCreated() {
    mixer->asset = ReadJsonFile<CarEngineSoundsAsset>("Configs/EngineSounds");
    for (auto& car : GlobalData::Configurations->Cars) cars->Add(New<ValueOption<Ptr<CarConfig>>>(car->id, car));
    OnCar();
}

void EngineSoundsController::OnCar() {
    mixer->carParams = New<CarParams>(*CarUtils::GenerateCar(*cars->Value<Ptr<CarConfig>>()));
    mixer->currentGearIndex = 0;  // another car may have fewer gears
    mixer->RecalculateCoefs();
}

void EngineSoundsController::OnPower(float value) {
    mixer->powerCoef = value;
    mixer->RecalculateCoefs();
}
void EngineSoundsController::OnGearbox(float value) {
    mixer->gearboxTimeCoef = value;
    mixer->RecalculateCoefs();
}
void EngineSoundsController::OnWeight(float value) {
    mixer->weightCoef = value;
    mixer->RecalculateCoefs();
}

void EngineSoundsController::OnFrame() {
    state->SetText(LocalizationManager::Get("engine_state", mixer->currentGearIndex + 1, std::lround(mixer->RPM),
                                            std::lround(mixer->speed * 3.6f)));
}

}  // namespace Game
