#include "game/online/GameSocialAccountUtils.h"

#include "engine/input/Device.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/online/GooglePlayGamesManager.h"
#include "game/online/OnlineSettings.h"
#include "game/online/OutsideServices.h"
#include "game/start/ApplicationManager.h"

namespace Game::GameSocialAccountUtils {

SocialNetworkType Platform() {
    return ApplicationManager::IsInstantiated() ? ApplicationManager::Instance()->socialPlatform
                                                : SocialNetworkType::GOOGLE_PLAY;
}
std::string AccountId, AccountNickname;

bool IsAuthenticated() { return Platform() == SocialNetworkType::GOOGLE_PLAY && !AccountId.empty(); }

void AuthenticateOnLoad(std::function<void(bool)> callback) {
    bool declined = !GlobalData::GameSettings->LastMobileAuthState.value_or(true);
    if (Platform() == SocialNetworkType::GOOGLE_PLAY && !declined)
        GooglePlayGamesManager::Authenticate(callback);
    else
        callback(false);
}

void UpdateSocialAccounts(ProfileData& profile) {
    SocialAccountsData& accounts = profile.SocialAccounts;
    if (Platform() == SocialNetworkType::APPLE) accounts.AppleStoreId = AccountId;
    if (Platform() != SocialNetworkType::GOOGLE_PLAY) return;
    if (accounts.GPGsId != AccountId) {
        accounts.GPGsId = AccountId;
        accounts.GPGsNickname = AccountNickname;
    }
    if (accounts.GPGsId.empty()) accounts.FacebookId.clear();
    UpdateGuestNickname(profile);
}

void UpdateGuestNickname(ProfileData& profile) {
    const SocialAccountsData& accounts = profile.SocialAccounts;
    if (accounts.FacebookId.empty() && accounts.GPGsId.empty()) return;
    const std::string& name = accounts.FacebookId.empty() ? accounts.GPGsNickname : accounts.FacebookNickname;
    if (profile.Nickname == name) return;
    profile.Nickname = name;
    EventManager::DispatchEvent(EventTypeConstants::NICKNAME_CHANGED);
}

void RequestPublicUserPicture(std::function<void(const Ptr<Texture>&)> callback) {
    if (IsAuthenticated())
        OutsideServices::Games->Picture(callback);
    else
        callback(nullptr);
}

std::string GetSecondarySocialId(const SocialAccountsData& accounts) {
    return IsAuthenticated() ? accounts.GPGsId : "";
}

void RequestPublicUserDetails(const SocialAccountsData& accounts, std::function<void(const std::string&)> name,
                              std::function<void(const Ptr<Texture>&)> picture) {
    std::string id = GetSecondarySocialId(accounts);
    if (id.empty())
        picture(nullptr);
    else
        OutsideServices::Games->Details(id, name, picture);
}

bool OpenGameStorePage() {
    return (Platform() == SocialNetworkType::GOOGLE_PLAY || Platform() == SocialNetworkType::APPLE) &&
           Device::OpenUrl(OnlineSettings::Get().StorePage);
}

void ReportScoreToLeaderboards(int score) {
    if (IsAuthenticated()) OutsideServices::Games->ReportScore(score);
}

}  // namespace Game::GameSocialAccountUtils
