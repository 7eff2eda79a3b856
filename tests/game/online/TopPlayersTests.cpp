#include <algorithm>

#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/NetworkManager.h"
#include "game/online/NetworkUtils.h"
#include "game/online/TopPlayerData.h"
#include "game/rules/CarUtils.h"
#include "game/rules/SeasonAccounts.h"
#include "game/rules/Seasons.h"
#include "game/rules/ShedulledUpdates.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/support/Saves.h"

using namespace Game;

namespace {

// A player with his first car, whose game keeps the boards itself.
class SeasonUploads : public Saves {
protected:
    SeasonUploads() {
        Loop::Reset();
        GlobalData::LoadConfigurations(true);
        Scenes::Add("Base");
        SceneObject::Make("Network").Add<NetworkManager>();
        User().Cars = {CarUtils::GenerateCar("aurelle_wren")};
        season = Seasons::GetSeasonNumber(today);
        StartAt(today);
    }
    ~SeasonUploads() override {
        Loop::Reset();
        GlobalData::Configurations = nullptr;
    }
    // What a start does for the boards, by the clock that the device has.
    static void StartAt(DateTime clock) {
        GameDateTime::Initialize(clock);
        ShedulledUpdates::ForgetTheFuture();
        ShedulledUpdates::RefreshSeasonRankings();
        NetworkUtils::UpdateTopPlayerSeasonRanks();
        Play();
    }
    static void Play() {  // until all requests are answered
        for (int i = 0; i < 30; ++i) Loop::Advance(0.02f);
    }
    static int BoardsThatOwe() {
        return static_cast<int>(std::ranges::count_if(
            SeasonBoards::All(), [](auto& board) { return !SeasonBoards::Finished(board).empty(); }));
    }
    static const List<int>& SeasonsOfCars() { return Profile().SeasonRecords.CarCogSeasonParticipated; }

    static constexpr int Days = 14;  // of a season
    const DateTime today{2027, 1, 6, 13};
    int season = 0;  // of today
};

}  // namespace

TEST_F(SeasonUploads, WhoNeverDroveIsPaidForHisCarsOnly) {
    Profile().Resources["league_rating_points"] = 500;  // from the last season
    StartAt(today + TimeSpan::FromDays(Days));
    EXPECT_TRUE(Profile().SeasonRecords.Accounts[0].Values.empty());
    EXPECT_EQ(BoardsThatOwe(), 2);
}

TEST_F(SeasonUploads, ACarWithHundredsOfVinylsHasItsPlace) {
    for (int i = 0; i < 500; ++i) User().Cars[0]->Vinyls.push_back(New<VinylItem>());
    User().UpdateCarCogRank = true;
    NetworkUtils::UpdateTopPlayerSeasonRanks();
    Play();
    EXPECT_FALSE(User().UpdateCarCogRank) << "it was refused";
}

static Task<> ReadOwnCards(std::string board, List<std::string>& cards) {
    auto top = co_await NetworkUtils::GetTopPlayers(board, 1, false);
    auto own = co_await NetworkUtils::GetTopPlayerHeavyData<SeasonDefaultTopHeavyData>(board, top->player->uid);
    for (auto& card : own->ucards) cards.push_back(card->Id);
}
TEST_F(SeasonUploads, OthersSeeTheCardsThatTheCarWears) {
    for (const char* id : {"engine_DOVAVA_common", "tyre_DOVAVA_common"})
        Profile().CarUpgradeCards.push_back(New<CarCardData>(CarCardDataBase{.Id = id}));
    User().Cars[0]->UpgradeCards = {"engine_DOVAVA_common"};
    User().UpdateCarCogRank = true;
    StartAt(today);
    List<std::string> cards;
    Started<> reading = Tasks::StartFree(ReadOwnCards(Seasons::GetCarCogTopId(season), cards));
    Play();
    EXPECT_EQ(cards, List<std::string>{"engine_DOVAVA_common"});
}

static Task<> ReadOwnRow(std::string board, std::string& row) {
    row = (co_await NetworkUtils::GetTopPlayers(board, 1, false))->player->light_data;
}
TEST_F(SeasonUploads, OthersSeeHisNewName) {
    GameSocialAccountUtils::SetNickname("Annabel");
    NetworkUtils::UpdateTopPlayerSeasonRanks();
    std::string row;
    Started<> reading = Tasks::StartFree(ReadOwnRow(Seasons::GetCarCogTopId(season), row));
    Play();
    EXPECT_NE(row.find("Annabel"), row.npos) << row;
}

// Its boards last as long as the game runs.
TEST_F(SeasonUploads, AStartWithAFullDiskForgetsNoValue) {
    Log::SetPrinting(false);
    UserProfileExtensions::AddResource(User(), "xp", 100);
    User().UpdateExpRank = true;
    StartAt(today);
    NetworkManager::Instance()->Object().DestroyNow();
    SceneObject::Make("Network").Add<NetworkManager>();
    std::filesystem::remove(GlobalSettings::PATH_DATA + "Boards.db");
    {
        FullDisk full(0);
        StartAt(today + TimeSpan::FromDays(Days));
    }
    Log::SetPrinting(true);
    EXPECT_EQ(Profile().SeasonRecords.Accounts[0].Values.size(), 3u);
    EXPECT_TRUE(User().UpdateEndedSeason && User().UpdateCarCogRank) << "they go up with the next changes";
}

TEST_F(SeasonUploads, AClockFromBeforeTheFirstSeasonBringsNoPrizes) {
    StartAt(DateTime(2017, 7, 1));
    UserProfileExtensions::AddResource(User(), "xp", 100);
    StartAt(today);
    EXPECT_EQ(BoardsThatOwe(), 0);
    EXPECT_EQ(SeasonsOfCars(), List<int>{season});
}

TEST_F(SeasonUploads, AClockThatRanAheadTakesNoLaterSeasonAway) {
    for (int ahead : {5, 6, 0}) StartAt(today + TimeSpan::FromDays(ahead * Days));  // a season ended meanwhile
    StartAt(today + TimeSpan::FromDays(Days));
    EXPECT_TRUE(Extensions::Contains(SeasonsOfCars(), season + 1)) << "he plays it, and isn't paid";
}
