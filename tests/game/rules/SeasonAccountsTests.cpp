#include "game/rules/SeasonAccounts.h"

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
        for (const char* id : {"league_rating_points", "tournament_points", "xp"})
            UserProfileExtensions::AddResource(User(), id, won);
        Upload();
        Save();
        isRight = std::abs((GameDateTime::UtcNow() - real).TotalHours()) < 1;
        if (isRight) seasons.insert(Seasons::GetSeasonNumber(real));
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
        SeasonBoards::ToUpload(*user);
        for (auto& entry : SeasonAccounts::TakeEntries(*user, false)) {
            boards[{entry.board->tab, entry.season}] = entry.value;
            SeasonAccounts::Answered(*user, entry, true);
        }
    }
};

class SeasonAccountsTest : public RulesTest {
protected:
    ~SeasonAccountsTest() override {
        ShedulledUpdates::TakePointsBeforeSeason();  // the next hub would tell them
        SetClock(DateTime::UtcNow());
    }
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

// Beside a twin who drives the same races, and whose clock is always right.
TEST_F(SeasonAccountsTest, AWrongClockCostsNeitherPointsNorPrizes) {
    for (const Clocks& clocks : AllClocks()) {
        SCOPED_TRACE(clocks.name);
        Player twin, player;
        int doubtful = 0;  // won before the clock was right again
        auto start = [&](double day, double ahead, int won) {
            twin.Start(Day(day), Day(day), won);
            int honest = Points();
            player.Start(Day(day), Day(day + ahead), won);
            if (clocks.takesAtOnce) player.TakePrizes();
            if (!player.isRight) doubtful += won;
            if (!player.isRight || day < clocks.first) return;
            EXPECT_GE(Points(), honest) << "on day " << day;
            EXPECT_LE(Points(), honest + doubtful) << "on day " << day;
        };
        for (double day : clocks.before) start(day, 0, 700);
        double day = clocks.first;
        for (int i = 0; i < clocks.starts; ++i, day += clocks.apart)
            start(day, clocks.ahead, clocks.IsNew() ? 150 : 700);
        for (double later : {.001, .002, .003, 3., 6., 9., 12., 15., 18., 21., 24., 27., 30., 45.})
            start(day + later, 0, 700);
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

TEST_F(SeasonAccountsTest, TwoWrongClocksAfterEachOtherCostNoPoints) {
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
                            twin.Start(Day(day), Day(day), 700);
                            int honest = Points();
                            player.Start(Day(day), Day(day + ahead), 700);
                            if (ahead == 0 && player.isRight) EXPECT_GE(Points(), honest) << "on day " << day;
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

// Each start: the day, and what the device shows. The first one by a clock that is behind brings 3,000 points.
TEST_F(SeasonAccountsTest, AClockThatIsPutRightInTwoStepsCostsNoPoints) {
    const std::vector<std::pair<double, double>> rows[] = {
        {{15, 15}, {26, 26}, {26.2, -3.8}, {26.3, -3.7}, {26.4, 15.4}},
        {{12, 12}, {15, 15}, {21, 21}, {21.2, 1.2}, {21.3, 1.3}, {21.4, 12.4}},
        {{15, 15}, {17, -3}, {26, 26}, {26.2, 6.2}, {26.3, 6.3}}};
    for (auto& row : rows) {
        SCOPED_TRACE(Format("device on day {0}", row.back().second));
        Player player;
        for (auto [day, device] : row) player.Start(Day(day), Day(device), Points() == 0 && device < day ? 3000 : 0);
        player.Start(Day(row.back().first + .1), Day(row.back().first + .1), 0);
        EXPECT_EQ(Points(), 3000);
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

// Saves as the game wrote them until now, of a player who has 1,700 points and whose season 197 runs.
TEST_F(SeasonAccountsTest, ASaveWithoutAccountsGoesOnWhateverItsClockWas) {
    const struct {
        const char *name, *updated, *records;
    } saves[] = {
        {"right", "2026-12-23T10:00:00Z", R"("LastSeasonUpdated": 197, "LeftSeason": 0, "Over": [168, 195, 196],
         "EndedSeason": 196, "EndedValues": {"series_rating_points": 2400})"},
        {"a month ahead", "2027-01-22T12:24:00Z", R"("LastSeasonUpdated": 199, "LeftSeason": 0, "Over": [168, 196, 197],
         "EndedSeason": 197, "EndedValues": {})"},
        {"a year ahead", "2027-12-23T12:24:00Z", R"("LastSeasonUpdated": 223, "LeftSeason": 0, "Over": [168, 196, 197],
         "EndedSeason": 197, "EndedValues": {})"},
        {"put right after three years ahead", "2026-12-23T17:12:00Z", R"("LastSeasonUpdated": 198, "LeftSeason": 275,
         "Over": [168, 196, 197], "EndedSeason": 197, "EndedValues": {})"},
        {"a month behind", "2026-11-23T14:48:00Z", R"("LastSeasonUpdated": 197, "LeftSeason": 0, "Over": [168, 196],
         "EndedSeason": 196, "EndedValues": {})"},
        {"two years behind", "2024-12-23T14:48:00Z", R"("LastSeasonUpdated": 146, "LeftSeason": 197,
         "Over": [168, 196], "EndedSeason": 196, "EndedValues": {})"}};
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
