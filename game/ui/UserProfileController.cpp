#include "game/ui/UserProfileController.h"

#include <cstdlib>

#include "engine/input/Device.h"
#include "engine/scene/Loop.h"
#include "game/data/ConfigurationsExtensions.h"
#include "game/data/GlobalData.h"
#include "game/data/UserProfileExtensions.h"
#include "game/frame/ApplicationManager.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/GooglePlayGamesManager.h"
#include "game/ui/ChangeTimeZoneController.h"
#include "game/ui/MessageDialogController.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(UserProfileContext)
FIELDS(UserProfileController, settingsTab, debugTab, debugParent, settingsTabButton, debugTabButton)
HANDLERS(UserProfileController, OnSettingsTabHandler, OnDebugTabHandler)
FIELDS(UserProfileTabController, nicknameText, levelText, versionText, timeZoneText, flagImage, codeField)
HANDLERS(UserProfileTabController, OnFlagBtnHandler, OnSettingsBtnHandler, OnTimeZoneBtnHandler, OnCodeEntered,
         OnSaveBtnHandler, OnClearSaveBtnHandler)

static void Show(CanvasGroup& tab, bool visible) {
    tab.SetAlpha(visible ? 1 : 0);
    tab.SetInteractable(visible);
    tab.SetBlocksTouches(visible);
}

void UserProfileController::OnCreated() {
    Show(*settingsTab, false);
    Show(*debugTab, false);
    bool hasDebug = GlobalData::ShowDebugMenu && debugParent->ChildCount() > 0;
    debugTabButton->SetActive(hasDebug);
    settingsTabButton->SetActive(hasDebug);  // there is nothing to choose otherwise
    ShowTab(settingsTab);
}

void UserProfileController::OnDisabled() {
    EventManager::DispatchEvent(EventTypeConstants::NAVIGATION_PANEL_CLOSE_CURRENT);
}

void UserProfileController::ShowTab(Ref<CanvasGroup> tab) {
    if (tab == currentTab) return;
    if (currentTab) Show(*currentTab, false);
    currentTab = tab;
    Show(*tab, true);
}

// ----------------------------------------------------------------------------------------------------- the player

static ProfileData& Profile() { return *GlobalData::UserProfile->UserProfileData; }

void UserProfileTabController::OnCreated() {
    levelText->SetText(std::to_string(ConfigurationsExtensions::GetLevelCurrent(Profile())->index) + " " +
                       LocalizationManager::Get("level"));
    versionText->SetText("v" + Device::ApplicationVersion());
    UpdateFlag();
    UpdateNickname();
    UpdateTimeZone();
}

void UserProfileTabController::OnEnabled() {
    EventManager::AddEventListener(EventTypeConstants::AVATAR_CHANGED, {this, &UserProfileTabController::UpdateFlag});
    EventManager::AddEventListener(EventTypeConstants::NICKNAME_CHANGED,
                                   {this, &UserProfileTabController::UpdateNickname});
}

void UserProfileTabController::OnDisabled() {
    EventManager::RemoveEventListener(EventTypeConstants::AVATAR_CHANGED,
                                      {this, &UserProfileTabController::UpdateFlag});
    EventManager::RemoveEventListener(EventTypeConstants::NICKNAME_CHANGED,
                                      {this, &UserProfileTabController::UpdateNickname});
}

void UserProfileTabController::UpdateFlag() {
    flagImage->SetSprite(ResourcesManager::Load<Sprite>("Sprites/Avatars/{0}", Profile().Flag));
}

void UserProfileTabController::UpdateNickname() { nicknameText->SetText(Profile().Nickname); }

void UserProfileTabController::UpdateTimeZone() {
    timeZoneText->SetText(ChangeTimeZoneController::ToText(GameDateTime::GMToffset()));
}

void UserProfileTabController::OnFlagBtnHandler() { UiController::Instance()->ShowDialog("Avatars"); }
void UserProfileTabController::OnSettingsBtnHandler() { UiController::Instance()->ShowDialog("Settings"); }

Task<> UserProfileTabController::OnTimeZoneBtnHandler() {
    const char* name = ChangeTimeZoneController::IsOffered() ? "ChangeTimeZone" : "Alerts/ChangeTimeZoneAlert";
    auto dialog = UiController::Instance()->ShowDialog(name);
    co_await dialog->Wait();
    UpdateTimeZone();
}

void UserProfileTabController::OnCodeEntered(const std::string& code) {
    if (code.empty()) return;
    if (UserProfileExtensions::CheckCode(*GlobalData::UserProfile, code)) return codeField->SetTextQuietly("");
    UiController::Instance()->ShowDialog<MessageDialogController>("Message")->Initialize(
        LocalizationManager::Get("profile_code_refused"));
}

Task<> UserProfileTabController::OnSaveBtnHandler() {
    auto* splash = SplashScreenController::Instance();
    Started<> shown = splash->ShowByType(SplashScreenType::DEFAULT);
    co_await shown;
    co_await ApplicationManager::Instance()->SaveAndSyncronize();
    Started<> hidden = splash->Hide();
    co_await hidden;
}

Task<> UserProfileTabController::OnClearSaveBtnHandler() {
    auto question = UiController::Instance()->ShowDialog("ClearSave");
    co_await question->Wait();
    if (!question->Result) co_return;
    Started<> shown = SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    co_await shown;
    Ptr<UserData> fresh = ApplicationManager::CreateProfile();
    GameSocialAccountUtils::UpdateGuestNickname(*fresh->UserProfileData);
    GlobalData::UserProfile = fresh;
    GooglePlayGamesManager::LogOut();
    GlobalData::ClearSave();
    Loop::Quit();  // saves the fresh profile
}

}  // namespace Game
