#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Context.h"
#include "engine/ui/InputField.h"
#include "game/ui/DialogController.h"

namespace Game {

class SocialPlatformContext : public Context {
public:
    Property<bool> IsLogIn, IsLogOut;                  // which button the game services have; none without them
    Property<bool> IsFacebookLogIn, IsFacebookLogOut;  // the same of the second provider
    Property<bool> CanEdit{true};                      // the name: an account brings its own
    Property<Ptr<Texture>> Avatar;
    TYPE_OF(SocialPlatformContext, Context)
};

// The player's name and his accounts, on his own page.
class SocialPlatformController : public Component {
public:
    Ref<InputField> nickname;
    void InvalidateUi();
    void Authenticate();
    Task<> LogOut();
    void OnFacebookLogIn();
    void OnFacebookLogOut();
    void NicknameTextEditEnded(const std::string& typed);
    void OnEnabled() override;
    TYPE_OF(SocialPlatformController, Component)

private:
    void ShowNickname();
};

// Opens where a player has to sign in first.
class SocialLogInAlertController : public DialogController {
public:
    void OnClickLogIn();
    TYPE_OF(SocialLogInAlertController, DialogController)
};

class SocialAuthFailedContext : public Context {
public:
    Property<std::string> Uid;
    TYPE_OF(SocialAuthFailedContext, Context)
};

class SocialAuthFailedController : public DialogController {
public:
    void Initialize(const std::string& uid);
    void OnClickRefresh() { Close(true); }
    TYPE_OF(SocialAuthFailedController, DialogController)
};

}  // namespace Game
