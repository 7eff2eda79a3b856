#include "engine/input/Device.h"
#include "engine/ui/InputField.h"
#include "game/debug/TestAccounts.h"
#include "game/debug/WorkbenchTools.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/ServiceDialogs.h"
#include "tests/game/ui/GameUiFixture.h"
#include "tests/support/Looks.h"

namespace {

class ServiceDialogs : public GameUiTest {
protected:
    ~ServiceDialogs() override {
        if (TestAccounts::IsOn()) TestAccounts::Switch();
    }
    static void Run(const std::string& tool) {
        for (const WorkbenchTool& one : WorkbenchTools())
            if (one.text == tool) return one.run();
        FAIL() << "no tool " << tool;
    }
    static void Type(const std::string& name) {
        Player::Press("Account/Nickname");
        for (int i = 0; i < 20; ++i) Player::Press(Key::Backspace);
        Player::Write(name);
        Player::Press(Key::Return);
    }
};

}  // namespace

TEST_F(ServiceDialogs, APlayerNamesHimselfOnHisPage) {
    Open("UserProfile");
    Type("Ann-9 !");
    EXPECT_EQ(Profile().Nickname, "Ann-9");
    Type("Анна");
    EXPECT_TRUE(Player::Sees("InvalidNicknameAlert"));
    EXPECT_EQ(Profile().Nickname, "Ann-9");
    EXPECT_TRUE(Player::Reads("Ann-9"));
}

TEST_F(ServiceDialogs, AnAccountBringsItsNameUntilItIsLeft) {
    Open("UserProfile");
    EXPECT_FALSE(Player::Sees("Account/LogIn"));
    TestAccounts::Switch();
    EXPECT_EQ(Profile().Nickname, "SecondName");
    EXPECT_FALSE(Player::Find("Account/Nickname").Get<InputField>().interactable);
    Player::Wait(0.1f);
    Looks::Save("services/profile_accounts");
    Player::Press("Account/Unlink");
    EXPECT_EQ(Profile().Nickname, "FirstAccount");
    EXPECT_TRUE(Player::Sees("Account/Link"));
    GameSocialAccountUtils::LogOut();
    EXPECT_TRUE(Player::Sees("Account/LogIn"));
    EXPECT_TRUE(Player::Find("Account/Nickname").Get<InputField>().interactable);
    EXPECT_EQ(Profile().SocialAccounts.GPGsId, "");
    Player::Press("Account/Link");
    EXPECT_EQ(Profile().Nickname, "FirstAccount") << "the second account counts beside the first one only";
}

TEST_F(ServiceDialogs, TheClockDialogWaitsForThePlayersReturn) {
    auto dialog = Open<SSLErrorController>("SSLError");
    Loop::Pause(false);
    EXPECT_TRUE(dialog->IsOpened()) << "nobody has left yet";
    Player::Press("SSLError/Ok");
    EXPECT_TRUE(dialog->IsOpened());
    Loop::Pause(true);
    EXPECT_TRUE(dialog->IsOpened());
    Loop::Pause(false);
    EXPECT_TRUE(dialog->Result);
}

TEST_F(ServiceDialogs, OfTwoSavedGamesTheRightOneIsTheServers) {
    for (bool server : {false, true}) {
        LocalizationManager::Initialize(server ? LocalizationManager::Russian : LocalizationManager::English);
        auto dialog = Open<SyncronizationDialogController>("Syncronization");
        dialog->Initialize("a phone", DateTime(2021, 1, 6, 9, 5), DateTime(2021, 5, 26, 23, 0));
        EXPECT_TRUE(Player::Reads(server ? "06 января 2021 9:05:00, deviceId a phone" : "06 January 2021 9:05:00"));
        EXPECT_TRUE(Player::Reads("2021 23:00:00, deviceId " + Device::Id()));
        Player::Press(server ? "Syncronization/TakeServer" : "Syncronization/KeepLocal");
        EXPECT_EQ(dialog->Result, server);
    }
}

TEST_F(ServiceDialogs, AllFitInBothLanguages) {
    for (int language : {LocalizationManager::English, LocalizationManager::Russian}) {
        LocalizationManager::Initialize(language);
        for (std::string tool : {"sign_in", "sign_in_failed", "workbench_clock", "sync_title", "disable_ads",
                                 "alert_market_title", "buy_title", "wins_succession"}) {
            Run(tool);
            Player::Wait(0.3f);
            auto* dialog = UiController::Instance()->Object().FindInChildren<DialogController>();
            ASSERT_TRUE(dialog) << tool;
            Looks::Check(dialog->Object(), tool);
            Looks::Save("services/" + tool + (language == LocalizationManager::English ? "_en" : "_ru"));
            dialog->Close(false);
            Player::Wait(0.1f);
        }
        Open("UserProfile");
        Looks::Check(Player::Find("UserProfile"), "profile");
        Looks::Save(language == LocalizationManager::English ? "services/profile_en" : "services/profile_ru");
        Player::Press("UserProfile/Close");
    }
}
