#include "game/rules/DayRotation.h"

#include <algorithm>
#include <set>

#include "game/data/Configurations.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::DayRotation {

template <class T>
static int Days(const List<Ptr<T>>& list) {
    std::set<int> days;
    for (const auto& entry : list) days.insert(entry->day);
    return static_cast<int>(days.size());
}

// `begun` is the reset that began today.
template <class T>
static List<Ptr<T>> AtDay(const List<Ptr<T>>& list, DateTime begun, int deltaDays) {
    if (list.empty()) return {};
    const int days = Days(list), day = (begun + TimeSpan{deltaDays * TimeSpan::PerDay}).Calendar().dayOfYear % days;
    return Where(list, [&](auto& entry) { return entry.day == (day ? day : days); });
}

int GetMaxRotationDays(const List<Ptr<ChallengeConfig>>& list) { return Days(list); }
int GetMaxRotationDays(const List<Ptr<TournamentConfig>>& list) { return Days(list); }
int GetMaxRotationDays(const List<Ptr<ChampionshipConfig>>& list) { return Days(list); }

List<Ptr<TournamentConfig>> GetCurrentTournaments(const List<Ptr<TournamentConfig>>& list) {
    return GetTournamentsAtDeltaDay(list, 0);
}
List<Ptr<TournamentConfig>> GetTournamentsAtDeltaDay(const List<Ptr<TournamentConfig>>& list, int deltaDays) {
    return AtDay(list, GameDateTime::GetLastDayResetTime(), deltaDays);
}

List<Ptr<ChallengeConfig>> GetChallengesAtDeltaDay(const List<Ptr<ChallengeConfig>>& list, int deltaDays) {
    auto challenges = AtDay(list, GameDateTime::GetLastDayResetTime(), deltaDays);
    std::ranges::stable_sort(challenges, {}, [](auto& challenge) { return GetChallengeUnlockLevel(*challenge); });
    return challenges;
}

int GetChallengeUnlockLevel(const ChallengeConfig& challenge) {
    std::string kind = challenge.challengeType.substr(0, challenge.challengeType.find(':'));
    RaceOrigin origin = kind == "eight"       ? RaceOrigin::Eight
                        : kind == "startstop" ? RaceOrigin::BrakeRaces
                                              : RaceOrigin::Donuts;
    return UserProfileExtensions::GetRaceUnlockLevel(origin);
}

List<Ptr<ChampionshipConfig>> GetCurrentChampionships(const List<Ptr<ChampionshipConfig>>& list) {
    if (First(list, [](auto& championship) { return championship.day <= 0; })) return list;
    return AtDay(list, GameDateTime::GetLastDayChampionshipResetTime(), 0);
}

}  // namespace Game::DayRotation
