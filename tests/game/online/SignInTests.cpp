#include <gmock/gmock.h>

#include "game/data/GlobalData.h"
#include "game/frame/Storage.h"
#include "game/online/FacebookManager.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/GooglePlayGamesManager.h"
#include "game/online/OutsideServices.h"
#include "tests/support/DataPlace.h"
#include "tests/support/Heard.h"

using namespace Game;
using namespace GameSocialAccountUtils;

namespace {

class FakeGames : public GameServices {
public:
    OutsideAccount account;
    int asked = 0, score = 0;
    bool IsAvailable() const override { return true; }
    void SignIn(std::function<void(OutsideAccount)> answer) override {
        ++asked;
        answer(account);
    }
    void ReportScore(int reported, std::function<void(bool)>) override { score = reported; }
};
class FakeSocial : public SocialLogin {
public:
    OutsideAccount account;
    Ptr<Texture> portrait;
    void LogIn(std::function<void(OutsideAccount)> answer) override { answer(account); }
    void Details(const std::string&, std::function<void(const std::string&)>,
                 std::function<void(const Ptr<Texture>&)> picture, std::function<void(const std::string&)>) override {
        picture(portrait);
    }
};

class SignIn : public testing::Test {
protected:
    SignIn() {
        GlobalData::GameSettings = New<GameSettings>();
        GlobalData::UserProfile = New<UserData>();
        OutsideServices::Games = games;
        OutsideServices::Social = social;
    }
    ~SignIn() override {
        GooglePlayGamesManager::LogOut();
        OutsideServices::Games = New<GameServices>();
        OutsideServices::Social = New<SocialLogin>();
        GlobalData::UserProfile = nullptr;
        GlobalData::GameSettings = nullptr;
    }
    // What the start's callback is told, one sign for each call.
    std::string Start() {
        std::string calls;
        AuthenticateOnLoad([&](bool success) { calls += success ? "+" : "-"; });
        return calls;
    }

    DataPlace place;
    Ptr<FakeGames> games = New<FakeGames>();
    Ptr<FakeSocial> social = New<FakeSocial>();
};

}  // namespace

TEST_F(SignIn, WhoDeclinedIsNotAskedAtTheNextStart) {
    EXPECT_EQ(Start(), "-");
    GlobalData::LoadSettings(GameSettings());
    EXPECT_EQ(Start(), "-");
    EXPECT_EQ(games->asked, 1);
    EXPECT_FALSE(IsAuthenticated());
}

// A later version may have one: it shall ask then.
TEST_F(SignIn, WithoutAnyServiceNobodyDeclinesAndAllIsOpen) {
    OutsideServices::Games = New<GameServices>();
    EXPECT_EQ(Start(), "-");
    EXPECT_TRUE(CanCompete());
    OutsideServices::Games = games;
    EXPECT_FALSE(CanCompete());
    EXPECT_EQ(Start(), "-");
    EXPECT_EQ(games->asked, 1);
}

TEST_F(SignIn, NamesKeepTheLettersThatCount) {
    Heard saved(EventTypeConstants::SAVE_GAME);
    EXPECT_TRUE(SetNickname(" Ann a! "));
    EXPECT_EQ(saved.times, 1);
    EXPECT_EQ(Profile().Nickname, "Anna");
    EXPECT_FALSE(SetNickname("A !a"));
    for (const char* russian : {"Иван", "Аnna"}) EXPECT_FALSE(SetNickname(russian)) << russian;
    EXPECT_EQ(Profile().Nickname, "Anna");
    EXPECT_TRUE(SetNickname("Иван2000"));
    EXPECT_EQ(Profile().Nickname, "2000");
    EXPECT_TRUE(SetNickname("abcdefghijklmnopqrst"));
    EXPECT_EQ(Profile().Nickname, "abcdefghijkl");
}

TEST_F(SignIn, TheAccountGivesIdAndNameUntilItIsLeft) {
    games->account = {"g-1", "Greta"};
    EXPECT_EQ(Start(), "+");
    UpdateSocialAccounts(Profile());
    EXPECT_EQ(Profile().SocialAccounts.GPGsId, "g-1");
    EXPECT_EQ(Profile().Nickname, "Greta");
    ReportScoreToLeaderboards(70);

    social->account = {"f-1", "Frida"};
    FacebookManager::UserRequestLogin();
    EXPECT_EQ(Profile().Nickname, "Frida") << "the second provider's name goes first";

    GooglePlayGamesManager::LogOut();
    ReportScoreToLeaderboards(80);
    EXPECT_EQ(games->score, 70);
    UpdateSocialAccounts(Profile());
    EXPECT_EQ(Profile().SocialAccounts.GPGsId + Profile().SocialAccounts.FacebookId, "");
    EXPECT_EQ(Profile().Nickname, "Frida") << "a guest keeps the last name";
    EXPECT_EQ(Start(), "+") << "leaving is not declining";
}

TEST_F(SignIn, AFailedDownloadLeavesThePictureThatIsThere) {
    social->account = {"f-1", "Frida"};
    social->portrait = New<Texture>(2, 2);
    FacebookManager::UserRequestLogin();
    Ptr<Texture> first = std::exchange(social->portrait, nullptr);
    FacebookManager::UserRequestInfo("f-1", {}, {});  // his own row on a board
    EXPECT_EQ(FacebookManager::localUserPic, first);
    FacebookManager::UserLogOut();
    EXPECT_FALSE(FacebookManager::localUserPic);
}
