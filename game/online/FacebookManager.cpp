#include "game/online/FacebookManager.h"

#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/OutsideServices.h"

namespace Game::FacebookManager {

static void OnFBAuthHandler(const OutsideAccount& account) {
    Console::Log(account.id.empty() ? "[Facebook] User cancelled login" : "[Facebook] local user login success ");
    if (!GlobalData::UserProfile) return;
    ProfileData& profile = *GlobalData::UserProfile->UserProfileData;
    bool changed = account.id.empty() || profile.SocialAccounts.FacebookId != account.id;
    profile.SocialAccounts.FacebookId = account.id;
    profile.SocialAccounts.FacebookNickname = account.nickname;
    GameSocialAccountUtils::UpdateGuestNickname(profile);
    if (changed) EventManager::DispatchEvent(EventTypeConstants::SOCIAL_ACCOUNT_CHANGED);
}

void UserRequestLogin() { OutsideServices::Social->LogIn(OnFBAuthHandler); }

}  // namespace Game::FacebookManager
