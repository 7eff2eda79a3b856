#pragma once

#include "engine/core/Events.h"
#include "game/car/CarControl.h"

namespace Game {

class NitroActiveEvent : public Event {
public:
    static constexpr const char* ID = "NitroActive";
    NitroActiveEvent(bool active, bool super) : Event(ID), Active(active), Super(super) {}
    bool Active;  // false: it has ended
    bool Super;   // with a full bar
};

// The bar of nitro: while it runs every gear pulls harder, beyond the car's own top speed; afterwards the bar fills
// again, faster and faster in a long drift.
class NitroCarModifier : public CarModifier {
public:
    NitroCarModifier(CarControl& carControl, float percentsCurrent);  // how full the bar is, 0 to 1

    float Percents() const { return durationCurrent / duration; }
    bool Super() const { return super; }
    bool CanStart() const;                 // some races take a car's nitro away
    void SetRestoreSpeedMax(float value);  // 0: it never fills again
    void RestoreFull() { SetPercents(1); }
    void SetPercents(float fraction) { durationCurrent = duration * fraction; }
    void RestorePercents(float fraction);

protected:
    void OnStart() override;
    void OnUpdate(float deltaTime) override;
    void OnUpdateDisabled(float deltaTime) override;
    void OnStop() override;

private:
    void Fill(float seconds) { durationCurrent = Clamp(durationCurrent + seconds, 0.f, duration); }

    static constexpr float superNitro = 1.5f;  // seconds of a drift until it fills fastest
    Ref<CarControl> carControl;
    Ptr<CarTransmission> boosted;  // the gearbox that pulls harder; a recalculation puts another one into the car
    float durationCurrent;
    float restoreSpeedDefault, restoreSpeedMax;
    float activationMin = 0;
    float driftTime = 0;
    bool super = false;
};

}  // namespace Game
