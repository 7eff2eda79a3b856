#include <gtest/gtest.h>

#include "engine/core/Json.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/NetworkManager.h"
#include "game/online/NetworkMessages.h"
#include "game/online/OutsideServices.h"
#include "game/online/TopPlayerData.h"
#include "tests/game/competition/CompetitionRun.h"
#include "tests/support/Backend.h"

using namespace Game;

namespace {

// Knows everybody, and tells it when it is told to. The player's own picture never comes.
class SlowGames : public GameServices {
public:
    std::map<std::string, std::function<void()>> asked;
    bool IsAvailable() const override { return true; }
    void SignIn(std::function<void(OutsideAccount)> answer) override { answer({"me", "Me"}); }
    void Picture(std::function<void(const Ptr<Texture>&)>) override {}
    void Details(const std::string& id, std::function<void(const std::string&)> name,
                 std::function<void(const Ptr<Texture>&)> picture) override {
        asked[id] = [=] { name("Name of " + id), picture(nullptr); };
    }
};

}  // namespace

TEST(Leaderboard, NamesOfOthersArriveWhileACarIsLookedAt) {
    GameRun game;
    ASSERT_TRUE(CompetitionRun::ReachHub(12));
    auto games = New<SlowGames>();
    OutsideServices::Games = games;
    GameSocialAccountUtils::Authenticate([](bool) {});
    Profile().SeasonRecords = {};  // no prize stands before the list
    List<ResponseTopPlayers::ResponseTopData> top;
    for (int i = 0; i < 7; ++i) {
        SeasonDefaultTopLightData light;
        light.sn_account->GPGsId = std::to_string(i);
        top.push_back({.uid = "player", .place = i + 1, .light_data = ToJson(light)});
    }
    const std::string heavy = ToJson(SeasonDefaultTopHeavyData{.car_data = User().Cars[0]}),
                      now = R"({"@timestamp": 1)";
    Backend backend;
    backend.Next("ChampionshipTopRequest",
                 {.text = now + R"(, "top": )" + ToJson(top) + R"(, "player": )" + ToJson(top[6]) + "}"});
    backend.Next("ChampionshipHeavyDataRequest", {.text = now + R"(, "heavy_data": )" + ToJson(heavy) + "}"});
    auto* network = NetworkManager::Instance();
    network->urlDebug = network->urlRelease = backend.Url();
    network->isOnline = true;
    CompetitionRun::Press("CompeteButton/Open");
    CompetitionRun::Press("Compete/Leaders");
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("LeadersBoard/Window/1"); }));
    GameRun::Wait(0.5f);
    EXPECT_TRUE(Player::Sees("OwnRow/Entry/Look")) << "his own row waits for his picture";
    EXPECT_EQ(games->asked.size(), 5u);
    CompetitionRun::Press("LeadersBoard/Window/1");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::ShowcaseLeaderboard); }));
    for (auto& [id, tell] : std::map(games->asked)) tell();
    GameRun::Wait(0.5f);
    EXPECT_TRUE(Player::Reads("Name of 0"));
    EXPECT_EQ(games->asked.size(), 7u) << "whoever came after the first ones stays without a name";
    GameSocialAccountUtils::LogOut();
    OutsideServices::Games = New<GameServices>();
    network->urlDebug = network->urlRelease = "";
    network->isOnline = false;
}
