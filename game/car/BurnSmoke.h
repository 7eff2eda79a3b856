#pragma once

#include "engine/draw/ParticleSystem.h"
#include "game/Game.h"

namespace Game {

class Car;

// The cloud at a rear tyre while its wheels spin on the spot.
class BurnSmoke : public Component {
public:
    Ref<ParticleSystem> burnSmoke;
    static void AddTo(Car& car);  // one to each rear tyre
    void PlayBurnSmoke();
    void StopBurnSmoke();
    void ClearBurnSmoke();  // what hangs in the air, too

    void OnCreated() override;
    TYPE_OF(BurnSmoke, Component)

private:
    void ApplySettings();
    bool isEnabled = true, isEmit = false;
};

}  // namespace Game
