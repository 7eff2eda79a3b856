#include "game/debug/WorkbenchTools.h"

#include "game/camera/CameraDefault.h"
#include "game/data/GlobalData.h"
#include "game/debug/DebugTools.h"
#include "game/debug/FirstPersonCamera.h"
#include "game/debug/HUDFPS.h"
#include "game/debug/PrerenderPanelController.h"
#include "game/debug/Surroundings.h"
#include "game/debug/TestAccounts.h"
#include "game/debug/TrajectoryProjector.h"
#include "game/economy/MarketHints.h"
#include "game/frame/GameDateTime.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/ServiceDialogs.h"
#include "game/online/SocialPlatformController.h"
#include "game/race/RaceController.h"
#include "game/race/StartLightsDialog.h"
#include "game/ui/UiController.h"

namespace Game {

namespace {

bool IsInHub() {
    auto* screen = UiController::Instance()->GetCurrentScreen();
    // It rests while a stage of another tool is open.
    return screen && screen->Type == ScreenType::Map && screen->IsInit() && screen->Object().IsActive();
}

bool IsRacing() { return RaceController::IsInstantiated() && RaceController::Instance()->PlayerCar(); }

template <class T = DialogController>
Hold<T> Show(const char* dialog) {
    return UiController::Instance()->ShowDialog<T>(dialog);
}
// Above the screens, which rest meanwhile.
void ShowStage(const char* dialog) {
    UiController::Instance()->ShowDialog(dialog, *UiController::Instance()->AlwaysOverlayCanvas);
}

constexpr WorkbenchTool Tools[] = {
    {"workbench_race", [] { UiController::Instance()->ShowScreen(ScreenType::DebugTrack); }, IsInHub},
    {"workbench_benchmark", [] { UiController::Instance()->ShowScreen(ScreenType::Benchmark); }, IsInHub},
    {"workbench_donuts", [] { UiController::Instance()->ShowScreen(ScreenType::CarSelectionDonuts); }, IsInHub},
    {"workbench_prerender", PrerenderPanelController::Open, IsInHub},
    {"workbench_frame_rate", HUDFPS::Switch, {}, [] { return HUDFPS::Shown() != nullptr; }},
    {"workbench_camera", FirstPersonCamera::Switch, {}, [] { return FirstPersonCamera::Flying() != nullptr; }},
    {"workbench_win", [] { DebugTools::EndRace(true); }, IsInHub},
    {"workbench_lose", [] { DebugTools::EndRace(false); }, IsInHub},
    {"workbench_notifications", DebugTools::SendNotifications},
    {"workbench_duel", DebugTools::StartDuel, IsInHub},
    {"workbench_tutorial", DebugTools::ShowHint, IsRacing},
    {"workbench_chests", [] { ShowStage("CratesStage"); }, IsInHub},
    {"workbench_event_car", [] { ShowStage("EventCar"); }, IsInHub},
    {"workbench_engine", [] { Show("EngineSounds"); }},
    {"workbench_crown", DebugTools::ShowCrownCrates, IsInHub},
    {"workbench_false_start", DebugTools::FalseStart, [] { return Scenes::FindFirst<StartLightsDialog>() != nullptr; }},
    {"workbench_replay", DebugTools::SaveReplay,
     [] { return RaceController::IsInstantiated() && !RaceController::Instance()->RaceActionRecords.empty(); }},
    {"workbench_server", DebugTools::ShowServerId},
    {"workbench_lanes", TrajectoryProjector::Switch, IsRacing, [] { return TrajectoryProjector::Shown() != nullptr; }},
    {"workbench_orbit", CameraDefault::Switch, {}, [] { return CameraDefault::Shown() != nullptr; }},
    {"workbench_surroundings", Surroundings::Save},
    {"workbench_widgets", [] { Show("Widgets"); }},
    {"friend_delete_title", [] { Show("FriendDelete"); }},
    {"settings_debug_log", DebugTools::ShowFullLog},
    {"workbench_accounts", TestAccounts::Switch, {}, TestAccounts::IsOn},
    {"workbench_ask", TestAccounts::AskAboutAPlayer, TestAccounts::IsOn},
    {"workbench_leaderboards", GameSocialAccountUtils::ShowLeaderboards, TestAccounts::IsOn},
    {"sign_in", [] { Show("Alerts/SocialLogInAlert"); }, TestAccounts::IsOn},
    {"sign_in_failed",
     [] {
         const std::string& id = Profile().IdRelease;
         Show<SocialAuthFailedController>("SocialAuthFailed")->Initialize(id);
     }},
    {"workbench_clock", [] { Show("SSLError"); }},
    {"sync_title",
     [] {
         DateTime now = GameDateTime::UtcNow();
         Show<SyncronizationDialogController>("Syncronization")
             ->Initialize("a phone", now, now - TimeSpan::FromDays(3));
     }},
    {"disable_ads", [] { Show("DisableAds"); }},
    {"alert_market_title", [] { Show("Alerts/SuggestMarketAlert"); }, IsInHub},
    {"buy_title", [] { Show<BuyDialogController>("BuyDialog")->Initialize(120); }},
    {"wins_succession", [] { Show("Alerts/WinsSuccessionAlert"); }},
};

}  // namespace

std::span<const WorkbenchTool> WorkbenchTools() { return Tools; }

}  // namespace Game
