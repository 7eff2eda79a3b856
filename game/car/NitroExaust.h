#pragma once

#include "engine/draw/ParticleSystem.h"
#include "game/Game.h"

namespace Game {

class Car;
class GearShiftPlayEvent;
class IdleSmokeActiveEvent;
class NitroActiveEvent;
class RacePhaseChangedEvent;

// What comes out of an exhaust: the flame of nitro, puffs when gears change, smoke and flames before a start.
class NitroExaust : public Component {
public:
    Ref<ParticleSystem> nitroStart, nitro, nitroEnd, gearShift, idleSmoke, startingSmoke, smoke, startingFlame;
    static void AddTo(const Ptr<Car>& car);  // one to each of its exhausts

    void Init(const Ptr<Car>& car);
    void SetIsEnabled(bool value);
    void SetIdleSmokeActive(bool value);
    void SetNitroActive(bool value);
    void PlaySmoke();
    void PlayGearShift(float minTime, float maxTime);

    void OnCreated() override;
    TYPE_OF(NitroExaust, Component)

private:
    void OnIdleSmoke(const IdleSmokeActiveEvent& event);
    void OnNitro(const NitroActiveEvent& event);
    void OnGearShift(const GearShiftPlayEvent& event);
    void OnRacePhaseChanged(const RacePhaseChangedEvent& event);
    void ApplySettings();
    Task<> GearShift(float seconds);
    Task<> StartFlames();

    bool isEnabled = true, isEmitStartingSmoke = false;
};

}  // namespace Game
