#pragma once

// The achievement counters that something in the game moves.
namespace Game::MissionsIdsConstants {

inline constexpr const char* XP_LEVEL = "xp_level";  // the player's level, all others count up
inline constexpr const char* CARS = "cars";
inline constexpr const char* START_CONTRACT = "start_contract";
inline constexpr const char* TIME_TASKS = "time_tasks";
inline constexpr const char* DONUTS = "donuts";
inline constexpr const char* WIN_RACE = "win_total";
inline constexpr const char* LOOSE_RACE = "loose_total";
inline constexpr const char* TOTAL_RACES = "total_races";

}  // namespace Game::MissionsIdsConstants
