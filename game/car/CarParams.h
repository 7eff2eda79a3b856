#pragma once

#include <array>

#include "engine/core/Events.h"
#include "game/frame/Range.h"
#include "game/rules/RaceMemberParameters.h"

namespace Game {

struct RaceMember;
class CarParams;

// The flames of a shift, for so many seconds.
class GearShiftPlayEvent : public Event {
public:
    static constexpr const char* ID = "GearShiftPlay";
    GearShiftPlayEvent(float minTime, float maxTime) : Event(ID), MinTime(minTime), MaxTime(maxTime) {}
    float MinTime, MaxTime;
};

struct Gear {
    float MaxSpeed = 0, MinSpeed = 0;   // m/s
    float MaxAcceleration = 0;          // with what nitro adds while it runs
    float NitroAcceleration = 0;        // m/s^2
    ValueBounds<float> Sound{0, 0, 0};  // engine revolutions that are heard
    void AddAcceleration(float value) { MaxAcceleration += value; }
};

class CarTransmission {
public:
    explicit CarTransmission(const CarParams& carParams);
    List<Gear> gears;
    int NumOfGears() const { return gears.Count(); }
    float MaxSpeed() const { return gears.back().MaxSpeed; }
    float RpmMax() const { return gears.back().Sound.max; }
};

// How a car drives, worked out from the numbers of its member. Every recalculation makes a new gearbox: fetch it again
// afterwards.
class CarParams {
public:
    explicit CarParams(const CarData& carData);    // of a car as the player owns it
    explicit CarParams(const RaceMember& member);  // shares the member's numbers

    float power = 0, gearboxTime = 0, grip = 0, weight = 0;
    float nitroMaxPower = 0, nitroMaxTime = 0, nitroRestoreSpeed = 0;
    float startSlipTime = 0;  // seconds in which the wheels spin at a standing start
    float mainGear = 0;
    List<float> gears;
    float control = 1, collision = 1;
    float speedMax = 1;  // m/s; twice of it with nitro
    std::array<float, 7> gearRpmSoundMin{4000, 4500, 5000, 5500, 6000, 7000, 7500};
    std::array<float, 7> gearRpmSoundMax{7000, 6500, 7000, 7500, 8500, 9000, 9000};
    float maxSteering = 1, maxBraking = 25, stepBraking = 25;
    float wheelRadius = 0.31f;
    Ptr<CarTransmission> transmission;
    Ptr<RaceMemberParameters> parameters;
    int cog = 0;  // the rating that goes with them

    void Recalculate() { Recalculate(1, 1, 1, 1, 1); }
    void Recalculate(float powerCoef, float nitroCoef, float gripCoef, float gearboxTimeCoef, float weightCoef);

    // Of a gear, 0 for the first.
    float CalculateMaxSpeed(int gearIndex) const;
    float CalculateMinSpeed(int gearIndex) const;
    float CalculateAcceleration(int gearIndex) const { return Acceleration(gearIndex, power); }
    float CalculateNitroAcceleration(int gearIndex) const { return Acceleration(gearIndex, nitroMaxPower); }

private:
    float Acceleration(int gearIndex, float horsepower) const;
};

}  // namespace Game
