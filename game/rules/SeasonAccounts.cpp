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

// Clocks of devices are wrong now and then, and nobody can tell at once which of two was. So the season that the clock
// shows runs, whatever was before, and each one keeps the points with which the player left it.
//
//     the clock shows              his league and championship points
//     the running season           stay
//     a later one                  are cut; where he was there before, he has at least those with which he left it
//     an earlier one, known        are those with which he left it, and what he has won in the season that he leaves
//     an earlier one, unknown      stay
//     a time before the first one  stay, and the season that ran goes on
//
// The clock is the game's, not the device's: where that one is behind the last save, be it that it ran ahead before,
// the game's goes on from the save for one start (ShedulledUpdates::StartClock).
//
// A season ends when a later one begins: its last values wait for the boards, unless it goes on after all. Once one of
// its boards has paid, it takes no new entry on any.
//
// By a right clock each season is later and new: a cut, and nothing else. What a wrong one has won may go with it.
namespace Game::SeasonAccounts {

namespace {

using namespace ResourceIdConstants;
using Account = SeasonAccountData;

SeasonRecordsData& Records(const UserData& user) { return user.UserProfileData->SeasonRecords; }

Account* Find(const UserData& user, int season) {  // older saves may have several: the last one counts
    for (Account& account : Records(user).Accounts | std::views::reverse)
        if (account.Season == season) return &account;
    return nullptr;
}

bool HasEntry(const UserData& user, const SeasonBoard& board, int season) {
    return Extensions::Contains(Records(user).*board.participated, season);
}

// Whoever did nothing there gets no prize for it, and nobody a second one.
bool Counts(const UserData& user, const SeasonBoard& board, const Account& account, int value) {
    return HasEntry(user, board, account.Season) || (value != 0 && !account.IsPaid);
}

void End(UserData& user, Account& account) {
    for (const SeasonBoard& board : SeasonBoards::All())
        if (HasEntry(user, board, account.Season)) account.Values[board.rewards] = board.value(user);
    user.UpdateEndedSeason = true;
}

int64_t Cut(const std::string& id, int64_t points) {
    if (id == CHAMPIONSHIP_POINTS) return 0;
    return std::min<int64_t>(points, ConfigurationsExtensions::GetConstantInt("league_points_null_lower"));
}

// With which he begins there, when he has `points` now.
int64_t PointsIn(const Account& next, const Account& running, const std::string& id, int64_t points) {
    int64_t left = Extensions::Find(next.Left, id), won = points - Extensions::Find(running.Left, id);
    if (next.Season > running.Season) return std::max(Cut(id, points), left);
    return next.Left.empty() ? points : left + won;
}

void Begin(UserData& user, int season) {
    constexpr int Most = 26;  // a year of them
    SeasonRecordsData& records = Records(user);
    auto take = [&](int number) {
        Account* known = Find(user, number);
        Account account = known ? *known : Account{.Season = number};
        std::erase_if(records.Accounts, [&](auto& other) { return other.Season == number; });
        return account;
    };
    Account running = take(records.LastSeasonUpdated), next = take(season);
    if (running.Season > 0 && running.Season < season) End(user, running);
    next.Values.clear();
    for (const char* id : {LEAGUE_RATING_POINTS, CHAMPIONSHIP_POINTS}) {
        int points = UserProfileExtensions::GetResource(user, id);
        int64_t then = PointsIn(next, running, id, points);
        running.Left[id] = points;
        next.Left[id] = static_cast<int>(std::clamp<int64_t>(then, 0, std::numeric_limits<int>::max()));
        UserProfileExtensions::SetResource(*user.UserProfileData, id, next.Left[id]);
    }
    if (running.Season > 0) records.Accounts.push_back(running);
    records.Accounts.push_back(next);
    while (records.Accounts.Count() > Most) records.Accounts.erase(records.Accounts.begin());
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
    SeasonRecordsData& records = Records(user);
    const int season = Seasons::GetSeasonNumber(GameDateTime::UtcNow()), running = records.LastSeasonUpdated;
    if (running > 0 && !Find(user, running)) records.Accounts.push_back({.Season = running});  // an older save
    if (season < 1 || season == running) return false;
    Begin(user, season);
    return true;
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
    Account* running = season > 0 && season == records.LastSeasonUpdated ? Find(user, season) : nullptr;
    for (const SeasonBoard& board : SeasonBoards::All())  // behind: what has changed goes up once the clock is right
        if (running && std::exchange(user.*board.isChanged, false))
            if (int value = board.value(user); Counts(user, board, *running, value))
                entries.push_back({&board, season, value, false});
    bool isFirst = false;
    for (const Entry& entry : entries)
        if (auto& listed = records.*entry.board->participated; !Extensions::Contains(listed, entry.season)) {
            listed.push_back(entry.season);
            isFirst = true;
        }
    if (isFirst) SaveGame();  // who isn't listed gets no prize
    return entries;
}

void Answered(UserData& user, const Entry& entry, bool isStored) {
    if (!isStored)
        user.*(entry.isLast ? &UserData::UpdateEndedSeason : entry.board->isChanged) = true;
    else if (entry.isLast)
        ForgetLast(user, *entry.board, entry.season);
}

void Renew(UserData& user) {
    for (const SeasonBoard& board : SeasonBoards::All())
        if (HasEntry(user, board, Records(user).LastSeasonUpdated)) user.*board.isChanged = true;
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
