#pragma once

#include "engine/ui/DropDown.h"
#include "engine/ui/Label.h"
#include "game/debug/CarAudioMixer.h"
#include "game/ui/DialogController.h"

namespace Game {

// Lets one hear how layers of sound become an engine, with any car's gears.
class EngineSoundsController : public DialogController {
public:
    Ref<CarAudioMixer> mixer;
    Ref<DropDown> cars;
    Ref<Label> state;

    void OnCar();
    void OnPower(float value);
    void OnGearbox(float value);
    void OnWeight(float value);

    void OnCreated() override;
    void OnFrame() override;
    TYPE_OF(EngineSoundsController, DialogController)
};

}  // namespace Game
