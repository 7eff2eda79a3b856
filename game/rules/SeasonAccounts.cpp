#include "game/rules/SeasonAccounts.h"

#include <algorithm>
#include <limits>
#include <ranges>
#include <utility>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/Seasons.h"
#include "game/rules/UserProfileExtensions.h"

// Clocks of devices run ahead, or are behind for a while, and nobody can tell at once which of two was wrong. So each
// stay in a season has its own account: when it was, by the clock of then, and the points at its beginning and end.
//
//     the clock shows                              then
//     a time before the first season               nothing
//     the running season                           its account goes on
//     a later season                               the running one ends, that one begins
//     an earlier season                            the running one was ahead: that one runs again
//     a time too early for all that he has played  it is behind, for two weeks at most: nothing ends, nothing begins;
//     since, or at one start before the last save  what he wins has an account without a season
//     days before the player's first one, then a   it was behind: he is owed nothing for seasons before that day
//     season from that day on, past others
//
// Points: who comes to a season has those of the last account by a right clock, cut if that season is over, and what he
// has won since. Where several accounts may be that one, he gets the most.
// Prizes: a season ends with the same points, once more if it ran again. One that has paid takes no new entry.
namespace Game::SeasonAccounts {

namespace {

using namespace ResourceIdConstants;
constexpr TimeSpan Day{TimeSpan::PerDay};
using Account = SeasonAccountData;
using Points = std::map<std::string, int64_t>;  // by resource

int64_t Cut(const std::string& id, int64_t points) {  // by the next season
    if (id == CHAMPIONSHIP_POINTS) return 0;
    return std::min<int64_t>(points, ConfigurationsExtensions::GetConstantInt("league_points_null_lower"));
}

SeasonRecordsData& Records(const UserData& user) { return user.UserProfileData->SeasonRecords; }

Account* Find(const UserData& user, int season) {  // the last stay there
    for (Account& account : Records(user).Accounts | std::views::reverse)
        if (account.Season == season) return &account;
    return nullptr;
}

std::map<std::string, int> Held(const UserData& user) {
    std::map<std::string, int> held;
    for (const char* id : {LEAGUE_RATING_POINTS, CHAMPIONSHIP_POINTS})
        held[id] = UserProfileExtensions::GetResource(user, id);
    return held;
}

// A stay ends and another one begins; `season` 0: with a clock that is behind.
void Move(UserData& user, int season, DateTime now) {
    constexpr int Most = 12;
    auto& accounts = Records(user).Accounts;
    Account next{.Season = season, .Since = now, .Until = now, .Came = Held(user), .Left = Held(user)};
    if (Account* known = Find(user, season)) {
        next.IsPaid = known->IsPaid;
        known->Values.clear();
    }
    accounts.push_back(next);
    while (accounts.Count() > Most) accounts.erase(accounts.begin());
}

// An account that may be the last one by a right clock, and what was won since, by wrong ones.
struct Reading {
    const Account* account;
    Points won;
    int In(int season, const std::string& id) const {
        int64_t left = Extensions::Find(account->Left, id), since = won.at(id), points = left + since;
        if (account->Season < season) points = std::max(Cut(id, left) + since, Cut(id, points));
        return static_cast<int>(std::clamp<int64_t>(points, 0, std::numeric_limits<int>::max()));
    }
};

// It ended before now, no later one did so in between, and there was time for all that he has played since.
List<Reading> Readings(const UserData& user, int season, DateTime now) {
    List<Reading> readings;
    Points won{{LEAGUE_RATING_POINTS, 0}, {CHAMPIONSHIP_POINTS, 0}};
    TimeSpan played;
    DateTime latest;
    for (const Account& account : Records(user).Accounts | std::views::reverse) {
        TimeSpan gone = now - account.Until;
        if (account.Season == season) gone = gone + Day;  // the same clock, put right by hours
        bool isSeason = account.Season > 0 && account.Season <= season;
        if (isSeason && gone >= played && account.Until >= latest) {
            readings.push_back({&account, won});
            latest = account.Until;
        }
        for (auto& [id, sum] : won)
            sum += int64_t{Extensions::Find(account.Left, id)} - Extensions::Find(account.Came, id);
        played = played + (account.Until - account.Since);
    }
    return readings;
}

bool IsBehind(const UserData& user, int season, DateTime now) {
    constexpr TimeSpan Patience{14 * TimeSpan::PerDay};  // or a lost account could cost all seasons for years
    const ProfileData& profile = *user.UserProfileData;
    const SeasonRecordsData& records = profile.SeasonRecords;
    if (profile.IsClockBehind) return true;
    if (season > records.LastSeasonUpdated || now < profile.Created) return false;
    if (const Account& last = records.Accounts.back(); last.Season == 0 && now - last.Since > Patience) return false;
    Account* account = season == records.LastSeasonUpdated ? Find(user, season) : nullptr;
    return account ? now + Day < account->Until : Readings(user, season, now).empty();
}

// Whoever did nothing there gets no prize for it, and nobody a second one.
bool Counts(const UserData& user, const SeasonBoard& board, const Account& account, int value) {
    return Extensions::Contains(Records(user).*board.participated, account.Season) || (value != 0 && !account.IsPaid);
}

void End(UserData& user, const Reading& reading) {
    int season = reading.account->Season;
    Account& account = *Find(user, season);
    for (const SeasonBoard& board : SeasonBoards::All()) {
        int value = reading.won.contains(board.resource) ? reading.In(season, board.resource) : board.value(user);
        if (Counts(user, board, account, value)) account.Values[board.rewards] = value;
    }
    user.UpdateEndedSeason = true;
}

void OweNothingBefore(UserData& user, int first) {
    for (Account& account : Records(user).Accounts) {
        if (account.Season >= first) continue;
        for (const SeasonBoard& board : SeasonBoards::All())
            std::erase(Records(user).*board.participated, account.Season);
        account.Season = 0;
        account.Values.clear();
    }
}

void Begin(UserData& user, int season, DateTime now) {
    SeasonRecordsData& records = Records(user);
    if (!records.Accounts.empty()) records.Accounts.back().Left = Held(user);
    List<Reading> readings = Readings(user, season, now);
    int first = Seasons::GetSeasonNumber(user.UserProfileData->Created), last = records.LastSeasonUpdated;
    bool wasBehind = false;
    for (const Reading& reading : readings) {
        if (reading.account->Season < season) End(user, reading);
        wasBehind |= last < first && last < season - 1 && reading.account->Season >= first;
    }
    for (auto& [id, held] : Held(user)) {
        int points = readings.empty() ? held : 0;
        if (records.Accounts.empty()) points = static_cast<int>(Cut(id, held));  // his first season
        for (const Reading& reading : readings) points = std::max(points, reading.In(season, id));
        if (points != held) UserProfileExtensions::SetResource(*user.UserProfileData, id, points);
    }
    if (wasBehind) OweNothingBefore(user, first);
    Move(user, season, now);
    records.LastSeasonUpdated = season;
}

bool IsOpen(const SeasonBoard& board, int season) {
    return Seasons::GetTopState(board.id(season), GameDateTime::UtcNow()) == Seasons::TopState::Open;
}
void ForgetLast(const UserData& user, const SeasonBoard& board, int season) {
    if (Account* account = Find(user, season); account && account->Values.erase(board.rewards)) SaveGame();
}

}  // namespace

bool Follow(UserData& user) {
    DateTime now = GameDateTime::UtcNow();
    int season = Seasons::GetSeasonNumber(now);
    auto& accounts = Records(user).Accounts;
    if (season < 1) return false;
    if (!accounts.empty() && IsBehind(user, season, now)) {
        Account& last = accounts.back();
        if (last.Season == 0 && now >= last.Since) return false;
        last.Left = Held(user);
        Move(user, 0, now);
    } else if (Account* running = Find(user, season); running && season == Records(user).LastSeasonUpdated) {
        running->Until = now;
        while (&accounts.back() != running) accounts.pop_back();  // wrong clocks, within this season
    } else {
        Begin(user, season, now);
        return true;
    }
    SaveGame();
    return false;
}

List<Entry> TakeEntries(UserData& user, bool isShared) {
    SeasonRecordsData& records = Records(user);
    List<Entry> entries;
    if (std::exchange(user.UpdateEndedSeason, false))
        for (const Account& account : records.Accounts)
            for (const SeasonBoard& board : SeasonBoards::All())
                if (auto last = account.Values.find(board.rewards);
                    last != account.Values.end() && (!isShared || IsOpen(board, account.Season)))
                    entries.push_back({&board, account.Season, last->second, true});
    int season = Seasons::GetSeasonNumber(GameDateTime::UtcNow());
    Account* running = season == records.LastSeasonUpdated ? Find(user, season) : nullptr;
    for (const SeasonBoard& board : SeasonBoards::All())  // behind: what has changed goes up once the clock is right
        if (running && std::exchange(user.*board.isChanged, false))
            if (int value = board.value(user); Counts(user, board, *running, value))
                entries.push_back({&board, season, value, false});
    for (const Entry& entry : entries)
        if (auto& listed = records.*entry.board->participated; !Extensions::Contains(listed, entry.season))
            listed.push_back(entry.season);
    return entries;
}

void Answered(UserData& user, const Entry& entry, bool isStored) {
    if (!isStored)
        user.*(entry.isLast ? &UserData::UpdateEndedSeason : entry.board->isChanged) = true;
    else if (entry.isLast)
        ForgetLast(user, *entry.board, entry.season);
}

bool IsLastDue(const SeasonBoard& board, int season) {
    Account* account = Find(User(), season);
    return account && account->Values.contains(board.rewards) && IsOpen(board, season);
}

void Pay(const SeasonBoard& board, int season) {
    std::erase(Records(User()).*board.participated, season);
    if (Account* account = Find(User(), season)) account->IsPaid = true;
    ForgetLast(User(), board, season);  // another entry would be paid again
    SaveGame();
}

}  // namespace Game::SeasonAccounts
