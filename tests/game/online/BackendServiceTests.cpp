#include "game/online/BackendService.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <limits>
#include <map>
#include <nlohmann/json.hpp>
#include <numeric>
#include <ranges>
#include <thread>
#include <vector>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/network/NetworkTime.h"
#include "engine/network/WebSocket.h"
#include "engine/network/WebSocketServer.h"
#include "game/data/GlobalData.h"
#include "game/online/TopPlayerData.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/Championships.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/EntryRules.h"
#include "game/rules/ForeignCar.h"
#include "game/rules/Seasons.h"

using namespace Game;
using Json = nlohmann::json;
using Session = BackendService::Session;

namespace {

class Service : public testing::Test {
protected:
    Service() { Open(":memory:"); }
    void Open(const std::string& file, BackendBoards::MakeCrowd crowd = {}, bool isShared = false) {
        service.reset();
        service = std::make_unique<BackendService>(BackendService::Settings{.file = file,
                                                                            .now = [this] { return now; },
                                                                            .crowd = crowd,
                                                                            .parameters = {{"game_version", "7"}},
                                                                            .isShared = isShared});
    }
    Json Ask(Session& session, const Json& message) { return Json::parse(service->Answer(message.dump(), session)); }
    Session LogIn(std::string secret = "") {
        Session session;
        Json reply = Ask(session, {{"@type", "AuthRequest"}, {"uid", secret}});
        EXPECT_EQ(reply["@status"], 0);
        lastSecret = reply["uid"];
        return session;
    }
    Json Upload(Session& session, const std::string& board, int value, const std::string& heavy = "") {
        return Ask(session, {{"@type", "UpdateChampionshipRequest"},
                             {"id", board},
                             {"value", value},
                             {"light_data", R"({"nickname": "N)" + std::to_string(value) + R"("})"},
                             {"heavy_data", heavy}});
    }
    Json Top(Session& session, const std::string& board, bool ascending = false, int count = 100) {
        return Ask(session,
                   {{"@type", "ChampionshipTopRequest"}, {"id", board}, {"ascending", ascending}, {"count", count}});
    }
    static std::string Values(const Json& reply) {
        std::string values;
        for (auto& row : reply["top"]) values += std::to_string(row["value"].get<int>()) + " ";
        return values;
    }

    std::unique_ptr<BackendService> service;
    std::string lastSecret;
    int64_t now = 1600000000;
};

}  // namespace

TEST_F(Service, BoardsOrderTheirPlayersAndTellEachHisPlace) {
    Session a = LogIn(), b = LogIn(), c = LogIn();
    Upload(a, "league_points_season_1", 30, R"({"created": null})");
    Upload(b, "league_points_season_1", 50);
    Upload(c, "league_points_season_1", 30);
    Json reply = Top(a, "league_points_season_1");
    EXPECT_EQ(Values(reply), "50 30 30 ");
    EXPECT_EQ(reply["@timestamp"], now);
    EXPECT_EQ(reply["player"]["place"], 2) << "who was there first stays before";
    EXPECT_EQ(reply["top"][1]["uid"], reply["player"]["uid"]);
    EXPECT_EQ(Top(c, "league_points_season_1", false, 1)["player"]["place"], 3);
    Upload(a, "league_points_season_1", 20);
    EXPECT_EQ(Values(Top(a, "league_points_season_1")), "50 30 20 ") << "the latest value counts";
    Session d = LogIn();
    EXPECT_EQ(Top(d, "league_points_season_1")["player"]["place"], 0);

    for (int time : {61250, 59000, 60000}) Upload(a, "ch_daily_1_24_12_2026", time);
    Upload(b, "ch_daily_1_24_12_2026", 59500);
    EXPECT_NE(Upload(b, "ch_daily_1_24_12_2026", 0)["@status"], 0) << "nobody would be faster again";
    EXPECT_EQ(Values(Top(b, "ch_daily_1_24_12_2026", true)), "59000 59500 ") << "the best run counts";
}

TEST_F(Service, DetailsAreReadByTheIdThatTheRowsShow) {
    Session a = LogIn(), b = LogIn();
    Upload(a, "car_cog_season_1", 30, R"({"car_data": null})");
    auto details = [&](const Json& uid) {
        return Ask(b, {{"@type", "ChampionshipHeavyDataRequest"}, {"id", "car_cog_season_1"}, {"uid", uid}});
    };
    EXPECT_EQ(details(Top(b, "car_cog_season_1")["top"][0]["uid"])["heavy_data"], R"({"car_data": null})");
    EXPECT_EQ(details("nobody")["heavy_data"], "");
}

// Everybody sees the id of a row: it must not be what logs a player in.
TEST_F(Service, OnlyTheSecretIdLogsAPlayerIn) {
    Session a = LogIn();
    std::string secret = lastSecret;
    Upload(a, "exp_season_1", 10);
    EXPECT_NE(a.player, secret);
    EXPECT_EQ(LogIn(secret).player, a.player);
    Session thief;
    Json reply = Ask(thief, {{"@type", "AuthRequest"}, {"uid", a.player}, {"sn_uid", "account"}});
    EXPECT_EQ(reply["@status"], 2);
    reply = Ask(thief, {{"@type", "AuthRequest"}, {"uid", std::string(500, 'x')}});
    EXPECT_EQ(reply["@status"], 2) << "another server's id, for which the game takes a new one";
    EXPECT_EQ(Upload(thief, "exp_season_1", 99)["@status"], 3);
    EXPECT_EQ(Values(Top(a, "exp_season_1")), "10 ");
}

TEST_F(Service, WhatIsWrongGetsAnErrorAndChangesNothing) {
    Session a = LogIn();
    Upload(a, "exp_season_1", 10);
    Json good = {{"@type", "UpdateChampionshipRequest"},
                 {"id", "exp_season_1"},
                 {"value", 77},
                 {"light_data", "{}"},
                 {"heavy_data", ""}};
    auto with = [&](const char* name, Json value) {
        Json message = good;
        message[name] = std::move(value);
        return message.dump();
    };
    std::string deep(30000, '['), many;
    for (int i = 0; i < 10'000; ++i) many += "{},";  // takes a second or more to read
    for (const std::string& message : {
             std::string(),
             std::string("{"),
             std::string("[]"),
             std::string(R"({"@type": 7})"),
             std::string(R"({"@type": "DropTableRequest"})"),
             std::string(BackendService::LongestMessage + 1, ' '),
             R"({"@type": "SetSlotRequest", "params": {"a": )" + deep,
             R"({"@type": "SetSlotRequest", "params": {"a": [)" + many + "0]}}",
             with("id", "exp'; DROP TABLE entries; --"),
             with("id", std::string(65, 'a')),
             with("id", nullptr),
             with("value", "77"),
             with("value", 7.5),
             with("value", 1ull << 63),
             with("light_data", "no JSON"),
             with("light_data", deep),
             with("light_data", "{\"a\":\"" + std::string(5000, 'a') + "\"}"),
             with("heavy_data", "[]"),
         }) {
        Json reply = Json::parse(service->Answer(message, a));
        EXPECT_NE(reply["@status"], 0) << message.substr(0, 80);
        EXPECT_NE(reply["@error"], "");
    }
    EXPECT_EQ(Values(Top(a, "exp_season_1")), "10 ");
}

TEST_F(Service, ParametersAndSlotsAreGivenByName) {
    Session a = LogIn();
    Json reply = Ask(a, {{"@type", "GetGameParamsRequest"}, {"params", {"game_version", "unknown"}}});
    EXPECT_EQ(reply["params"], Json({{"game_version", "7"}}));
    Ask(a, {{"@type", "SetSlotRequest"}, {"params", {{"colour", "red"}, {"wins", {1, 2}}}}});
    EXPECT_EQ(Ask(a, {{"@type", "GetSlotRequest"}, {"keys", {"wins", "none"}}})["params"], Json({{"wins", {1, 2}}}));
    service->Answer(RequestSetPlayerParam({{"wins", "[3]"}, {"name", "\"Ann\""}}).ToText(), a);
    auto kept = ResponseGetPlayerParam::Read(service->Answer(RequestGetPlayerParam({"wins", "name"}).ToText(), a));
    EXPECT_EQ(kept->status, 0);
    EXPECT_EQ(kept->parameters, (std::map<std::string, std::string>{{"wins", "[3]"}, {"name", "\"Ann\""}}));
}

TEST_F(Service, SlotsHoldNoMoreThanAMessageInAll) {
    Session a = LogIn();
    auto write = [&](const std::string& name, const std::string& value) {
        return Ask(a, {{"@type", "SetSlotRequest"}, {"params", {{name, value}}}})["@status"] == 0;
    };
    std::string cyrillic;
    for (int i = 0; i < 20'000; ++i) cyrillic += "я";
    EXPECT_TRUE(write("a", cyrillic));
    EXPECT_FALSE(write("b", cyrillic));
    EXPECT_FALSE(write(std::string(60'000, 'c'), ""));
}

// The time of one thread serves all players.
TEST_F(Service, ARepeatedKeyIsReadOnce) {
    Session a = LogIn();
    Ask(a, {{"@type", "SetSlotRequest"}, {"params", {{"long", std::vector<int>(28'000)}}}});
    auto ticks = [&](size_t times) {
        std::string message =
            Json{{"@type", "GetSlotRequest"}, {"keys", std::vector<std::string>(times, "long")}}.dump();
        std::clock_t least = std::numeric_limits<std::clock_t>::max();
        for (int i = 0; i < 5; ++i) {
            std::clock_t begin = std::clock();
            service->Answer(message, a);
            least = std::min(least, std::clock() - begin);
        }
        return least;
    };
    EXPECT_LT(ticks(32), 5 * ticks(1));
}

TEST_F(Service, EntriesOutliveTheProcessButNotAnotherProfile) {
    std::string file = testing::TempDir() + "boards.db";
    for (const char* end : {"", "-wal", "-shm"}) std::filesystem::remove(file + end);
    Open(file);
    Session owner = service->Owner("first profile");
    Upload(owner, "exp_season_1", 10);
    Open(file);
    owner = service->Owner("first profile");
    EXPECT_EQ(Top(owner, "exp_season_1")["player"]["place"], 1);
    owner = service->Owner("second profile");
    EXPECT_EQ(Top(owner, "exp_season_1")["player"]["place"], 0);
}

// -------------------------------------------------------------------------------------------------- made-up players

namespace {

class Crowd : public Service {
protected:
    Crowd() {
        GlobalData::LoadConfigurations(true);
        Log::SetPrinting(false);
        Open(":memory:", Make);
    }
    ~Crowd() override {
        Log::SetPrinting(true);
        GlobalData::Configurations = nullptr;
    }
    static BoardCrowd Make(const std::string& board) {
        return BoardCrowd::For(board, {.leaguePoints = 300, .carCog = 150, .garageCog = 400, .experience = 300});
    }
};

}  // namespace

TEST_F(Crowd, FillsABoardUntilRealPlayersAreThere) {
    const std::string board = "league_points_season_1";
    Session a = service->Owner("profile");
    Upload(a, board, 300);
    Json reply = Top(a, board);
    ASSERT_EQ(reply["top"].size(), 100u);
    int place = reply["player"]["place"];
    EXPECT_GT(place, 700) << "who doesn't play ends among the last";
    EXPECT_LT(place, 900);
    EXPECT_EQ(Top(a, board)["top"], reply["top"]) << "they stay";
    for (size_t i = 1; i < 100; ++i) EXPECT_GE(reply["top"][i - 1]["value"], reply["top"][i]["value"]);
    int best = reply["top"][0]["value"];
    Upload(a, board, best + 1);
    EXPECT_EQ(Top(a, board)["player"]["place"], 1);
}

// What an hour a day brings in a season, by the command "figures months": to a new player, and in a later season, when
// his points and cars grow less.
TEST_F(Crowd, LeavesAPlaceAmongTheFirstHundredToWhoPlaysAnHourADay) {
    Random::Seed(7);
    struct Season {
        BoardCrowd::Beginner start;
        std::map<std::string, int> reached;
    } seasons[] = {{{.leaguePoints = 0, .carCog = 129, .garageCog = 129, .experience = 0},
                    {{"league_points_season_1", 2230},
                     {"car_cog_season_1", 550},
                     {"exp_season_1", 4600},
                     {"ch_points_season_1", 330},
                     {"garage_cog_season_1", 2500}}},
                   {{.leaguePoints = 2600, .carCog = 890, .garageCog = 6000, .experience = 20000},
                    {{"league_points_season_4", 2970},
                     {"car_cog_season_4", 1000},
                     {"exp_season_4", 26000},
                     {"garage_cog_season_4", 6900}}},
                   {{.leaguePoints = 4100, .carCog = 1290}, {{"league_points_season_20", 4100}}}};  // after half a year
    for (auto& season : seasons) {
        Open(":memory:", [&](const std::string& board) { return BoardCrowd::For(board, season.start); });
        Session a = service->Owner("profile");
        for (auto& [board, value] : season.reached) {
            Upload(a, board, value);
            int place = Top(a, board)["player"]["place"];
            EXPECT_GT(place, 10) << board;
            EXPECT_LE(place, 100) << board;
        }
    }
}

// After half a year his cars and cards get better in few seasons only. In all others he ended behind eight hundred.
TEST_F(Crowd, LeavesAPlaceBeforeMostToWhoHasGoodCarsAndGainsNothing) {
    Random::Seed(7);
    auto make = [](auto& board) {
        return BoardCrowd::For(board, {.carCog = 1290, .garageCog = 10200, .experience = 87000});
    };
    Open(":memory:", make);
    Session a = service->Owner("profile");
    for (auto& [board, value] : std::map<std::string, int>{
             {"car_cog_season_20", 1290}, {"garage_cog_season_20", 10200}, {"exp_season_20", 87000}}) {
        Upload(a, board, value);
        EXPECT_NEAR(Top(a, board)["player"]["place"].get<int>(), 200, 80) << board;
    }
    std::map<int, int> rivals;  // of whoever has the best car there can be, by their figure
    auto season = [](int cog) { return BoardCrowd::For("car_cog_season_30", {.carCog = cog}); };
    const BoardCrowd best = season(season(1700).value.best);
    for (int i = 0; i < BoardCrowd::Size; ++i) ++rivals[best.Value(i)];
    for (auto& [cog, count] : rivals) EXPECT_LT(count, 100) << "have " << cog;
}

TEST_F(Crowd, HasItsBestCarsOnTheBoardOfCars) {
    Random::Seed(7);
    const std::string league = "league_points_season_1";
    auto leader = [](const BoardCrowd& crowd) {
        return std::ranges::max(std::views::iota(0, BoardCrowd::Size), {}, [&](int i) { return crowd.Value(i); });
    };
    for (int cog : {129, 560, 890, 1290, 1700}) {
        for (int season = 0; season < 20; ++season) {
            const BoardCrowd cars = BoardCrowd::For("car_cog_season_1", {.carCog = cog});
            const BoardCrowd others = BoardCrowd::For(league, {.leaguePoints = 2600, .carCog = cog});
            auto first = FromJson<SeasonDefaultTopLightData>(others.Row(league, leader(others)));
            EXPECT_LE(first.car_short_info->cog, cars.Value(leader(cars))) << cog;
        }
    }
}

TEST_F(Crowd, LooksLikeTenPeopleWhereTheFirstTenStand) {
    Random::Seed(7);
    for (const char* board : {"league_points_season_1", "exp_season_1", "ch_daily_5_24_12_2026"})
        for (int cog : {150, 580, 1500}) {
            const BoardCrowd crowd = BoardCrowd::For(board, {.leaguePoints = 3 * cog, .carCog = cog});
            const int sign = std::string(board).starts_with("ch_daily_") ? 1 : -1;
            std::vector<int> order(BoardCrowd::Size);
            std::iota(order.begin(), order.end(), 0);
            std::ranges::sort(order, {}, [&](int i) { return sign * crowd.Value(i); });
            std::map<std::string, int> names;
            std::map<int, int> ratings, experience;
            for (int i = 0; i < 10; ++i) {
                auto one = FromJson<SeasonDefaultTopLightData>(crowd.Row(board, order[i]));
                EXPECT_LE(++names[one.nickname], 1) << board << one.nickname;
                EXPECT_LE(++ratings[one.car_short_info->cog], 3) << board << ", " << cog;
                EXPECT_LE(++experience[one.experience / 100], 3) << board << ", " << cog;
            }
        }
}

// By the command "figures championships": 47 s driven well, 55 s without touching anything.
TEST_F(Crowd, DrivesAChampionshipAboutAsFastAsThePlayer) {
    Random::Seed(7);
    BoardCrowd crowd = BoardCrowd::For("ch_daily_1_24_12_2026", {.carCog = 129});
    auto placeOf = [&](float seconds) {
        int place = 1;
        for (int i = 0; i < BoardCrowd::Size; ++i) place += crowd.Value(i) < seconds * 1000;
        return place;
    };
    EXPECT_GT(placeOf(45), 10) << "a first place is rare";
    EXPECT_NEAR(placeOf(47), 150, 100);
    EXPECT_GT(placeOf(55), 700);
}

// Some championships are for supercars: there a hatchback's times would give every player the first prize each day.
TEST_F(Crowd, DrivesTheCarsOfEachChampionshipWhereManyPlayersMeet) {
    Random::Seed(7);
    for (auto& championship : GlobalData::Configurations->Championship) {
        BoardCrowd crowd = BoardCrowd::ForAll(Championships::BoardOf(std::to_string(championship->id), {}));
        int cog = 0;  // of its best car with some cards
        for (auto& car : GlobalData::Configurations->Cars)
            if (Entry::AllowsModel(Entry::Of(*championship), *car))
                cog = std::max(cog, CarDataExtensions::CalculateCog(*car, car->starsDefault, {}) * 3 / 2);
        if (championship->cogMax > 0) cog = std::min(cog, championship->cogMax);
        float seconds = Championships::ParTime(*championship, cog);
        int place = 1;
        for (int i = 0; i < BoardCrowd::Size; ++i) place += crowd.Value(i) < seconds * 1000;
        EXPECT_GT(place, 25) << championship->id;
        EXPECT_LT(place, 500) << championship->id;
    }
}

TEST_F(Crowd, DrivesCarsThatTheGameCanShow) {
    Session a = service->Owner("profile");
    for (const char* board : {"car_cog_season_1", "ch_daily_2_24_12_2026"}) {
        Json top = Top(a, board, false, 10)["top"];
        ASSERT_EQ(top.size(), 10u) << board;
        for (auto& row : top) {
            auto light = FromJson<SeasonDefaultTopLightData>(row["light_data"].get<std::string>());
            Json reply = Ask(a, {{"@type", "ChampionshipHeavyDataRequest"}, {"id", board}, {"uid", row["uid"]}});
            auto heavy = FromJson<SeasonDefaultTopHeavyData>(reply["heavy_data"].get<std::string>());
            EXPECT_EQ(heavy.car_data->Model, light.car_short_info->model);
            EXPECT_TRUE(ForeignCar(*heavy.car_data));
            CarData plate;
            plate.Nickname = light.nickname;
            CarDataExtensions::FixNickname(plate);
            EXPECT_EQ(heavy.car_data->Nickname, plate.Nickname) << "of " << light.nickname;
            EXPECT_FALSE(light.nickname.empty());
            bool isOfCars = std::string(board) == "car_cog_season_1";
            EXPECT_TRUE(!isOfCars || light.car_short_info->cog == row["value"]);
        }
    }
}

TEST_F(Crowd, KeepsToTheTermsOfEachChampionship) {
    Random::Seed(7);
    for (auto& championship : GlobalData::Configurations->Championship) {
        const std::string board = Championships::BoardOf(std::to_string(championship->id), {});
        EntryRules rules = Entry::Of(*championship);
        const BoardCrowd crowds[] = {BoardCrowd::For(board, {.carCog = 150}), BoardCrowd::For(board, {.carCog = 1290})};
        for (int i = 0; i < BoardCrowd::Size; i += 5) {
            const BoardCrowd& crowd = crowds[i % 2];
            auto car = FromJson<SeasonDefaultTopLightData>(crowd.Row(board, i)).car_short_info;
            EXPECT_TRUE(rules.cogMax <= 0 || car->cog <= rules.cogMax) << board << ": " << car->cog;
            for (auto& card : FromJson<SeasonDefaultTopHeavyData>(crowd.Details(board, i)).ucards) {
                int slot = CarUpgradeCardsConfig::GetSlotIndex(DataModelUtils::GetConfig(*card)->type);
                EXPECT_TRUE(Entry::AllowsCard(rules, *card, slot)) << board << ": " << card->Id;
            }
        }
    }
}

TEST_F(Crowd, IsShownWhileNothingCanBeWritten) {
    Database database(":memory:");
    BackendBoards boards(database, Make, {});
    database.Script("PRAGMA query_only = ON");  // like a full disk
    auto best = [&] { return boards.Top("exp_season_1", false, 10).front().value; };
    int value = best();
    EXPECT_THROW(boards.Update("exp_season_1", "a", 5, "{}", ""), DatabaseError);
    database.Script("PRAGMA query_only = OFF");
    EXPECT_EQ(best(), value);
    boards.Update("exp_season_1", "a", 5, "{}", "");
    EXPECT_GT(boards.Find("exp_season_1", "a", false).place, 0);
}

TEST_F(Crowd, KeepsDetailsOnlyOfPlayersWhomAListHasShown) {
    Database database(":memory:");
    BackendBoards boards(database, Make, {});
    auto kept = [&] {
        Database::Rows row = database.Query("SELECT COUNT(*) FROM made_up WHERE is_heavy = 1");
        return row.Next() ? row.Int(0) : -1;
    };
    for (int i = 0; i < 20; ++i) EXPECT_NE(boards.Details("exp_season_1", "made-up-" + std::to_string(i)), "");
    EXPECT_EQ(kept(), 0);
    boards.Details("exp_season_1", boards.Top("exp_season_1", false, 10).front().uid);
    EXPECT_EQ(kept(), 1);
}

// --------------------------------------------------------------------------------------- players who don't know others

namespace {

class SharedService : public Crowd {
protected:
    static constexpr const char* ACar = R"({"car_data": {"Model": "aurelle_wren"}})";
    SharedService() { Open(":memory:", {}, true); }
    List<int> RivalsOf(Session& session, int rating) {
        Json reply = Ask(session, {{"@type", "MatchmakingRequest"}, {"rating", rating}});
        EXPECT_EQ(reply["@status"], 0);
        List<int> ratings;
        for (auto& rival : reply["opponents"]) ratings.push_back(rival["rating_points"]);
        return ratings;
    }
};

}  // namespace

TEST_F(SharedService, TakesOnlyTheBoardsThatTheGameMakes) {
    using enum Seasons::TopState;
    const std::pair<const char*, Seasons::TopState> cases[] = {
        {"league_points_season_33", Open},
        {"garage_cog_season_32", Open},
        {"exp_season_31", Over},
        {"league_points_season_34", Unknown},
        {"exp_season_0", Unknown},
        {"exp_season_033", Unknown},
        {"league_points_x", Unknown},
        {"season_33", Unknown},
        {"", Unknown},
        {"ch_daily_1_13_9_2020", Open},
        {"ch_daily_1_30_8_2020", Open},
        {"ch_daily_1_29_8_2020", Over},
        {"ch_daily_1_14_9_2020", Unknown},
        {"ch_daily_1_13_09_2020", Unknown},
        {"ch_daily_1_31_2_2020", Unknown},
        {"ch_daily_99_13_9_2020", Unknown},
        {"ch_daily_1_13_9_2020_1", Unknown},
    };
    Session a = LogIn();
    for (auto& [board, state] : cases) {
        EXPECT_EQ(Seasons::GetTopState(board, DateTime(2020, 9, 13, 12, 26, 40)), state) << board;
        EXPECT_EQ(Upload(a, board, 5)["@status"] == 0, state == Open) << board;
        EXPECT_EQ(Top(a, board)["@status"] == 0, state != Unknown) << board;
    }
}

TEST_F(SharedService, NobodyTakesTheRivalsAwayFromOthers) {
    Session honest = LogIn(), spoiler = LogIn(), player = LogIn();
    Upload(honest, "league_points_season_33", 140, ACar);
    Upload(spoiler, "league_points_season_32", 100, ACar);
    Upload(player, "league_points_season_33", 100, ACar);  // he doesn't meet himself
    for (const char* details : {R"({"car_data": 5})", R"({"car_data": null})", R"({"ucards": {}})", "{}",
                                R"({"car_data": {}})", R"({"car_data": {"Model": "no_such_car"}})"}) {
        for (int i = 0; i < 10; ++i) {
            Session another = LogIn();
            EXPECT_EQ(Upload(another, "league_points_season_33", 100 + i, details)["@status"], 0) << "his points count";
        }
        EXPECT_EQ(RivalsOf(player, 100), List<int>{140}) << details;
    }
}

TEST_F(SharedService, RivalsComeFromTheSeasonThatRunsAfterTheClockWasAhead) {
    constexpr int64_t FarAhead = 78 * 14 * 24 * 3600;  // three years
    Session early = LogIn(), honest = LogIn(), player = LogIn();
    now += FarAhead;
    EXPECT_EQ(Upload(early, "league_points_season_111", 100, ACar)["@status"], 0);
    now -= FarAhead;
    Upload(honest, "league_points_season_33", 140, ACar);
    EXPECT_EQ(RivalsOf(player, 100), List<int>{140});
}

// Lists of empty entries are short to send, and a hundred times as long when they are written again.
TEST_F(SharedService, NobodyMakesTheAnswersToOthersEndless) {
    std::string many = "{}", names = R"("rimSize": "0.5")";
    for (int i = 0; i < 900; ++i) many += ",{}";
    for (int i = 0; i < 2000; ++i) names += ",\"" + std::to_string(i) + R"(": "")";
    Session spoiler = LogIn(), player = LogIn();
    for (const std::string& car : {R"("Vinyls": [)" + many + "]",
                                   R"("ExternalParts": [{"PartType": "glass", "AdditionalParams": {)" + names + "}}]",
                                   R"("ExternalParts": [{"PartType": "glass", "AdditionalParams": {"alpha": ")" +
                                       std::string(20'000, '0') + "\"}}]"}) {
        Upload(spoiler, "league_points_season_33", 100, R"({"car_data": {"Model": "aurelle_wren", )" + car + "}}");
        Json rivals = Ask(player, {{"@type", "MatchmakingRequest"}, {"rating", 100}});
        EXPECT_EQ(rivals["opponents"].size(), 1u);
        EXPECT_LT(rivals.dump().size(), 10'000u) << car.substr(0, 80);
    }
}

TEST_F(SharedService, WhatIsOverKeepsItsPlacesAndNotItsLongTexts) {
    Session a = LogIn(), b = LogIn();
    auto details = [&] {
        return Ask(a, {{"@type", "ChampionshipHeavyDataRequest"}, {"id", "car_cog_season_33"}, {"uid", a.player}});
    };
    Upload(a, "car_cog_season_33", 30, ACar);
    Upload(b, "car_cog_season_33", 20);
    EXPECT_NE(details()["heavy_data"], "");
    now += 6 * 7 * 24 * 3600;
    Upload(a, "car_cog_season_36", 40);
    EXPECT_EQ(details()["heavy_data"], "");
    Json reply = Top(b, "car_cog_season_33");
    EXPECT_EQ(reply["player"]["place"], 2);
    EXPECT_EQ(Values(reply), "30 ") << "whole lists of what is over would keep others waiting";
}

TEST_F(SharedService, OneMachineBringsSoManyNewPlayersADay) {
    auto newPlayers = [&](const std::string& address) {
        Session session{.address = address};
        int count = 0;
        while (count < 1000 && Ask(session, {{"@type", "AuthRequest"}})["@status"] == 0) ++count;
        return count;
    };
    EXPECT_EQ(newPlayers("192.0.2.1"), 200);
    std::string known = (LogIn(), lastSecret);
    Session session{.address = "192.0.2.1"};
    EXPECT_EQ(Ask(session, {{"@type", "AuthRequest"}, {"uid", known}})["@status"], 0);
    EXPECT_EQ(newPlayers("192.0.2.2"), 200);
    now += 24 * 3600;
    EXPECT_EQ(newPlayers("192.0.2.1"), 200);
}

TEST_F(SharedService, OneMachineFillsOnlySoMuchOfTheDiskADay) {
    service = std::make_unique<BackendService>(BackendService::Settings{
        .file = ":memory:", .now = [this] { return now; }, .isShared = true, .mostBytes = 10'000});
    Session a = LogIn(), other = LogIn();
    a.address = "192.0.2.1";
    other.address = "192.0.2.2";
    int count = 0;
    while (count < 100 && Upload(a, "car_cog_season_33", count, ACar)["@status"] == 0) ++count;
    EXPECT_GT(count, 2);
    EXPECT_LT(count, 20) << "what is stored counts, though a short text was sent";
    EXPECT_EQ(Upload(other, "car_cog_season_33", 5, ACar)["@status"], 0);
    now += 24 * 3600;
    EXPECT_EQ(Upload(a, "car_cog_season_33", 5, ACar)["@status"], 0);
}

TEST_F(SharedService, AFullDiskUsesUpNoNewPlayers) {
    std::string file = testing::TempDir() + "full.db";
    for (const char* end : {"", "-wal", "-shm"}) std::filesystem::remove(file + end);
    Open(file, {}, true);
    Database beside(file);
    beside.Script("CREATE TRIGGER full BEFORE INSERT ON players BEGIN SELECT RAISE(ABORT, 'the disk is full'); END");
    Session session{.address = "192.0.2.1"};
    for (int i = 0; i < 201; ++i) EXPECT_EQ(Ask(session, {{"@type", "AuthRequest"}})["@status"], 1);
    EXPECT_EQ(Upload(session, "exp_season_33", 5)["@status"], 3) << "nobody could log in as him again";
    beside.Script("DROP TRIGGER full");
    EXPECT_EQ(Ask(session, {{"@type", "AuthRequest"}})["@status"], 0);
}

// ------------------------------------------------------------------------------------------------------ as a server

TEST(WebSocketServer, SaysThatItsPortIsInUse) {
    WebSocketServer first({}, {});
    try {
        WebSocketServer second({.port = first.Port()}, {});
        FAIL();
    } catch (const WebSocketError& fault) {
        EXPECT_EQ(fault.what(), "port " + std::to_string(first.Port()) + " is in use");
    }
}

TEST_F(Service, AnswersManyConnectionsEachWithItsOwnLogin) {
    WebSocketServer server({}, [this](auto&) {
        auto session = std::make_shared<Session>();
        return [this, session](const std::string& text) { return service->Answer(text, *session); };
    });
    std::thread thread([&] { server.Run(); });
    Cancellation limit = Cancellation().Within(60);
    std::string url = "ws://127.0.0.1:" + std::to_string(server.Port());
    WebSocket a("Tls"), b("Tls");
    a.Connect(url, limit);
    b.Connect(url, limit);
    a.SendText(R"({"@type": "AuthRequest"})", limit);
    EXPECT_EQ(Json::parse(a.Receive(limit))["@status"], 0);
    std::string top = R"({"@type": "ChampionshipTopRequest", "id": "x", "ascending": true, "count": 1})";
    for (WebSocket* socket : {&a, &b}) socket->SendText(top, limit);
    EXPECT_EQ(Json::parse(a.Receive(limit))["@status"], 0);
    EXPECT_EQ(Json::parse(b.Receive(limit))["@status"], 3);
    server.Stop();
    thread.join();
}

TEST(NetworkTime, IsReadFromAServersPacket) {
    std::array<uint8_t, 48> packet{};
    uint32_t seconds = SwapEndianness(3786825600u), half = SwapEndianness(1u << 31);  // since 1900
    std::memcpy(&packet[40], &seconds, 4);
    std::memcpy(&packet[44], &half, 4);
    EXPECT_EQ(ReadNetworkTime(packet), DateTime(2020, 1, 1) + TimeSpan::FromSeconds(0.5));
}
