#include "game/rules/RaceGenerators.h"

#include "engine/core/Errors.h"
#include "engine/core/Random.h"
#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/frame/DataErrors.h"
#include "game/rules/TrackUtility.h"

namespace Game::RaceGenerators {

Ptr<TrackData> GenerateTrackData(const std::string& trackId, RaceOrigin origin) {
    auto plain = [](const std::string& id) { return ToLower(Trim(id)); };
    Ptr<TrackConfig> config;
    if (!trackId.empty()) {
        config =
            First(GlobalData::Configurations->Tracks, [&](auto& track) { return plain(track.id) == plain(trackId); });
        if (!config) ShowDataError("error_config_not_found", "track " + trackId);
    }
    if (!config) config = TrackUtility::GetTrack(origin);
    auto track = New<TrackData>();
    track->Id = config->id;
    track->Scene = config->scene;
    track->Road = config->road;
    return track;
}

// ------------------------------------------------------------------------------------------------------------- goal

namespace {

constexpr std::pair<std::string_view, RaceGoalType> Keywords[] = {
    {"timelimit", RaceGoalType::TimeLimit},
    {"slalom", RaceGoalType::SlalomScore},
    {"harvest", RaceGoalType::CheckpointsDynamic},
    {"checkpoint", RaceGoalType::CheckpointsStatic},
    {"damage", RaceGoalType::LimitDamage},
    {"killbots", RaceGoalType::DestroyRivals},
    {"parrot", RaceGoalType::Parrot},
    {"drift", RaceGoalType::DriftPoints},
};

RaceGoal::Parameter ToParameter(const std::string& word) {
    try {
        return ParseInt(word);
    } catch (const FormatError&) {
        return word;
    }
}

}  // namespace

RaceGoal GenerateRaceGoal(const List<std::string>& words) {
    RaceGoal goal;
    if (words.empty()) return goal;
    for (int i = 1; i < words.Count(); ++i) goal.AddParameter(i - 1, ToParameter(words[i]));
    for (auto& [keyword, type] : Keywords)
        if (keyword == words[0]) goal.Type = type;
    return goal;
}

std::string CheckpointsOf(const RaceGoal& goal) {
    if (goal.Type != RaceGoalType::CheckpointsStatic && goal.Type != RaceGoalType::Parrot) return "";
    RaceGoal::Parameter set = goal.GetParameter(goal.Type == RaceGoalType::Parrot ? 0 : 1);
    if (const int* number = std::get_if<int>(&set)) return std::to_string(*number);
    return std::get<std::string>(set);
}

// ---------------------------------------------------------------------------------------------------------- pickups

void GenerateNitroLanes(RaceData& race, int countLanes, float amount, int pointsInLane) {
    constexpr float Distance = 0.0008f;
    for (int i = 0; i < countLanes; ++i) {
        NitroLane item;
        item.amount = amount;
        item.timeCenterLane = (static_cast<float>(i) + 0.5f) / static_cast<float>(countLanes);
        item.pointsInLane = pointsInLane;
        item.lane = Random::Range(0, 4);
        item.distance = Distance;
        for (item.indexInLane = 0; item.indexInLane < pointsInLane; ++item.indexInLane)
            race.NitroLaneItems.push_back(item);
    }
}

void GenerateChips(RaceData& race, int count) {
    for (int i = 0; i < count; ++i)
        race.BonusPrizes.insert(race.BonusPrizes.begin(), New<RaceBonusPrize>(RaceBonusPrize::CHIP, 1.f));
}

}  // namespace Game::RaceGenerators
