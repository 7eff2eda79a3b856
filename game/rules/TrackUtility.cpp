#include "game/rules/TrackUtility.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/rules/RaceKinds.h"

namespace Game::TrackUtility {

namespace {

using Rotation = RaceKind::Tracks;

const Rotation* Find(RaceOrigin origin) {
    const Rotation& tracks = RaceKinds::Of(origin).tracks;
    return tracks.order ? &tracks : nullptr;
}

void Tell(const std::string& text) { Console::Info("[TrackUtility] " + text, ConsoleChannelType::TrackUtility); }

List<Ptr<TrackConfig>> TracksOf(const Rotation* rotation) {
    const auto& all = GlobalData::Configurations->Tracks;
    if (!rotation) return all;
    auto tracks = Where(all, [&](auto& track) { return track.*rotation->order > 0; });
    std::ranges::stable_sort(tracks, {}, [&](auto& track) { return (*track).*rotation->order; });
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
    SaveGame();
}

void CleanUsedTrack(RaceOrigin origin) {
    if (const Rotation* rotation = Find(origin)) (Profile().*rotation->used).clear();
    Tell("The Tracks-list is cleared.");
    SaveGame();
}

Ptr<TrackConfig> GetTrack(RaceOrigin origin) {
    const Rotation* rotation = Find(origin);
    List<Ptr<TrackConfig>> tracks = TracksOf(rotation);
    List<std::string> notKept;
    List<std::string>& used = rotation ? Profile().*rotation->used : notKept;
    auto track = New<TrackConfig>();
    if (!tracks.empty()) {
        int index = GetUsedTracksCounter(origin);
        if (index < 0 || index >= tracks.Count()) {
            CleanUsedTrack(origin);
            index = 0;
        }
        track = tracks[index];
        used.push_back(track->id);
        SaveCounter(origin, index + 1);
    }
    Tell(Format("NEW track. Already used: {0}/{1}. Current track: {2}", used.Count(), tracks.Count(), track->id));
    SaveGame();
    return track;
}

}  // namespace Game::TrackUtility
