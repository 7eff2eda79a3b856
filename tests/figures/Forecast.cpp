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

using Weights = std::array<float, 6>;

// For the race itself, then for each of its facts: top speed, power, the rivals' own speed, wins in a row, dozing.
// Fitted to 3,800 races that programs drove as Life does, from the first day to the 17th week. `figures months`
// drives some more and ends with the weights that fit those. They belong here when a kind is won clearly more or less
// often than was expected: after other cars, leagues or rivals, or when cars drive otherwise. Drift trains are never
// lost.
const std::map<std::string, Weights> Known = {
    {"CrowdRaces", {2.80f, 1.23f, 1.01f, 0.42f, -1.25f, -3.91f}},
    {"GhostRaces", {5.12f, 2.22f, 1.06f, 0.85f, -2.10f, -3.88f}},
    {"DragNRace", {3.26f, 0.87f, 1.44f, -0.62f, -0.31f, -2.44f}},
    {"DragRacers", {2.48f, 1.58f, 1.90f, 0.37f, -0.44f, -5.37f}},
    {"TimeTrials", {7.44f, 1.57f, 0.31f, 0.00f, -0.82f, -3.90f}},
    {"Tournament", {4.54f, 1.85f, -0.10f, -0.57f, -1.81f, -1.46f}},
    {"Tournament, drag", {3.68f, 2.17f, -0.78f, 0.82f, -2.71f, -1.19f}},
};

std::string KindOf(const RaceData& race) {
    return EnumToText(race.Origin) +
           (race.Origin == RaceOrigin::Tournament && race.Type == RaceType::Drag ? ", drag" : "");
}

// Each about as large as the others, so that none has to be fitted with more care.
Weights FactsOf(const RaceData& race, int wins, float dozes) {
    constexpr float Usual = 70, OnTheRoad = 50, Slow = 64;  // m/s; rivals below that are all alike
    constexpr int Steps = 3;  // wins after which a series hardly gets harder; tournaments do
    if (race.Origin != RaceOrigin::Tournament) wins = std::min(wins, Steps);
    const RaceMemberParameters& own = *race.PlayerMember()->Parameters;
    Weights facts = {1, 0, 0, 0, 0.3f * static_cast<float>(wins), dozes};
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
