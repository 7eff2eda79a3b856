#include "game/race/TrackUtility.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"

namespace Game::TrackUtility {

namespace {

struct Rotation {
    RaceOrigin origin;
    int TrackConfig::*order;  // 0: the track isn't in it
    int ProfileData::*counter;
    List<std::string> ProfileData::*used;
};
constexpr Rotation rotations[] = {
    {RaceOrigin::TimeTrials, &TrackConfig::timestrial, &ProfileData::TracksTimestrialCounter,
     &ProfileData::TracksTimestrial},
    {RaceOrigin::CrowdRaces, &TrackConfig::race, &ProfileData::TracksRaceCounter, &ProfileData::TracksRace},
    {RaceOrigin::GhostRaces, &TrackConfig::ghostrun, &ProfileData::TracksGhostrunCounter, &ProfileData::TracksGhostrun},
    {RaceOrigin::DragRacers, &TrackConfig::drag, &ProfileData::TracksDragCounter, &ProfileData::TracksDrag},
    {RaceOrigin::DriftTrains, &TrackConfig::drift, &ProfileData::TracksDriftCounter, &ProfileData::TracksDrift},
    {RaceOrigin::DragNRace, &TrackConfig::dragnrace, &ProfileData::TracksDragnraceCounter,
     &ProfileData::TracksDragnrace},
};

const Rotation* Find(RaceOrigin origin) {
    auto found = std::ranges::find(rotations, origin, &Rotation::origin);
    return found == std::end(rotations) ? nullptr : found;
}

ProfileData& Profile() { return *GlobalData::UserProfile->UserProfileData; }
void Save() { EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME); }
void Tell(const std::string& text) { Console::Info("[TrackUtility] " + text, ConsoleChannelType::TrackUtility); }

List<Ptr<TrackConfig>> TracksOf(const Rotation* rotation) {
    const auto& all = GlobalData::Configurations->Tracks;
    if (!rotation) return all;
    List<Ptr<TrackConfig>> tracks;
    auto order = [&](const Ptr<TrackConfig>& track) { return (*track).*rotation->order; };
    std::ranges::copy_if(all, std::back_inserter(tracks), [&](auto& track) { return order(track) > 0; });
    std::ranges::stable_sort(tracks, {}, order);
    return tracks;
}

}  // namespace

int GetUsedTracksCounter(RaceOrigin origin) {
    const Rotation* rotation = Find(origin);
    return rotation ? Profile().*rotation->counter : 0;
}

List<std::string> GetUsedTracks(RaceOrigin origin) {
    const Rotation* rotation = Find(origin);
    return rotation ? Profile().*rotation->used : List<std::string>();
}

void SaveCounter(RaceOrigin origin, int value) {
    if (const Rotation* rotation = Find(origin)) Profile().*rotation->counter = value;
    Save();
}

void CleanUsedTrack(RaceOrigin origin) {
    if (const Rotation* rotation = Find(origin)) (Profile().*rotation->used).clear();
    Tell("The Tracks-list is cleared.");
    Save();
}

Ptr<TrackConfig> GetTrack(RaceOrigin origin) {
    const Rotation* rotation = Find(origin);
    List<Ptr<TrackConfig>> tracks = TracksOf(rotation);
    auto track = New<TrackConfig>();
    if (!tracks.empty()) {
        int index = GetUsedTracksCounter(origin);
        if (index < 0 || index >= tracks.Count()) {
            CleanUsedTrack(origin);
            index = 0;
        }
        track = tracks[index];
        if (rotation) (Profile().*rotation->used).push_back(track->id);
        SaveCounter(origin, index + 1);
    }
    Tell(Format("NEW track. Already used: {0}/{1}. Current track: {2}", GetUsedTracks(origin).Count(), tracks.Count(),
                track->id));
    Save();
    return track;
}

}  // namespace Game::TrackUtility
