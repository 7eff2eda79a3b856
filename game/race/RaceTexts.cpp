#include "game/race/RaceTexts.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Random.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/RaceKinds.h"

namespace Game::RaceTexts {

namespace {

struct GoalTexts {
    const char* key;
    bool hasDescription = false;
    const char* unit = "";  // of the amount in its text; none: it has no amount
};

GoalTexts TextsOf(RaceGoalType goal) {
    switch (goal) {
        case RaceGoalType::TimeLimit: return {"race_goal_in_time", true, "sec"};
        case RaceGoalType::SlalomScore: return {"race_goal_slalom"};
        case RaceGoalType::CheckpointsDynamic:
        case RaceGoalType::CheckpointsStatic: return {"race_goal_checkpoints"};
        case RaceGoalType::LimitDamage: return {"race_goal_damage"};
        case RaceGoalType::DestroyRivals: return {"race_goal_destroy_rivals"};
        case RaceGoalType::Parrot: return {"race_goal_parrot"};
        case RaceGoalType::DriftPoints: return {"race_goal_drift", true, "pts"};
        case RaceGoalType::DriftMetersContinuous: return {"race_goal_drift_meters_cont", true, "meters"};
        case RaceGoalType::DriftZigZag: return {"race_goal_drift_zig_zag", true, "zigzags"};
        case RaceGoalType::DriftMetersTotal: return {"race_goal_drift_meters_total", true, "meters"};
        case RaceGoalType::FinishFirst:
        case RaceGoalType::Autorace: break;
    }
    return {"race_goal_finish_first", true};
}

}  // namespace

std::string GetRaceTip() {
    constexpr int Tips = 5;
    return LocalizationManager::Get("tip_" + std::to_string(Random::Aside(1, Tips + 1)));
}

std::string ToLocalizationKind(RaceOrigin series) {
    std::string key = RaceKinds::Of(series).title;
    return key.empty() ? "" : LocalizationManager::Get(key);
}

std::string ToLocalizationGoalType(const RaceGoal& goal) {
    GoalTexts texts = TextsOf(goal.Type);
    if (!*texts.unit) return LocalizationManager::Get(texts.key);
    return LocalizationManager::Get(texts.key, RoundToInt(goal.GetParameterAsFloat(0)));
}

std::string ToDriftScore(RaceGoalType goal, float score) {
    const int whole = static_cast<int>(score);
    return std::to_string(whole) + " " + LocalizationManager::GetFor(whole, TextsOf(goal).unit);
}

std::string ToLocalizationGoal(const RaceData& race) {
    if (race.Type == RaceType::Brake) return ToLocalizationBrakeGoal(race.Goal.GetParameterAsFloat(0));
    return ToLocalizationGoalType(race.Goal);
}

std::string ToLocalizationBrakeGoal(float seconds) {
    return LocalizationManager::Get("race_goal_brake", RoundToInt(seconds));
}

std::string ToLocalizationDescription(RaceGoalType goal) {
    GoalTexts texts = TextsOf(goal);
    return texts.hasDescription ? LocalizationManager::Get(std::string(texts.key) + "_desc") : "-";
}

std::string WhyLost(const RaceFigures& race, CarHelp help) {
    constexpr int ManyHits = 3;
    constexpr float LittleNitro = 2, Stronger = 1.03f, FarStronger = 1.2f;  // a point more decides nothing
    constexpr float SlowestRival = 0.5f;                                    // at the green light
    bool isLateStart = race.startedLate > SlowestRival && 2 * race.startedLate >= race.secondsBehind;
    const auto winnersRating = static_cast<float>(race.winnersRating), rating = static_cast<float>(race.rating);
    bool isWeaker = help != CarHelp::None && winnersRating > Stronger * rating;
    bool isHopeless = isWeaker && winnersRating > FarStronger * rating;
    const char* ofCar = help == CarHelp::Upgrade           ? "why_lost_upgrade"
                        : help == CarHelp::CardsForTheRace ? "why_lost_cards"
                        : help == CarHelp::OtherCar        ? "why_lost_other"
                                                           : "why_lost_car";
    const char* key = isLateStart                       ? "why_lost_late"
                      : race.stuckInGear > 0            ? "why_lost_gear"
                      : isHopeless                      ? ofCar
                      : race.slowingHits >= ManyHits    ? "why_lost_hits"
                      : isWeaker                        ? ofCar
                      : race.slowingHits > 0            ? "why_lost_hits"
                      : race.nitroSeconds < LittleNitro ? "why_lost_nitro"
                      : race.isDrag                     ? "why_lost_drag"
                                                        : "why_lost_close";
    // The table above it tells thousandths.
    std::string seconds = Format(race.secondsBehind < 0.1f ? "{0:0.000}" : "{0:0.0}", race.secondsBehind);
    return LocalizationManager::Get(key, seconds, race.slowingHits, race.winnersRating, race.rating, race.stuckInGear,
                                    Format("{0:0.0}", race.startedLate));
}

std::string ToLocalizationProgressKey(RaceGoalType goal) { return std::string(TextsOf(goal).key) + "_progress"; }

// Minutes, seconds, hundredths. In one colour and size it would look like hours.
std::string ToTimeLeft(float seconds) {
    const int hundredths = RoundToInt(std::max(seconds, 0.f) * 1000) / 10, minutes = hundredths / 6000;
    return Format(minutes > 0 ? "{0:00}:" : "<color=Mute>{0:00}:</color>", minutes) +
           Format("{0:00}<size=18><color=Mute>:{1:00}</color></size>", hundredths / 100 % 60, hundredths % 100);
}

std::string ToChampionshipTime(float seconds) {
    int milliseconds = RoundToInt(std::abs(seconds) * 1000);
    return Format("{0:00}.{1:000} {2}", milliseconds / 1000, milliseconds % 1000, LocalizationManager::Get("sec"));
}

}  // namespace Game::RaceTexts
