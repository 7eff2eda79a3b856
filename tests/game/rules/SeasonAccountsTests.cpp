#include "game/rules/SeasonAccounts.h"

#include <random>

#include "engine/core/Format.h"
#include "game/data/ProfileFiles.h"
#include "game/frame/Extensions.h"
#include "game/rules/Seasons.h"
#include "game/rules/ShedulledUpdates.h"
#include "tests/game/rules/RulesFixture.h"
#include "tests/support/DataPlace.h"

namespace {

using Place = std::pair<EnumLeadersTab, int>;  // a board and its season

// A player whose boards are stored at once.
struct Player {
    Ptr<UserData> user;
    std::map<Place, int> boards, prizes, values;  // stored; how often taken, and the value of then
    std::set<int> seasons;                        // played by a right clock
    bool isRight = false;

    void Start(DateTime real, DateTime device, int won) {
        GlobalData::UserProfile = user;
        GameDateTime::Initialize(device);
        if (!user) {
            GlobalData::UserProfile = user = New<UserData>();
            Profile().Created = device;
        }
        if (user->Cars.empty()) {
            user->Cars = {New<CarData>()};
            user->Cars[0]->Model = "fox";
            user->Cars[0]->Stars = 1;
        }
        ShedulledUpdates::StartClock();
        Save();
        ShedulledUpdates::ForgetTheFuture();
        ShedulledUpdates::RefreshSeasonRankings();
        Upload();
        isRight = std::abs((GameDateTime::UtcNow() - real).TotalHours()) < 1;
        if (isRight) seasons.insert(Seasons::GetSeasonNumber(real));
        Win(won);
    }
    void Win(int won) {
        for (const char* id : {"league_rating_points", "tournament_points", "xp"})
            UserProfileExtensions::AddResource(User(), id, won);
        Upload();
        Save();
    }
    void TakePrizes() {
        for (auto& board : SeasonBoards::All())
            for (int season : SeasonBoards::Finished(board)) {
                ++prizes[{board.tab, season}];
                values[{board.tab, season}] = boards[{board.tab, season}];
                SeasonAccounts::Pay(board, season);
            }
    }

private:
    static void Save() { Profile().Updated = GameDateTime::UtcNow().WholeSeconds(); }
    void Upload() {
        for (auto& board : SeasonBoards::All()) user.Get()->*board.isChanged = true;
        for (auto& entry : SeasonAccounts::TakeEntries(*user, false)) {
            boards[{entry.board->tab, entry.season}] = entry.value;
            SeasonAccounts::Answered(*user, entry, true);
        }
    }
};

class SeasonAccountsTest : public RulesTest {
protected:
    ~SeasonAccountsTest() override { SetClock(DateTime::UtcNow()); }
    static int Points() { return Held("league_rating_points"); }
    static DateTime Day(double day) { return DateTime(2026, 12, 20, 10) + TimeSpan::FromDays(day); }  // of season 197
};

struct Clocks {
    std::string name;
    std::vector<double> before;  // days of starts by a right clock
    double first, ahead;         // days; behind when it is below 0
    int starts;
    double apart;
    bool takesAtOnce;  // his prizes, by whatever clock

    bool IsNew() const { return before.empty(); }
    // A first start by a clock that is behind looks like a long pause after it, and the last day of a season like the
    // first one of the next.
    bool CanBeKnown() const { return !IsNew() && ahead != 1; }
};

std::vector<Clocks> AllClocks() {
    const std::pair<const char*, std::vector<double>> players[] = {
        {"for months", {-58, -54, -50, -46, -42, -38, -34, -30, -26, -22, -18, -14, -10, -6, -2, 2}},
        {"in his first season", {0, 1.5, 2}},
        {"on his first day", {2.9}},
        {"new", {}}};
    std::vector<Clocks> all;
    for (auto& [player, before] : players)
        for (double first : {3, 10})
            for (double ahead : {1, 20, 60, 365, 1095, 18250, -1, -20, -60, -365, -1095, -16400})
                for (int starts : {1, 2, 5})
                    for (double apart : {.001, 3.})
                        for (bool takesAtOnce : {false, true})
                            if (starts > 1 || apart < 1)
                                all.push_back({Format("{0}, {1} days ahead from day {2}, {3} starts {4} days apart",
                                                      player, ahead, first, starts, apart),
                                               before, first, ahead, starts, apart, takesAtOnce});
    return all;
}

}  // namespace

TEST_F(SeasonAccountsTest, OnlyANewSeasonCuts) {
    auto pointsAt = [](double day, int won) {
        SetClock(Day(day));
        ShedulledUpdates::RefreshSeasonRankings();
        UserProfileExtensions::AddResource(User(), "league_rating_points", won);
        return Points();
    };
    EXPECT_EQ(pointsAt(0, 3000), 3000);
    EXPECT_EQ(pointsAt(-60, 200), 3200) << "an empty battery";
    EXPECT_EQ(pointsAt(0.1, 0), 3000);
    EXPECT_EQ(pointsAt(14, 0), 1000);
    pointsAt(14, 2000);
    EXPECT_EQ(pointsAt(28, 0), 1000);
    EXPECT_EQ(pointsAt(14.1, 0), 3000) << "a clock that ran ahead, put right";
}

TEST_F(SeasonAccountsTest, ByARightClockEachSeasonCutsThePointsAndIsPaidOnce) {
    std::mt19937 random(7);
    auto roll = [&](int sides) { return static_cast<int>(random() % static_cast<unsigned>(sides)); };
    for (int life = 0; life < 60; ++life) {
        SCOPED_TRACE(Format("life {0}", life));
        Player player;
        std::map<int, int> expected;  // points at the end of each season
        for (double day = roll(14); day < 200; day += roll(8) == 0 ? roll(60) : .1 + roll(40) / 10.) {
            int season = Seasons::GetSeasonNumber(Day(day)), won = 1 + roll(700);
            bool isNew = !expected.contains(season);
            int before = expected.empty() ? 0 : expected.rbegin()->second;
            expected[season] = (isNew ? std::min(before, 1000) : before) + won;
            player.Start(Day(day), Day(day), won);
            ASSERT_EQ(Points(), expected[season]) << "on day " << day;
            if (roll(4) == 0) player.TakePrizes();
        }
        player.Start(Day(300), Day(300), 0);
        player.TakePrizes();
        for (auto& [season, points] : expected)
            for (auto& board : SeasonBoards::All()) {
                ASSERT_EQ((player.prizes[{board.tab, season}]), 1) << "season " << season;
                if (board.tab == EnumLeadersTab::LeaguePoints)
                    ASSERT_EQ((player.values[{board.tab, season}]), points) << "season " << season;
            }
    }
}

// Beside a twin whose clock is always right, and who doesn't race while the player's is wrong.
TEST_F(SeasonAccountsTest, AWrongClockCostsNothingThatARightOneHasWon) {
    for (const Clocks& clocks : AllClocks()) {
        SCOPED_TRACE(clocks.name);
        Player twin, player;
        int doubtful = 0;  // won by a wrong clock
        auto start = [&](double day, double ahead, int won) {
            player.Start(Day(day), Day(day + ahead), won);
            if (clocks.takesAtOnce) player.TakePrizes();
            int points = Points();
            twin.Start(Day(day), Day(day), player.isRight ? won : 0);
            if (!player.isRight) doubtful += won;
            if (!player.isRight) return;
            EXPECT_GE(points, Points()) << "on day " << day;
            EXPECT_LE(points, Points() + doubtful) << "on day " << day;
        };
        for (double day : clocks.before) start(day, 0, 700);
        double day = clocks.first;
        for (int i = 0; i < clocks.starts; ++i, day += clocks.apart)
            start(day, clocks.ahead, clocks.IsNew() ? 150 : 700);
        for (double later : {.001, .002, .003, 3., 6., 9., 12., 15., 18., 21., 24., 27., 30., 45.})
            start(day + later, 0, 700);
        GlobalData::UserProfile = player.user;
        player.TakePrizes();
        GlobalData::UserProfile = twin.user;
        twin.TakePrizes();
        for (auto& [place, value] : twin.values) {
            if (player.seasons.contains(place.second)) EXPECT_EQ(player.prizes[place], 1) << "season " << place.second;
            if (clocks.CanBeKnown() && !clocks.takesAtOnce && player.prizes[place])
                EXPECT_GE(player.values[place], value) << "season " << place.second;
        }
        for (auto& [place, times] : player.prizes) EXPECT_LE(times, 1) << "season " << place.second;
        if (HasFailure()) return;
    }
}

TEST_F(SeasonAccountsTest, TwoWrongClocksAfterEachOtherCostNothingEither) {
    const double wrong[] = {20, 365, 1095, -20, -60, -365};
    for (double one : wrong)
        for (double other : wrong)
            for (int starts : {1, 2, 5})
                for (int between : {0, 1, 4}) {
                    SCOPED_TRACE(
                        Format("{0} and {1} days ahead, {2} starts each, {3} between", one, other, starts, between));
                    Player twin, player;
                    double day = 0;
                    auto start = [&](int count, double ahead) {
                        for (int i = 0; i < count; ++i, day += 2) {
                            player.Start(Day(day), Day(day + ahead), 700);
                            int points = Points();
                            twin.Start(Day(day), Day(day), player.isRight ? 700 : 0);
                            if (player.isRight) EXPECT_GE(points, Points()) << "on day " << day;
                        }
                    };
                    start(2, 0);
                    start(starts, one);
                    start(between, 0);
                    start(starts, other);
                    start(12, 0);
                    if (HasFailure()) return;
                }
}

TEST_F(SeasonAccountsTest, ALookAheadBringsNoPointsMonthsLater) {
    constexpr int Length = 14;
    for (double ahead : {14., 30., 60., 365.})
        for (int pause : {0, 1, 2, 3}) {  // the seasons in which he is away: each fourth one
            SCOPED_TRACE(Format("{0} days, away from season {1}", ahead, pause));
            Player player;
            std::set<int> known;
            for (double day = 0; day < 300; ++day) {
                int season = Seasons::GetSeasonNumber(Day(day));
                if (day >= Length && season % 4 == pause) continue;
                player.Start(Day(day), Day(day), 0);
                if (known.insert(season).second) ASSERT_LE(Points(), 1300) << "on day " << day;
                player.Win(300);
                if (day == Length / 2) player.Start(Day(day), Day(day + ahead), 0);
            }
        }
}

// A phone keeps a game open for weeks.
TEST_F(SeasonAccountsTest, SeasonsPassWhileTheGameRunsOn) {
    for (int secondsBehind : {0, 1}) {
        SCOPED_TRACE(secondsBehind);
        Player player;
        player.Start(Day(0), Day(0), 3000);
        Profile().Updated = Day(1) + TimeSpan::FromSeconds(secondsBehind);
        player.Start(Day(1), Day(1), 0);
        for (int later : {1, 2, 3}) {
            SetClock(Day(1 + 14 * later));
            ShedulledUpdates::RefreshSeasonRankings();
            EXPECT_EQ(Profile().SeasonRecords.LastSeasonUpdated, 197 + later);
            EXPECT_EQ(Points(), 1000);
            player.Win(2000);
            player.TakePrizes();
            EXPECT_EQ((player.values[{EnumLeadersTab::LeaguePoints, 196 + later}]), 3000);
        }
    }
}

TEST_F(SeasonAccountsTest, WhoBeginsAnewWhileTheClockIsBehindHasASeasonAtOnce) {
    Player player{.user = New<UserData>()};
    player.user->UserProfileData->Updated = Day(2);
    player.Start(Day(1), Day(1), 100);
    EXPECT_EQ(Profile().SeasonRecords.LastSeasonUpdated, 197);
}

TEST_F(SeasonAccountsTest, SeasonsGoOnWhenWrongClocksHaveTakenThePlaceOfAllOthers) {
    Player player;
    for (double day : {1., 2.}) player.Start(Day(day), Day(day), 700);
    for (int i = 0; i < 20; ++i) player.Start(Day(3), Day(400 + 20 * i), 700);
    for (double day = 3; day < 30; day += 3) player.Start(Day(day), Day(day), 700);
    EXPECT_EQ(Profile().SeasonRecords.LastSeasonUpdated, 198);
}

TEST_F(SeasonAccountsTest, TheFirstEntryOnABoardIsSavedSinceItsPrizeHangsOnIt) {
    SetClock(Day(0));
    ShedulledUpdates::RefreshSeasonRankings();
    UserProfileExtensions::SetResource(Profile(), "xp", 5);
    auto upload = [this] {
        Heard();
        User().UpdateExpRank = true;
        EXPECT_EQ(SeasonAccounts::TakeEntries(User(), false).size(), 1);
        return std::ranges::count(Heard(), EventTypeConstants::SAVE_GAME);
    };
    EXPECT_EQ(upload(), 1);
    EXPECT_EQ(upload(), 0);
}

// Saves as former versions wrote them, of a player who has 1,700 points and whose season 197 runs: without accounts, or
// with several of one season, and some of none, while the clock was behind.
TEST_F(SeasonAccountsTest, ASaveOfAFormerVersionGoesOnWhateverItsClockWas) {
    const struct {
        const char *name, *updated, *records;
    } saves[] = {
        {"right", "2026-12-23T10:00:00Z", R"("LastSeasonUpdated": 197, "LeftSeason": 0, "Over": [168, 195, 196],
         "EndedSeason": 196, "EndedValues": {"series_rating_points": 2400})"},
        {"a month ahead", "2027-01-22T12:24:00Z", R"("LastSeasonUpdated": 199, "LeftSeason": 0, "Over": [168, 196, 197],
         "EndedSeason": 197, "EndedValues": {})"},
        {"a year ahead", "2027-12-23T12:24:00Z", R"("LastSeasonUpdated": 223, "LeftSeason": 0, "Over": [168, 196, 197],
         "EndedSeason": 197, "EndedValues": {})"},
        {"a month behind", "2026-11-23T14:48:00Z", R"("LastSeasonUpdated": 197, "LeftSeason": 0, "Over": [168, 196],
         "EndedSeason": 196, "EndedValues": {})"},
        {"right, with accounts", "2026-12-23T10:00:00Z", R"("LastSeasonUpdated": 197, "Accounts": [
         {"Season": 197, "Since": "2026-12-14T10:00:00Z", "Until": "2026-12-14T10:00:00Z",
          "Came": {"league_rating_points": 0}, "Left": {"league_rating_points": 400}, "IsPaid": false, "Values": {}},
         {"Season": 197, "Since": "2026-12-23T10:00:00Z", "Until": "2026-12-23T10:00:00Z",
          "Came": {"league_rating_points": 400}, "Left": {"league_rating_points": 1500}, "IsPaid": false,
          "Values": {}}])"},
        {"a month ahead, with accounts", "2027-01-22T12:24:00Z", R"("LastSeasonUpdated": 199, "Accounts": [
         {"Season": 197, "Left": {"league_rating_points": 500}, "Values": {}},
         {"Season": 197, "Left": {"league_rating_points": 1500}, "Values": {"series_rating_points": 1500}},
         {"Season": 199, "Left": {"league_rating_points": 1500}, "Values": {}}])"},
        {"a month behind, with accounts", "2026-11-23T14:48:00Z", R"("LastSeasonUpdated": 197, "Accounts": [
         {"Season": 197, "Left": {"league_rating_points": 1500}, "Values": {}},
         {"Season": 0, "Left": {"league_rating_points": 1700}, "Values": {}}])"}};
    DataPlace place;
    for (auto& save : saves) {
        SCOPED_TRACE(save.name);
        std::string text = R"({"UserProfileData": {"Created": "2023-11-15T10:00:00Z", "Updated": ")";
        text += save.updated + std::string(R"(", "Resources": {"league_rating_points": 1700}, "SeasonRecords": {)");
        text += save.records + std::string(R"(, "LeaguePointsSeasonParticipated": [196, 197]}}, "Cars": []})");
        ProfileFiles::Write(text, ProfileFiles::NextNumber());
        std::string faults;
        Player player{.user = ProfileFiles::Read(faults)};
        ASSERT_TRUE(player.user);
        for (double day : {3.4, 3.5, 3.6}) player.Start(Day(day), Day(day), 100);
        EXPECT_EQ(Points(), 2000);
        player.Start(Day(13), Day(13), 100);
        EXPECT_EQ(Profile().SeasonRecords.LastSeasonUpdated, 197);
        player.Start(Day(15), Day(15), 100);
        EXPECT_EQ(Points(), 1100) << "the next season cuts them, as always";
        player.TakePrizes();
        EXPECT_EQ((player.values[{EnumLeadersTab::LeaguePoints, 197}]), 2100);
        EXPECT_EQ((player.prizes[{EnumLeadersTab::LeaguePoints, 196}]), 1);
    }
}
