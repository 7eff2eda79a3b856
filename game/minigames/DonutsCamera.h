#pragma once

#include "engine/sound/AudioListener.h"
#include "game/Game.h"

namespace Game {

class RacePhaseChangedEvent;

// Sways while the car stands, comes closer when it begins, then only turns after it, leans from side to side, and
// trembles while it gets faster. The run is heard from here.
class DonutsCamera : public Component {
public:
    Ref<AudioListener> audioListener;
    bool isVibro = false;
    void Init(SceneObject& target);

    void OnEnabled() override;
    void OnLateFrame() override;
    TYPE_OF(DonutsCamera, Component)

private:
    void OnPhaseChanged(const RacePhaseChangedEvent& event);
    void Look(Vector3 at, Quaternion extra);
    void SetIdle(bool isIdle);
    Task<> ComeCloser();
    Task<> Follow();
    Task<> Settle(Vector3 angles);
    Ref<SceneObject> target;
};

}  // namespace Game
