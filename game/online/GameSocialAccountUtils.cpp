#include "game/online/GameSocialAccountUtils.h"

#include <cctype>

#include "engine/input/Device.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/online/FacebookManager.h"
#include "game/online/GooglePlayGamesManager.h"
#include "game/online/NetworkManager.h"
#include "game/online/OnlineSettings.h"
#include "game/online/OutsideServices.h"
#include "game/rules/SeasonAccounts.h"

namespace Game::GameSocialAccountUtils {

SocialNetworkType Platform() {
    return NetworkManager::IsInstantiated() ? NetworkManager::Instance()->socialPlatform
                                            : SocialNetworkType::GOOGLE_PLAY;
}

bool IsAuthenticated() {
    return Platform() == SocialNetworkType::GOOGLE_PLAY && !GooglePlayGamesManager::AccountId().empty();
}

bool CanSignIn() {
    return OutsideServices::Games->IsAvailable() && Platform() == SocialNetworkType::GOOGLE_PLAY && !IsAuthenticated();
}

bool CanCompete() { return GlobalData::IsDebug || !CanSignIn(); }

void AuthenticateOnLoad(std::function<void(bool)> callback) {
    bool declined = !GlobalData::GameSettings->LastMobileAuthState.value_or(true);
    if (Platform() == SocialNetworkType::GOOGLE_PLAY && !declined)
        GooglePlayGamesManager::Authenticate(callback);
    else
        callback(false);
}

void Authenticate(std::function<void(bool)> callback) {
    if (!IsAuthenticated() && Platform() == SocialNetworkType::GOOGLE_PLAY)
        GooglePlayGamesManager::Authenticate(std::move(callback));
}

void LogOut() {
    if (FacebookManager::IsUserLoggedIn()) FacebookManager::UserLogOut();
    if (IsAuthenticated()) GooglePlayGamesManager::LogOut();
}

void ShowLeaderboards() {
    if (IsAuthenticated()) return OutsideServices::Games->ShowLeaderboards();
    Authenticate([](bool success) {
        if (success) OutsideServices::Games->ShowLeaderboards();
    });
}

void UpdateSocialAccounts(ProfileData& profile) {
    SocialAccountsData& accounts = profile.SocialAccounts;
    if (Platform() == SocialNetworkType::APPLE) accounts.AppleStoreId = GooglePlayGamesManager::AccountId();
    if (Platform() != SocialNetworkType::GOOGLE_PLAY) return;
    if (accounts.GPGsId != GooglePlayGamesManager::AccountId()) {
        accounts.GPGsId = GooglePlayGamesManager::AccountId();
        accounts.GPGsNickname = GooglePlayGamesManager::AccountNickname();
    }
    if (accounts.GPGsId.empty()) accounts.FacebookId.clear();
    UpdateGuestNickname(profile);
}

void UpdateGuestNickname(ProfileData& profile) {
    const SocialAccountsData& accounts = profile.SocialAccounts;
    if (accounts.FacebookId.empty() && accounts.GPGsId.empty()) return;
    const std::string& name = accounts.FacebookId.empty() ? accounts.GPGsNickname : accounts.FacebookNickname;
    if (name.empty() || profile.Nickname == name) return;  // it may still be on its way
    profile.Nickname = name;
    EventManager::DispatchEvent(EventTypeConstants::NICKNAME_CHANGED);
}

bool SetNickname(const std::string& typed) {
    constexpr size_t Shortest = 4, Longest = 12;
    std::string name;
    for (char letter : typed)
        if (std::isalnum(static_cast<unsigned char>(letter)) || letter == '_' || letter == '-') name += letter;
    if (name.size() < Shortest) return false;
    Profile().Nickname = name.substr(0, Longest);
    SeasonAccounts::Renew(User());
    SaveGame();
    EventManager::DispatchEvent(EventTypeConstants::NICKNAME_CHANGED);
    return true;
}

void RequestPublicUserPicture(std::function<void(const Ptr<Texture>&)> callback) {
    const SocialAccountsData& accounts = Profile().SocialAccounts;
    if (!IsAuthenticated()) return callback(nullptr);
    if (GetSecondarySocialType(accounts) != SocialNetworkType::FACEBOOK)
        return OutsideServices::Games->Picture(callback);
    if (FacebookManager::localUserPic) return callback(FacebookManager::localUserPic);
    FacebookManager::UserRequestInfo(accounts.FacebookId, {}, callback);
}

SocialNetworkType GetSecondarySocialType(const SocialAccountsData& accounts) {
    if (!IsAuthenticated()) return SocialNetworkType::NONE;
    bool isBoth = !accounts.GPGsId.empty() && !accounts.FacebookId.empty() && FacebookManager::IsUserLoggedIn();
    return isBoth ? SocialNetworkType::FACEBOOK : SocialNetworkType::GOOGLE_PLAY;
}
std::string GetSecondarySocialId(const SocialAccountsData& accounts) {
    if (!IsAuthenticated() || accounts.GPGsId.empty()) return "";
    return GetSecondarySocialType(accounts) == SocialNetworkType::FACEBOOK ? accounts.FacebookId : accounts.GPGsId;
}

void RequestPublicUserDetails(const SocialAccountsData& accounts, std::function<void(const std::string&)> name,
                              std::function<void(const Ptr<Texture>&)> picture) {
    std::string id = GetSecondarySocialId(accounts);
    if (id.empty()) return picture(nullptr);
    if (GetSecondarySocialType(accounts) == SocialNetworkType::FACEBOOK)
        FacebookManager::UserRequestInfo(id, name, picture);
    else
        OutsideServices::Games->Details(id, name, picture);
}

bool OpenGameStorePage() {
    return (Platform() == SocialNetworkType::GOOGLE_PLAY || Platform() == SocialNetworkType::APPLE) &&
           Device::OpenUrl(OnlineSettings::Get().StorePage);
}

void ReportScoreToLeaderboards(int score) {
    if (!IsAuthenticated()) return;
    OutsideServices::Games->ReportScore(score, [](bool isTaken) {
        Console::Log(std::string("[GooglePlayGamesManager] score reported: ") + (isTaken ? "True" : "False"));
    });
}

}  // namespace Game::GameSocialAccountUtils
