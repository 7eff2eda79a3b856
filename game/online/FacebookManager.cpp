#include "game/online/FacebookManager.h"

#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/OutsideServices.h"

namespace Game::FacebookManager {

Ptr<Texture> localUserPic;

static void Forget() {
    localUserPic = nullptr;
    if (GlobalData::UserProfile) Profile().SocialAccounts.FacebookId.clear();
    EventManager::DispatchEvent(EventTypeConstants::SOCIAL_ACCOUNT_CHANGED);
}

static void OnFBAuthHandler(const OutsideAccount& account) {
    Console::Log(account.id.empty() ? "[Facebook] User cancelled login" : "[Facebook] local user login success ");
    if (account.id.empty()) return Forget();
    if (!GlobalData::UserProfile) return;
    SocialAccountsData& accounts = Profile().SocialAccounts;
    bool changed = accounts.FacebookId != account.id;
    accounts.FacebookId = account.id;
    accounts.FacebookNickname = account.nickname;
    // Who isn't signed in to the game services doesn't keep it, and keeps his own name.
    if (changed) EventManager::DispatchEvent(EventTypeConstants::SOCIAL_ACCOUNT_CHANGED);
    GameSocialAccountUtils::UpdateGuestNickname(Profile());
    UserRequestInfo(account.id, {}, {});
}

bool IsUserLoggedIn() { return OutsideServices::Social->IsLoggedIn(); }
void UserRequestLogin() { OutsideServices::Social->LogIn(OnFBAuthHandler); }
void UserLogOut() {
    OutsideServices::Social->LogOut();
    Forget();
}

void UserRequestInfo(const std::string& userId, std::function<void(const std::string&)> name,
                     std::function<void(const Ptr<Texture>&)> picture) {
    if (userId.empty()) return;
    auto isOwn = [userId] { return GlobalData::UserProfile && Profile().SocialAccounts.FacebookId == userId; };
    auto onName = [=](const std::string& text) {
        Console::Log("[Facebook] request details success ");
        if (name) name(text);
        if (!isOwn()) return;
        Profile().SocialAccounts.FacebookNickname = text;
        GameSocialAccountUtils::UpdateGuestNickname(Profile());
    };
    auto onPicture = [=](const Ptr<Texture>& image) {
        if (picture) picture(image);
        if (!image) return;  // the one that is there stays
        if (isOwn()) localUserPic = image;
        Console::Log("[Facebook] request picture success " + std::to_string(image->Width()));
    };
    auto onError = [](const std::string& reason) { Console::Log("[Facebook] request details error " + reason); };
    OutsideServices::Social->Details(userId, onName, onPicture, onError);
}

}  // namespace Game::FacebookManager
