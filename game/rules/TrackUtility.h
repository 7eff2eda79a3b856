#pragma once

#include "game/data/ConfigRaces.h"
#include "game/rules/RaceOrigin.h"

// The tracks of a kind of race take turns, in the order that the configuration gives them; the profile remembers whose
// turn it is. Kinds without an order of their own always get the first track.
namespace Game::TrackUtility {

Ptr<TrackConfig> GetTrack(RaceOrigin origin);  // the next one; an empty record when the kind has none
int GetUsedTracksCounter(RaceOrigin origin);
List<std::string> GetUsedTracks(RaceOrigin origin);  // in this round
void SaveCounter(RaceOrigin origin, int value);
void CleanUsedTrack(RaceOrigin origin);

}  // namespace Game::TrackUtility
