#include "game/car/ParrotModifiers.h"

#include "game/car/BotCar.h"
#include "game/car/BotCarControl.h"
#include "game/car/RaceRun.h"
#include "game/rules/RaceData.h"

namespace Game {

namespace {

bool IsParrotRace() { return RaceRun::Current()->Description().Goal.Type == RaceGoalType::Parrot; }
bool IsGo() { return RaceRun::Current()->Phase() == RacePhase::Go; }

}  // namespace

ParrotBotModifier::ParrotBotModifier(BotCarControl& carControl) : carControl(carControl) {}

void ParrotBotModifier::OnStart() {
    constexpr float Trail = 50;
    if (!IsParrotRace()) return;
    carControl->parrotPoints.emplace();
    timeDist = Trail / carControl->Trajectory->Distance();
}

void ParrotBotModifier::OnUpdate(float) {
    auto& points = carControl->parrotPoints;
    if (!points || !IsGo()) return Stop();
    points->push_back({carControl->trajectoryTime, carControl->trajectoryOffset});
    std::erase_if(*points, [&](auto& point) { return point.time < carControl->trajectoryTime - timeDist; });
    Reset();  // runs as long as the race
}

void ParrotPlayerModifier::OnStart() {
    auto& bots = RaceRun::Current()->Rivals();
    botCarControl = bots.empty() ? nullptr : dynamic_cast<BotCarControl*>(bots[0]->controlComp.Get());
    if (!IsParrotRace()) return;
    float length = playerCarControl->Trajectory->Distance();
    minTimeDist = MIN_DISTANCE / length;
    maxTimeDist = MAX_DISTANCE / length;
}

void ParrotPlayerModifier::OnUpdate(float) {
    if (!botCarControl || !botCarControl->parrotPoints || !IsGo()) return Stop();
    float ahead = botCarControl->trajectoryTime - playerCarControl->trajectoryTime;
    ParrotMoveMode wanted = ahead < minTimeDist   ? ParrotMoveMode::brake
                            : ahead > maxTimeDist ? ParrotMoveMode::acceleration
                                                  : ParrotMoveMode::normal;
    if (wanted != mode) {
        mode = wanted;
        float strength = mode == ParrotMoveMode::brake ? 0.1f : mode == ParrotMoveMode::acceleration ? 2 : 1;
        float weight = mode == ParrotMoveMode::brake ? 2 : mode == ParrotMoveMode::acceleration ? 0.1f : 1;
        playerCarControl->carParams->Recalculate(strength, strength, strength, strength, weight);
    }
    Reset();
}

}  // namespace Game
