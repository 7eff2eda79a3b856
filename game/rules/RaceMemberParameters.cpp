#include "game/rules/RaceMemberParameters.h"

#include "engine/core/Math.h"
#include "engine/core/Random.h"
#include "game/data/ConfigCompetition.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"

namespace Game {

namespace {

template <class Value>
void Fill(RaceMemberParameters& p, const CarData& car, Value value) {
    using enum CarParameterType;
    p.Power = value(ENGINE_POWER);
    p.Nitro = value(NITRO_POWER);
    p.Grip = value(GRIP);
    p.Gearbox = value(GEARBOX);
    p.Weight = value(WEIGHT);
    p.NitroMaxTime = value(NITRO_MAX_TIME);
    p.NitroRestoreSpeed = value(NITRO_RESTORE);
    p.Control = value(CONTROL);
    p.Collision = value(COLLISION);
    p.SpeedMax = value(SPEED_MAX);

    Ptr<CarConfig> stock = ConfigurationsExtensions::GetStockConfiguration(car);
    auto gears = CarBuilding::GearsAsArray(*stock);
    p.Gears.assign(gears.begin(), gears.end());
    p.MainGear = stock->mainGear;
    p.MaxSteering = stock->maxSteering;
    p.MaxBraking = stock->maxBreaking;
    p.StepBraking = stock->stepBreaking;
    p.WheelRadius = stock->wheelRadius;
}

template <class Number>
float Between(const List<Number>& range, float progress) {
    return Lerp(static_cast<float>(range[0]), static_cast<float>(range[1]), progress);
}

// A league's and a tournament's ranges have the same names.
template <class Ranges>
void Modify(RaceMemberParameters& p, const Ranges& ranges, float progress) {
    p.Power = Between(ranges.enginePower, progress);
    p.Nitro = Between(ranges.nitroPower, progress);
    p.Weight = Between(ranges.mass, progress);
    p.Grip = Between(ranges.traction, progress);
    p.Gearbox = Between(ranges.gearbox, progress);
    p.Control = Between(ranges.control, progress);
    p.SpeedMax = Between(ranges.maxSpeed, progress);
    p.NitroMaxTime = Between(ranges.nitroTimeMax, progress);
    p.NitroRestoreSpeed = Between(ranges.nitroGeneration, progress);
}

}  // namespace

RaceMemberParameters::RaceMemberParameters(const CarData& car) {
    Fill(*this, car, [&](CarParameterType id) { return CarDataExtensions::CalculateCarParamPlayer(car, id); });
}
RaceMemberParameters::RaceMemberParameters(const List<Ptr<CarCardData>>& cards, const CarData& car) {
    Fill(*this, car, [&](CarParameterType id) { return CarDataExtensions::CalculateCarParam(car, cards, id); });
}

void RaceMemberParameters::ModifyByLeague(const LeagueConfig& league, float progress) {
    Modify(*this, league, progress);
}
void RaceMemberParameters::ModifyByTournament(const TournamentConfig& tournament, float progress) {
    Modify(*this, tournament, progress);
}

void RaceMemberParameters::RandomizeCoeffs(const List<float>& input) {
    size_t next = 0;
    for (float* coeff : {&NitroCoeff, &GripCoeff, &PowerCoeff, &GearboxCoeff, &WeightCoeff}) {
        *coeff = Random::Range(input[next], input[next + 1]);
        next += 2;
    }
}

}  // namespace Game
