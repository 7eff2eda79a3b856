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
//     the running season                           its account goes on, or after a week's pause another one of it
//     any other season                             that one begins, and the one before it ends
//     a time before the first season, or too       it is behind: nothing ends, nothing begins; what he wins has an
//     early for all that he has played, or, at     account without a season
//     one start, before the last save
//     days before the player's first one, then a   it was behind: he is owed nothing for seasons before that day
//     season from that day on, past others
//
// Which one was before? By right clocks an account follows another only when neither season nor time goes back, and
// when there was time for all that was played between them (`Fits`). Several rows of accounts may be like that.
//
// Points: he has those of the row that gives the most. A later season cuts them; what he won by wrong clocks stays.
//
// Prizes: a season ends with the same points, once more if it ran again. One that has paid takes no new entry.
namespace Game::SeasonAccounts {

namespace {

using namespace ResourceIdConstants;
constexpr TimeSpan Week{7 * TimeSpan::PerDay};
using Account = SeasonAccountData;
using Points = std::map<std::string, int64_t>;  // by resource

int64_t Cut(const std::string& id, int64_t points) {  // by the next season
    if (id == CHAMPIONSHIP_POINTS) return 0;
    return std::min<int64_t>(points, ConfigurationsExtensions::GetConstantInt("league_points_null_lower"));
}

SeasonRecordsData& Records(const UserData& user) { return user.UserProfileData->SeasonRecords; }

int Whole(int64_t points) { return static_cast<int>(std::clamp<int64_t>(points, 0, std::numeric_limits<int>::max())); }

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

struct Stay {
    Account account;
    TimeSpan played{};           // at least so much time had passed when it began
    std::vector<size_t> before;  // the accounts that may be the last one by a right clock
    Points points;               // at its end, the most that he can have

    bool Fits(const Stay& next) const {
        const Account &from = account, &to = next.account;
        const TimeSpan slack = from.Season == to.Season ? Week : TimeSpan{};  // a clock may be put right by days
        return from.Season > 0 && from.Season <= to.Season && from.Until <= to.Since + slack &&
               next.played - played <= to.Since - from.Since + slack;
    }
    int64_t Won(const std::string& id) const {
        return int64_t{Extensions::Find(account.Left, id)} - Extensions::Find(account.Came, id);
    }
};
using Stays = std::vector<Stay>;

TimeSpan Passed(const Account& account, const Account& next) {  // between their beginnings
    TimeSpan pause = next.Since - account.Until;
    // After a longer one the clock may have been put right.
    bool isPause = account.Season > 0 && next.Season > 0 && pause >= TimeSpan{} && pause <= Week;
    return account.Until - account.Since + (isPause ? pause : TimeSpan{});
}

// What he brings along to `next`, if `before` was the last one by a right clock. Nobody knows when between them the
// season ended: when it suits him.
int64_t Brought(const Stays& stays, size_t before, size_t next, const std::string& id) {
    int64_t points = stays[before].points.at(id), cut = Cut(id, points);
    for (size_t i = before + 1; i < next; ++i) {
        points += stays[i].Won(id);
        cut = std::max(cut + stays[i].Won(id), Cut(id, points));
    }
    return stays[before].account.Season == stays[next].account.Season ? points : cut;
}

void Add(Stays& stays, const Account& account) {
    const size_t next = stays.size();
    stays.push_back({.account = account, .before = {}, .points = {}});
    Stay& stay = stays.back();
    if (next > 0) stay.played = stays[next - 1].played + Passed(stays[next - 1].account, account);
    for (size_t i = 0; i < next; ++i) {
        auto isBetween = [&](const Stay& other) { return stays[i].Fits(other) && other.Fits(stay); };
        if (stays[i].Fits(stay) && std::none_of(stays.begin() + i + 1, stays.end() - 1, isBetween))
            stay.before.push_back(i);
    }
    for (const char* id : {LEAGUE_RATING_POINTS, CHAMPIONSHIP_POINTS}) {
        int64_t most = 0;
        for (size_t i : stay.before) most = std::max(most, Brought(stays, i, next, id));
        if (stay.before.empty()) {  // all others were wrong
            most = Extensions::Find(stays[0].account.Came, id);
            for (size_t i = 0; i < next; ++i) most += stays[i].Won(id);
        }
        stay.points[id] = std::max<int64_t>(most + stay.Won(id), 0);
    }
}

// All accounts, and one that would begin now.
Stays Row(const UserData& user, int season, DateTime now) {
    Stays stays;
    for (const Account& account : Records(user).Accounts) Add(stays, account);
    Add(stays, {.Season = season, .Since = now, .Until = now, .Came = {}, .Left = {}, .Values = {}});
    return stays;
}

// Whoever did nothing there gets no prize for it, and nobody a second one.
bool Counts(const UserData& user, const SeasonBoard& board, const Account& account, int value) {
    return Extensions::Contains(Records(user).*board.participated, account.Season) || (value != 0 && !account.IsPaid);
}

void End(UserData& user, const Stays& stays, size_t ended) {
    const Stay& stay = stays[ended];
    Account& account = *Find(user, stay.account.Season);
    for (const SeasonBoard& board : SeasonBoards::All()) {
        int value = board.value(user);
        if (auto known = stay.points.find(board.resource); known != stay.points.end()) {
            int64_t points = std::max<int64_t>(known->second, Extensions::Find(stay.account.Left, board.resource));
            for (size_t i = ended + 1; i < stays.size(); ++i) points += stays[i].Won(board.resource);  // or it went on
            value = Whole(points);
        }
        if (!Counts(user, board, account, value)) continue;
        int& kept = account.Values[board.rewards];  // the season may have run twice
        kept = std::max(kept, value);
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

// No account could be the one before: the clock shows a time too early for all that he has played. Believed for a
// week, or wrong clocks could stop all seasons for years.
bool IsTooEarly(const UserData& user, const Stays& stays) {
    const Account& next = stays.back().account;
    bool isFirst = Records(user).LastSeasonUpdated == 0;
    if (isFirst || !stays.back().before.empty() || Find(user, next.Season)) return false;
    const Account& last = stays[stays.size() - 2].account;
    return next.Since >= user.UserProfileData->Created && (last.Season > 0 || next.Since - last.Since <= Week);
}

// When he was there for the last time. It may have gone on while the clock was behind.
int LeftWith(const UserData& user, const Account* account, const std::string& id) {
    int left = 0;
    do left = std::max(left, Extensions::Find(account->Left, id));
    while (account++ != &Records(user).Accounts.back() && account->Season == 0);
    return left;
}

void Begin(UserData& user, const Stays& stays) {
    SeasonRecordsData& records = Records(user);
    const int season = stays.back().account.Season;
    const DateTime now = stays.back().account.Since;
    int first = Seasons::GetSeasonNumber(user.UserProfileData->Created), last = records.LastSeasonUpdated;
    bool wasBehind = false;
    for (size_t i : stays.back().before) {
        int before = stays[i].account.Season;
        if (before < season) End(user, stays, i);
        wasBehind |= last < first && last < season - 1 && before >= first;
    }
    for (auto& [id, held] : Held(user)) {
        int64_t points = records.Accounts.empty() ? Cut(id, held) : stays.back().points.at(id);
        if (Account* known = Find(user, season); known && known->Until > now)  // that time was played already
            points = std::max<int64_t>(points, LeftWith(user, known, id));
        UserProfileExtensions::SetResource(*user.UserProfileData, id, Whole(points));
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
    const DateTime now = GameDateTime::UtcNow();
    const int season = Seasons::GetSeasonNumber(now);
    auto& accounts = Records(user).Accounts;
    const bool isBehind = season < 1 || (user.UserProfileData->IsClockBehind && !accounts.empty());
    if (!accounts.empty()) accounts.back().Left = Held(user);

    Account* running = season == Records(user).LastSeasonUpdated ? Find(user, season) : nullptr;
    if (running && !isBehind) {
        while (&accounts.back() != running) accounts.pop_back();  // wrong clocks, within this season
        running->Left = Held(user);
        if (now - running->Until > Week)  // so long a pause may be the clock's
            Move(user, season, now);
        else
            running->Until = now;
    } else if (Stays stays = Row(user, season, now); !isBehind && !IsTooEarly(user, stays)) {
        Begin(user, stays);
        return true;
    } else {
        bool isKnown = !accounts.empty() && accounts.back().Season == 0 && accounts.back().Since <= now;
        if (!isKnown) Move(user, 0, now);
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
    Account* running = season > 0 && season == records.LastSeasonUpdated ? Find(user, season) : nullptr;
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
