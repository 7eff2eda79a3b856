#include "game/online/SocialPlatformController.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/Storage.h"
#include "game/online/FacebookManager.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/NetworkUtils.h"
#include "game/online/OutsideServices.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

using namespace GameSocialAccountUtils;

FIELDS(SocialPlatformContext, IsLogIn, IsLogOut, IsFacebookLogIn, IsFacebookLogOut, CanEdit, Avatar)
FIELDS(SocialPlatformController, nickname)
HANDLERS(SocialPlatformController, Authenticate, LogOut, OnFacebookLogIn, OnFacebookLogOut, NicknameTextEditEnded)
FIELDS(SocialLogInAlertController)
HANDLERS(SocialLogInAlertController, OnClickLogIn)
FIELDS(SocialAuthFailedContext, Uid)
FIELDS(SocialAuthFailedController)
HANDLERS(SocialAuthFailedController, OnClickRefresh)

void SocialPlatformController::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::SOCIAL_ACCOUNT_CHANGED,
           &SocialPlatformController::InvalidateUi);
    Listen(EventManager::Instance(), EventTypeConstants::AVATAR_CHANGED, &SocialPlatformController::InvalidateUi);
    Listen(EventManager::Instance(), EventTypeConstants::NICKNAME_CHANGED, &SocialPlatformController::ShowNickname);
    InvalidateUi();
}

void SocialPlatformController::ShowNickname() { nickname->SetTextQuietly(Profile().Nickname); }

void SocialPlatformController::InvalidateUi() {
    UpdateSocialAccounts(Profile());
    auto context = ContextOf<SocialPlatformContext>(Object());
    bool hasSocial = OutsideServices::Social->IsAvailable();
    context->IsLogIn = CanSignIn();
    context->IsLogOut = IsAuthenticated();
    context->IsFacebookLogIn = hasSocial && !FacebookManager::IsUserLoggedIn();
    context->IsFacebookLogOut = hasSocial && FacebookManager::IsUserLoggedIn();
    context->CanEdit = !IsAuthenticated();
    nickname->SetInteractable(!IsAuthenticated());
    auto show = [context](const Ptr<Texture>& picture) {
        context->Avatar = picture ? picture : ResourcesManager::Load<Texture>("Sprites/Avatars/{0}", "avatar_default");
    };
    RequestPublicUserPicture(show);
    ShowNickname();
}

void SocialPlatformController::Authenticate() {
    GameSocialAccountUtils::Authenticate([self = Ref(this)](bool success) {
        if (success && self) self->InvalidateUi();
    });
}

Task<> SocialPlatformController::LogOut() {
    auto* splash = SplashScreenController::Instance();
    co_await splash->ShowByType(SplashScreenType::DEFAULT);
    co_await GlobalData::SaveProfileAsync();
    GameSocialAccountUtils::LogOut();
    co_await splash->Hide();
}

void SocialPlatformController::OnFacebookLogIn() {
    if (!FacebookManager::IsUserLoggedIn()) FacebookManager::UserRequestLogin();
}
void SocialPlatformController::OnFacebookLogOut() {
    if (FacebookManager::IsUserLoggedIn()) FacebookManager::UserLogOut();
}

void SocialPlatformController::NicknameTextEditEnded(const std::string& typed) {
    if (typed == Profile().Nickname) return;
    if (SetNickname(typed)) return NetworkUtils::UpdateTopPlayerSeasonRanks();
    UiController::Instance()->ShowDialog("Alerts/InvalidNicknameAlert");
    ShowNickname();
}

void SocialLogInAlertController::OnClickLogIn() {
    GameSocialAccountUtils::Authenticate([self = Ref(this)](bool success) {
        if (success && self) self->Close(true);
    });
}

void SocialAuthFailedController::Initialize(const std::string& uid) {
    ContextOf<SocialAuthFailedContext>(Object())->Uid = "Username: " + uid;
}

}  // namespace Game
