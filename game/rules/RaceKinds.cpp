#include "game/rules/RaceKinds.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "game/data/GlobalData.h"
#include "game/frame/ConvertUtils.h"

namespace Game::RaceKinds {

namespace {

constexpr RaceKind Kinds[] = {
    {
        .origin = RaceOrigin::CrowdRaces,
        .title = "crowd_racers",
        .series = &ProfileData::SeriesCrowdRaces,
        .card = SplashScreenType::RACE_CROWD_SERIES,
        .tracks = {&TrackConfig::race, &ProfileData::TracksRaceCounter, &ProfileData::TracksRace},
        .mission = MissionSponsoredType::CROWD_RACE,
        .isInSelection = true,
        .isHubChoice = true,
        .hasMinimap = true,
        .hasNext = true,
    },
    {
        .origin = RaceOrigin::GhostRaces,
        .title = "ghost_run",
        .series = &ProfileData::SeriesGhostRaces,
        .card = SplashScreenType::RACE_GHOSTRACE_SERIES,
        .tracks = {&TrackConfig::ghostrun, &ProfileData::TracksGhostrunCounter, &ProfileData::TracksGhostrun},
        .mission = MissionSponsoredType::GHOST_RUN,
        .isInSelection = true,
        .isHubChoice = true,
        .unlockLevel = "ghostrun_unlockLevel",
        .unlockRating = "ghostrun_unlockCups",
        .panel = "RaceTimeTrial",
        .hasMinimap = true,
    },
    {
        .origin = RaceOrigin::TimeTrials,
        .title = "timetrials",
        .series = &ProfileData::SeriesTimeRaces,
        .card = SplashScreenType::RACE_TIMETRIALS_SERIES,
        .tracks = {&TrackConfig::timestrial, &ProfileData::TracksTimestrialCounter, &ProfileData::TracksTimestrial},
        .mission = MissionSponsoredType::TIMES_TRIAL,
        .isInSelection = true,
        .isHubChoice = true,
        .unlockLevel = "timestrial_unlockLevel",
        .unlockRating = "timestrial_unlockCups",
        .panel = "RaceTimeTrial",
        .hasMinimap = true,
        .hasNext = true,
    },
    {
        .origin = RaceOrigin::DragRacers,
        .title = "drag_racers",
        .series = &ProfileData::SeriesDragRaces,
        .card = SplashScreenType::RACE_DRAG_SERIES,
        .tracks = {&TrackConfig::drag, &ProfileData::TracksDragCounter, &ProfileData::TracksDrag},
        .mission = MissionSponsoredType::DRAG,
        .isInSelection = true,
        .isHubChoice = true,
        .unlockLevel = "drag_unlockLevel",
        .unlockRating = "drag_unlockCups",
        .hasNext = true,
    },
    {
        .origin = RaceOrigin::DragNRace,
        .title = "drag_and_race",
        .series = &ProfileData::SeriesDragNRace,
        .card = SplashScreenType::RACE_DRAGNRACE_SERIES,
        .tracks = {&TrackConfig::dragnrace, &ProfileData::TracksDragnraceCounter, &ProfileData::TracksDragnrace},
        .mission = MissionSponsoredType::DRAG_N_RACE,
        .isInSelection = true,
        .isHubChoice = true,
        .unlockLevel = "dragnrace_unlockLevel",
        .unlockRating = "dragnrace_unlockCups",
        .hasNext = true,
    },
    {
        .origin = RaceOrigin::DriftTrains,
        .title = "drift_trains",
        .series = &ProfileData::SeriesDriftRaces,
        .card = SplashScreenType::RACE_DRIFT_SERIES,
        .tracks = {&TrackConfig::drift, &ProfileData::TracksDriftCounter, &ProfileData::TracksDrift},
        .isInSelection = true,
        .unlockLevel = "drift_unlockLevel",
        .hasNext = true,
    },
    {
        .origin = RaceOrigin::BrakeRaces,
        .series = &ProfileData::SeriesBrakeRaces,
        .unlockLevel = "startstop_unlockLevel",
    },
    {
        .origin = RaceOrigin::Donuts,
        .series = &ProfileData::SeriesDonuts,
        .unlockLevel = "donut_unlockLevel",
    },
    {.origin = RaceOrigin::Eight, .unlockLevel = "donut_unlockLevel"},
    {
        .origin = RaceOrigin::Tournament,
        .unlockLevel = "tournament_unlockLevel",
        .keepsHub = true,
        .canRetry = false,
    },
    {
        .origin = RaceOrigin::Championship,
        .hasMinimap = true,
        .keepsHub = true,
        .canRetry = false,
    },
    {
        .origin = RaceOrigin::PVP,  // its minimap: that of the kind it is driven like
        .keepsHub = true,
        .canRetry = false,
    },
    {.origin = RaceOrigin::TestDrive, .canRetry = false},
    {.origin = RaceOrigin::Career},
    {.origin = RaceOrigin::Event},
    {.origin = RaceOrigin::Duel},
    {.origin = RaceOrigin::Arena},
    {.origin = RaceOrigin::Random},
};

}  // namespace

const RaceKind& Of(RaceOrigin origin) {
    auto row = std::ranges::find(Kinds, origin, &RaceKind::origin);
    if (row == std::end(Kinds)) throw RangeError("RaceKinds has no row for " + EnumToText(origin));
    return *row;
}

const RaceKind& Of(const PvpSlot& duel) {
    return duel.raceType.empty() ? Of(RaceOrigin::GhostRaces)
                                 : Of(ConvertUtils::ConvertToEnum<RaceOrigin>(duel.raceType));
}

bool HasMinimap(RaceOrigin origin) {
    if (origin != RaceOrigin::PVP) return Of(origin).hasMinimap;
    const Ptr<PvpSlot>& duel = Profile().PvpLastSlot;
    return duel && Of(*duel).hasMinimap;
}

std::span<const RaceKind> All() { return Kinds; }

List<RaceOrigin> Where(bool RaceKind::* column) {
    List<RaceOrigin> origins;
    for (const RaceKind& kind : Kinds)
        if (kind.*column) origins.push_back(kind.origin);
    return origins;
}

}  // namespace Game::RaceKinds
