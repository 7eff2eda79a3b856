#include "game/car/CarParams.h"

#include "engine/core/Math.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/RaceData.h"

namespace Game {

CarTransmission::CarTransmission(const CarParams& p) {
    for (int i = 0; i < p.gears.Count(); ++i) {
        size_t sound = std::min(static_cast<size_t>(i), p.gearRpmSoundMin.size() - 1);
        gears.push_back({.MaxSpeed = p.CalculateMaxSpeed(i),
                         .MinSpeed = p.CalculateMinSpeed(i),
                         .MaxAcceleration = p.CalculateAcceleration(i),
                         .NitroAcceleration = p.CalculateNitroAcceleration(i),
                         .Sound = {p.gearRpmSoundMin[sound], p.gearRpmSoundMax[sound], 0}});
    }
}

CarParams::CarParams(const CarData& carData)
    : parameters(New<RaceMemberParameters>(carData)), cog(CarDataExtensions::GetCog(carData)) {
    Recalculate();
}
CarParams::CarParams(const RaceMember& member) : parameters(member.Parameters), cog(member.GetCog()) { Recalculate(); }

void CarParams::Recalculate(float powerCoef, float nitroCoef, float gripCoef, float gearboxTimeCoef, float weightCoef) {
    const RaceMemberParameters& p = *parameters;
    float more = p.ClanCoeff + 1, less = 1 - p.ClanCoeff;
    power = p.Power * p.PowerCoeff * powerCoef * more;
    gearboxTime = p.Gearbox / 1000 * p.GearboxCoeff * gearboxTimeCoef * less;
    grip = p.Grip * p.GripCoeff * gripCoef * more;
    weight = p.Weight * p.WeightCoeff * weightCoef * less;
    nitroMaxPower = p.Nitro * p.NitroCoeff * nitroCoef * more;
    nitroMaxTime = p.NitroMaxTime / 1000;
    nitroRestoreSpeed = p.NitroRestoreSpeed;
    mainGear = p.MainGear;
    gears = p.Gears;
    maxSteering = p.MaxSteering;
    maxBraking = p.MaxBraking;
    stepBraking = p.StepBraking;
    wheelRadius = p.WheelRadius;
    control = p.Control;
    collision = p.Collision;
    speedMax = p.SpeedMax;
    startSlipTime = ConfigurationsExtensions::GetConstantFloat("carStartSlipMax") - control;
    transmission = New<CarTransmission>(*this);
}

// At 7000 revolutions a minute.
float CarParams::CalculateMaxSpeed(int gearIndex) const {
    return 7000 / gears[static_cast<size_t>(gearIndex)] / mainGear * 3.1415927f * (wheelRadius * 2) / 60;
}
float CarParams::CalculateMinSpeed(int gearIndex) const {
    return gearIndex <= 0 ? 0 : CalculateMaxSpeed(gearIndex - 1);
}
float CarParams::Acceleration(int gearIndex, float horsepower) const {
    float torque = horsepower / 1.36f * 9549 / 5800;  // at 5800 revolutions
    return gears[static_cast<size_t>(gearIndex)] / wheelRadius * (mainGear * torque) / weight;
}

}  // namespace Game
