#pragma once

#include "engine/draw/ParticleSystem.h"
#include "game/frame/Singleton.h"

namespace Game {

// The smoke of all tyres of a scene: one emitter for each kind, that the wheels feed particle by particle.
class Skidsmoke : public Singleton<Skidsmoke> {
public:
    static constexpr float Between = 1 / 60.f;  // seconds from one puff of a wheel to its next
    // Of each wheel in this picture: how many seconds ago; below 0 when it comes early.
    const std::vector<float>& Puffs() const { return puffs; }

    Ref<ParticleSystem> brakeSmokeEmitter, driftSmokeEmitter, accelSmokeEmitter, manualSmokeEmitter, burnSmokeEmitter;

    void EmitBrakeSmoke(const EmitParameters& params, int count) { Emit(brakeSmokeEmitter, params, count); }
    void EmitDriftSmoke(const EmitParameters& params, int count) { Emit(driftSmokeEmitter, params, count); }
    void EmitAccelSmoke(const EmitParameters& params, int count) { Emit(accelSmokeEmitter, params, count); }
    void EmitManualSmoke(const EmitParameters& params, int count) { Emit(manualSmokeEmitter, params, count); }
    void EmitBurnSmoke(const EmitParameters& params, int count) { Emit(burnSmokeEmitter, params, count); }

    void OnStart() override { ApplySettings(); }
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(Skidsmoke, Component)

private:
    void Emit(const Ref<ParticleSystem>& emitter, const EmitParameters& params, int count);
    void ApplySettings();
    bool isEnabled = true;
    float since = 0;  // the last puff, seconds
    std::vector<float> puffs;
};

}  // namespace Game
