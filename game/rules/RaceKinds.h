#pragma once

#include <span>
#include <string>

#include "game/frame/SplashScreenType.h"
#include "game/rules/RaceOrigin.h"

namespace Game {

struct ProfileData;
struct PvpSlot;
struct SeriesProgressData;
struct TrackConfig;

// What the game knows about a kind of race: its row in RaceKinds.cpp. Whatever a row doesn't name is as for most kinds.
struct RaceKind {
    struct Tracks {                          // they take turns
        int TrackConfig::* order = nullptr;  // 0: not for this kind
        int ProfileData::* counter = nullptr;
        List<std::string> ProfileData::* used = nullptr;  // in this round
    };

    RaceOrigin origin;
    const char* title = "";  // text key

    // The series: its races follow each other, and each win in a row changes the next one.
    SeriesProgressData ProfileData::* series = nullptr;  // none: wins in a row don't count
    SplashScreenType card = SplashScreenType::DEFAULT;   // that introduces it
    Tracks tracks;                                       // none: always the first of all
    const char* mission = "";                            // MissionSponsoredType; none without missions

    // Where the player finds it, and the constants that open it: his level and his league points.
    bool isInSelection = false;
    bool isHubChoice = false;  // the hub's button may start it
    const char* unlockLevel = "race_unlockLevel";
    const char* unlockRating = "race_unlockCups";

    // On the road
    const char* panel = "";  // none: by the type of the race
    bool hasMinimap = false;
    bool keepsHub = false;  // under the race, with the dialog that led here

    // When it is over
    bool hasNext = false;  // a lost race leads on to the next one of the series
    bool canRetry = true;  // for free, or for gold where wins in a row are at stake
};

namespace RaceKinds {

inline constexpr RaceOrigin First = RaceOrigin::CrowdRaces;  // open from the start

const RaceKind& Of(RaceOrigin origin);    // throws for a kind without a row
const RaceKind& Of(const PvpSlot& duel);  // the series that it is driven like
bool HasMinimap(RaceOrigin origin);
std::span<const RaceKind> All();  // in the order that players see
List<RaceOrigin> Where(bool RaceKind::* column);

}  // namespace RaceKinds

}  // namespace Game
