#pragma once

#include "engine/sound/AudioSource.h"
#include "game/Game.h"

namespace Game {

class DonutsCarControl;
class RacePhaseChangedEvent;

// An engine that follows the needle, and tyres that squeal above the green range.
class DonutsCarAudioController : public Component {
public:
    void Init(DonutsCarControl& control);
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;
    TYPE_OF(DonutsCarAudioController, Component)

private:
    AudioSource& Loop(const char* clip);
    static void ListenFromCamera(bool value);  // else from where the menu is heard
    void OnPhaseChanged(const RacePhaseChangedEvent& event);
    Ref<DonutsCarControl> carControl;
    Ref<AudioSource> idle, race, tire;
};

}  // namespace Game
