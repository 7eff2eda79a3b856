#include "tests/figures/Forecast.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>

#include "game/data/GlobalData.h"
#include "game/frame/Extensions.h"

using namespace Game;

namespace Figures {

namespace {

using Weights = std::array<float, 7>;

// For the race itself, then for each of its facts: top speed, power, the rivals' own speed, wins in a row, dozing, grip
// that only the last two leagues have. Fitted to 18,900 races that programs drove as Life does, in the first seven
// weeks of players, the last weight to 3,800 of a year, ghost runs to 1,200 of a year, tournaments to 2,800 of their
// own. `figures months` drives some more and ends with the weights that fit those. They belong here when a kind is won
// clearly more or less often than was expected: after other cars, leagues or rivals, or when cars drive otherwise.
// Drift trains are never lost.
const std::map<std::string, Weights> Known = {
    {"CrowdRaces", {3.99f, 1.15f, 0.18f, 0.56f, -0.67f, -3.94f, -1.23f}},
    {"GhostRaces", {6.71f, 2.17f, 0.38f, 0.96f, -1.46f, -3.28f, -0.91f}},
    {"DragNRace", {2.96f, 1.15f, 1.14f, 0.40f, -0.77f, -3.31f, -0.51f}},
    {"DragRacers", {2.32f, 1.26f, 1.53f, 0.72f, -0.50f, -5.90f, -1.11f}},
    {"TimeTrials", {7.50f, 1.49f, 0.00f, 0.00f, -0.05f, -3.84f, 0.00f}},
    {"Tournament", {4.08f, 2.10f, 0.56f, -0.36f, -0.95f, -2.25f, 0.00f}},
    {"Tournament, drag", {5.71f, 2.01f, -0.11f, 0.36f, -1.69f, -3.15f, 0.00f}},
};

std::string KindOf(const RaceData& race) {
    return EnumToText(race.Origin) +
           (race.Origin == RaceOrigin::Tournament && race.Type == RaceType::Drag ? ", drag" : "");
}

// Each about as large as the others, so that none has to be fitted with more care.
Weights FactsOf(const RaceData& race, int wins, float dozes) {
    constexpr float Usual = 70, OnTheRoad = 50, Slow = 64;  // m/s; rivals below that are all alike
    constexpr float MostGrip = 1.55f;                       // before the last two leagues
    constexpr int Steps = 3;  // wins after which a series hardly gets harder; tournaments do
    if (race.Origin != RaceOrigin::Tournament) wins = std::min(wins, Steps);
    const RaceMemberParameters& own = *race.PlayerMember()->Parameters;
    Weights facts = {1, 0, 0, 0, 0.3f * static_cast<float>(wins), dozes, 0};
    if (race.Goal.Type == RaceGoalType::TimeLimit) {
        auto track = First(GlobalData::Configurations->Tracks, [&](auto& one) { return one.id == race.Track->Id; });
        float speed = own.SpeedMax * race.Goal.GetParameterAsFloat(0) / static_cast<float>(track->maxTime);
        facts[1] = 20 * std::log(speed / OnTheRoad);
        facts[2] = 10 * std::log(own.SpeedMax / Usual);
    } else if (auto rivals = race.BotMembers(); !rivals.empty()) {
        auto powerOf = [](auto& one) { return one->Parameters->Power * one->Parameters->PowerCoeff; };
        auto& best = *std::ranges::max_element(rivals, {}, powerOf);
        const RaceMemberParameters& other = *best->Parameters;
        facts[1] = 20 * std::log(own.SpeedMax / other.SpeedMax);
        facts[2] = 5 * std::log(own.Power / own.Weight * other.Weight / powerOf(best));
        facts[3] = 10 * std::log(std::max(other.SpeedMax, Slow) / Usual);
        facts[6] = 10 * std::log(std::max(other.Grip, MostGrip) / MostGrip);
    }
    return facts;
}

float Chance(const Weights& weights, const Weights& facts) {
    float sum = 0;
    for (size_t i = 0; i < facts.size(); ++i) sum += weights[i] * facts[i];
    return 1 / (1 + std::exp(-sum));
}

// Logistic regression, one weight after the other. Few races move the known weights only a little.
Weights Fit(const Weights& known, const std::vector<DrivenRace>& races) {
    constexpr float Trust = 2;  // in the known ones, as if so many races had been driven for each
    Weights weights = known;
    for (int round = 0; round < 300; ++round)
        for (size_t i = 0; i < weights.size(); ++i) {
            float slope = Trust * (known[i] - weights[i]), bend = Trust;
            for (auto& race : races) {
                float fact = race.forecast.facts[i], chance = Chance(weights, race.forecast.facts);
                slope += (static_cast<float>(race.isWon) - chance) * fact;
                bend += chance * (1 - chance) * fact * fact;
            }
            weights[i] += std::clamp(slope / bend, -0.5f, 0.5f);
        }
    return weights;
}

}  // namespace

Forecast::Forecast(const RaceData& race, int wins, float dozes)
    : kind(KindOf(race)), facts(FactsOf(race, wins, dozes)) {
    auto known = Known.find(kind);
    chance = known == Known.end() ? 1 : Chance(known->second, facts);
}

void PrintForecasts(const std::vector<DrivenRace>& races) {
    std::map<std::string, std::vector<DrivenRace>> kinds;
    for (auto& race : races) kinds[race.forecast.kind].push_back(race);
    for (auto& [kind, driven] : kinds) {
        float won = 0, expected = 0;
        for (auto& race : driven) won += static_cast<float>(race.isWon), expected += race.forecast.chance;
        std::printf("  %-18s %3zu driven, %3.0f won, %5.1f expected", kind.c_str(), driven.size(), won, expected);
        if (auto known = Known.find(kind); known != Known.end()) {
            std::printf(":");
            for (float weight : Fit(known->second, driven)) std::printf(" %.2ff,", weight);
        }
        std::printf("\n");
    }
}

}  // namespace Figures
