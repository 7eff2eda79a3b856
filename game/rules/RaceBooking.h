#pragma once

#include <optional>

#include "game/rules/RaceData.h"

namespace Game {

// What the player did in a race.
struct RaceFigures {
    bool isWon = false, isFinished = false;  // a won race counts as finished, too
    float seconds = 0;                       // from start to finish; 0 when it wasn't finished
    float driftMetres = 0, nitroMetres = 0, nitroSeconds = 0;
    int hits = 0;
    List<ResourceItem> pickups;  // silver and gold from the road

    // Why the player lost: from these the result dialog makes a sentence.
    float secondsBehind = 0;
    int rating = 0, winnersRating = 0;  // of the cars
    int slowingHits = 0;                // those that cost speed
    float startedLate = 0;              // seconds after the green light
    bool isDrag = false;                // nobody drifts there
    int stuckInGear = 0;  // in which he crossed the line with the engine at its limit, though there was a higher one
};

// What the result dialogs show.
struct Booked {
    List<ResourceItem> prizes;
    std::optional<int> rating;  // points of league or duels; none where the race pays none
    int winsBefore = 0;         // of the series
    float secondsBefore = 0;    // of a championship's last won run; 0 without one
};

namespace RaceBooking {

// A race is decided: its prizes, counts and records go into the player's profile in one step and are saved with this
// frame, whatever is shown afterwards. Most prizes wait there until the hub hands them out.
Booked Book(const RaceData& race, const RaceFigures& figures);

// Counts a finished race into achievements and quests. Drift in metres, nitro as the race counted it.
void UpdateRaceResultQuestsAndMissions(bool raceResult, bool finished, const CarData& carData, RaceOrigin origin,
                                       float drift, float nitro);

}  // namespace RaceBooking

}  // namespace Game
