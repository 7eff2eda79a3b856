#include "game/debug/TestAccounts.h"

#include "game/frame/Console.h"
#include "game/frame/ResourcesManager.h"
#include "game/online/FacebookManager.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/OutsideServices.h"
#include "game/ui/MessageDialogController.h"
#include "game/ui/UiController.h"

namespace Game {

namespace {

void Note(const std::string& text) {
    Console::Info("<color=#EEEEEE>[TestAccounts]</color> " + text, ConsoleChannelType::Integration);
}

Ptr<Texture> Portrait() { return ResourcesManager::Load<Texture>("Sprites/Avatars/{0}", "avatar_default"); }

class TestGames : public GameServices {
public:
    bool IsAvailable() const override { return true; }
    void SignIn(std::function<void(OutsideAccount)> answer) override {
        Note("sign in");
        answer({"test-games", "FirstAccount"});
    }
    void SignOut() override { Note("sign out"); }
    void Picture(std::function<void(const Ptr<Texture>&)> answer) override { answer(Portrait()); }
    void ReportScore(int score, std::function<void(bool)> answer) override {
        Note("league points: " + std::to_string(score));
        answer(true);
    }
    void ShowLeaderboards() override { Note("leaderboards"); }
};

class TestSocial : public SocialLogin {
public:
    bool IsAvailable() const override { return true; }
    bool IsLoggedIn() const override { return isLoggedIn; }
    void LogIn(std::function<void(OutsideAccount)> answer) override {
        Note("second account: log in");
        isLoggedIn = true;
        answer({"test-social", "SecondName"});
    }
    void LogOut() override {
        Note("second account: log out");
        isLoggedIn = false;
    }
    void Details(const std::string& id, std::function<void(const std::string&)> name,
                 std::function<void(const Ptr<Texture>&)> picture, std::function<void(const std::string&)>) override {
        Note("second account: who is " + id);
        name(id == "test-social" ? "SecondName" : "SomebodyElse");
        picture(Portrait());
    }

private:
    bool isLoggedIn = false;
};

}  // namespace

bool TestAccounts::IsOn() { return Cast<TestGames>(OutsideServices::Games) != nullptr; }

void TestAccounts::Switch() {
    if (IsOn()) {
        GameSocialAccountUtils::LogOut();
        OutsideServices::Games = New<GameServices>();
        OutsideServices::Social = New<SocialLogin>();
        return;
    }
    if (OutsideServices::Games->IsAvailable()) return;  // real ones
    OutsideServices::Games = New<TestGames>();
    OutsideServices::Social = New<TestSocial>();
    GameSocialAccountUtils::Authenticate([](bool) { FacebookManager::UserRequestLogin(); });
}

void TestAccounts::AskAboutAPlayer() {
    auto tell = [](const std::string& name) {
        UiController::Instance()->ShowDialog<MessageDialogController>("Message")->Initialize(name);
    };
    FacebookManager::UserRequestInfo("another-player", tell, {});
}

}  // namespace Game
