#include "game/hub/UserProfileController.h"

#include "engine/input/Device.h"
#include "engine/scene/Loop.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/Storage.h"
#include "game/hub/HubTour.h"
#include "game/online/BankStoreManager.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/GooglePlayGamesManager.h"
#include "game/online/NetworkUtils.h"
#include "game/race/RaceStarter.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/NavigationMarkers.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/start/ApplicationManager.h"
#include "game/ui/ChangeTimeZoneController.h"
#include "game/ui/MenuDialogs.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(UserProfileContext)
FIELDS(UserProfileController, settingsTab, debugTab, debugPrefab, debugParent, settingsTabButton, debugTabButton)
HANDLERS(UserProfileController, OnSettingsTabHandler, OnDebugTabHandler)
FIELDS(UserProfileTabController, levelText, versionText, timeZoneText, flagImage, flagMarker, codeField)
HANDLERS(UserProfileTabController, OnFlagBtnHandler, OnSettingsBtnHandler, OnTimeZoneBtnHandler, OnCodeEntered,
         OnRestoreBtnHandler, OnTutorialBtnHandler, OnTourBtnHandler, OnSaveBtnHandler, OnClearSaveBtnHandler)

static void Show(CanvasGroup& tab, bool visible) {
    tab.SetAlpha(visible ? 1 : 0);
    tab.SetInteractable(visible);
    tab.SetBlocksTouches(visible);
}

void UserProfileController::OnCreated() {
    Show(*settingsTab, false);
    Show(*debugTab, false);
    debugTabButton->SetActive(GlobalData::ShowDebugMenu);
    settingsTabButton->SetActive(GlobalData::ShowDebugMenu);  // there is nothing to choose otherwise
    ShowTab(settingsTab);
}

void UserProfileController::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::CLOSE_ALL_DIALOGS, &DialogController::Terminate);
}
void UserProfileController::OnDisabled() {
    EventManager::DispatchEvent(EventTypeConstants::NAVIGATION_PANEL_CLOSE_CURRENT);
}

void UserProfileController::OnDebugTabHandler() {
    if (debugParent->ChildCount() == 0) Instantiate(debugPrefab, debugParent.Get());
    ShowTab(debugTab);
}

void UserProfileController::ShowTab(Ref<CanvasGroup> tab) {
    if (tab == currentTab) return;
    if (currentTab) Show(*currentTab, false);
    currentTab = tab;
    Show(*tab, true);
}

// ----------------------------------------------------------------------------------------------------- the player

void UserProfileTabController::OnCreated() {
    UpdateLevel();
    versionText->SetText("v" + Device::ApplicationVersion());
    UpdateFlag();
    UpdateTimeZone();
}

void UserProfileTabController::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::AVATAR_CHANGED, &UserProfileTabController::UpdateFlag);
    Listen(EventManager::Instance(), EventTypeConstants::LOCALIZATION_CHANGED, &UserProfileTabController::UpdateLevel);
}

void UserProfileTabController::UpdateLevel() {
    int level = ConfigurationsExtensions::GetLevelCurrent(Profile())->index;
    levelText->SetText(std::to_string(level) + " " + LocalizationManager::Get("level"));
}

void UserProfileTabController::UpdateFlag() {
    flagImage->SetSprite(ResourcesManager::Load<Sprite>("Sprites/Avatars/{0}", Profile().Flag));
    flagMarker->SetActive(NavigationMarkers::IsFlagWaiting(Profile()));
}

void UserProfileTabController::UpdateTimeZone() {
    timeZoneText->SetText(ChangeTimeZoneController::ToText(GameDateTime::GMToffset()));
}

Task<> UserProfileTabController::OnFlagBtnHandler() {
    auto dialog = UiController::Instance()->ShowDialog("Avatars");
    co_await dialog->Wait();
    if (dialog->Result) NetworkUtils::UpdateTopPlayerSeasonRanks();  // others see it there
}
void UserProfileTabController::OnSettingsBtnHandler() { UiController::Instance()->ShowDialog("Settings"); }

Task<> UserProfileTabController::OnTimeZoneBtnHandler() {
    const char* name = ChangeTimeZoneController::IsOffered() ? "ChangeTimeZone" : "Alerts/ChangeTimeZoneAlert";
    auto dialog = UiController::Instance()->ShowDialog(name);
    co_await dialog->Wait();
    UpdateTimeZone();
}

void UserProfileTabController::OnCodeEntered(const std::string& code) {
    if (code.empty()) return;
    if (UserProfileExtensions::CheckCode(User(), code))
        codeField->SetTextQuietly("");
    else
        MenuDialogs::Tell("profile_code_refused");
}

Task<> UserProfileTabController::OnRestoreBtnHandler() {
    BankStoreManager& store = BankStoreManager::Instance();
    store.Open();
    co_await Until([&] { return !store.IsOpening(); });
    MenuDialogs::Tell(store.IsReady() ? "restore_done" : "store_closed");
}

// The first race once more.
void UserProfileTabController::OnTutorialBtnHandler() {
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
    if (!car) return;
    RaceStarter::Start([car] { return RaceGenerators::GenerateRaceTutorial(car); }, SplashScreenType::DEFAULT);
}

void UserProfileTabController::OnTourBtnHandler() {
    if (Profile().TutorialProgress != TutorialStage::COMPLETED) return MenuDialogs::Tell("tour_later");
    if (auto* dialog = FindInParents<UserProfileController>()) dialog->Close(true);  // the tour shows what is below
    HubTour::PlayAll();
}

Task<> UserProfileTabController::OnSaveBtnHandler() {
    auto* splash = SplashScreenController::Instance();
    co_await splash->ShowByType(SplashScreenType::DEFAULT);
    co_await ApplicationManager::Instance()->SaveAndSyncronize();
    co_await splash->Hide();
}

Task<> UserProfileTabController::OnClearSaveBtnHandler() {
    auto question = UiController::Instance()->ShowDialog("ClearSave");
    co_await question->Wait();
    if (!question->Result) co_return;
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    Ptr<UserData> fresh = ApplicationManager::CreateProfile();
    GameSocialAccountUtils::UpdateGuestNickname(*fresh->UserProfileData);
    GlobalData::UserProfile = fresh;
    GooglePlayGamesManager::LogOut();
    GlobalData::ClearSave();
    Loop::Quit();  // saves the fresh profile
}

}  // namespace Game
