#pragma once

#include "engine/draw/ParticleSystem.h"
#include "game/Game.h"

namespace Game {

class Car;

// The shell of rushing air that flashes around the player's car when nitro starts: white, golden for a full bar.
class CarMaterialBarrierController : public Component {
public:
    static constexpr const char* ALPHA_MOD = "_AlphaMod";
    static constexpr const char* COLOR = "_Color";
    static constexpr const char* MAT_BARRIER = "Car/CarBarrier";
    static constexpr const char* PREF_PARTICLES = "Prefabs/VFX/NitroBarrierWindParticles";
    static constexpr float timeAlphaShow = 0.25f, timeAlphaFull = 0.5f, timeAlphaHide = 0.5f;  // seconds

    static void AddTo(const Ptr<Car>& car);
    void Init(const Ptr<Car>& car);
    void StartAnimation(bool superNitro);  // anew, when one is running
    void StopAnimationImmediately();

    TYPE_OF(CarMaterialBarrierController, Component)

private:
    void OnNitroActivateBarrier() { StartAnimation(false); }
    void OnNitroActivateSuperBarrier() { StartAnimation(true); }
    Task<> Flash();
    void SetAlpha(float value);

    Ref<MeshRenderer> barrierRenderer;
    Ref<ParticleSystem> particles;
    float alphaMod = 0;
};

}  // namespace Game
