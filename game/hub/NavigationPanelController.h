#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Events.h"
#include "engine/scene/Context.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "game/data/ConfigCars.h"
#include "game/economy/MarketController.h"
#include "game/ui/AboveTabs.h"

namespace Game {

class ProfileResourcesChangedEvent;

class NavigationPanelContext : public Context {
public:
    Property<bool> IsVip;
    Property<bool> RacesMarker, EventsMarker, PlayerProfileMarker, DailyMissionsMarker;
    Property<bool> PlayerAvatarChangeMarker;  // the player still has the first avatar
    Property<bool> CanUpgrade, MarketMark;
    Property<std::string> SilverAmount, GoldAmount;  // in their colours
    Property<int> RatingSeries;                      // nothing counts here: always 0
    Property<std::string> CarsCount, DailyCount;     // "3/12"; the second one is always "0/0"
    Property<int> Experience;                        // the player's level
    Property<float> ExperienceProgress;
    Property<Ptr<Sprite>> Avatar;
    Property<std::string> Name;
    Property<std::string> ProfileTimer;  // until the racing tour ends
    TYPE_OF(NavigationPanelContext, Context)
};

// The tabs of the menu. Each opens its dialog above the current screen, a second press closes it; one is open at a
// time. Other screens steer it with events.
class NavigationPanelController : public Component, public MenuTabs {
public:
    // Shown on the chosen tab. The menu has no tab for events yet.
    Ref<Image> racesButton, eventsButton, carListButton, dailyMissionButton, marketButton, profileButton;
    // Small panels that take turns within their container.
    Ref<RectTransform> garageInfoTrans, dailyInfoTrans, marketInfoTrans, playerInfoTrans;
    List<Ref<RectTransform>> garagePanelsInfo, dailyPanelsInfo, marketPanelsInfo, playerPanelsInfo;
    float speedInfoPanels = 1;    // how much of its height a container folds in a second
    float pauseInfoPanels = 0.5;  // between the rounds, seconds

    void MapButtonHandler();
    void SelectCarButtonHandler();
    void DailyMissionsButtonHandler();
    void ProfileInfoButtonHandler();
    void MarketButtonHandler();
    void OpenMarketAt(MarketControllerTab tab);
    void CloseCurrentDialog();
    void InvalidateSelections();

    Task<> ShowMap();
    Task<> ShowShowcase(Ptr<CarConfig> config);
    Task<> ShowCarUpgrade(Ptr<CarConfig> config, bool canClaim);

    Task<> StartAnimationInfoPanels();
    void ActivateGarageInfoPanels() { ShowNext(garagePanelsInfo, garageCurIndex); }
    void ActivateDailyInfoPanels() { ShowNext(dailyPanelsInfo, dailyCurIndex); }
    void ActivateMarketInfoPanels() { ShowNext(marketPanelsInfo, marketCurIndex); }
    void ActivatePlayerInfoPanels() { ShowNext(playerPanelsInfo, playerCurIndex); }

    void UpdateTimers();
    void UpdateVipStatus();
    void UpdateNickname();
    void UpdateExperience();
    void OnAvatarUpdated();
    void UpdateUpgradeMarker();
    void UpdateMissionsMarker();
    void UpdateMarketsMarker();
    void UpdateRacesMarker();
    void UpdateUserProfileMarker();

    void OnCreated() override;
    void OnEnabled() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDisabled() override;
    TYPE_OF(NavigationPanelController, Component)

private:
    void OnResourcesUpdated(const ProfileResourcesChangedEvent& event);
    void OnMarketEvent(const NavigationPanelMarketEvent& event);
    void OnCarsChanged();
    void OnActiveCarChanged();
    void OnCloseCurrent();
    void OnNewDay();

    bool IsOpen(const std::string& name) const { return IsDialogOpen() && dialogName == name; }
    bool IsDialogOpen() const { return dialog && dialog->IsOpened(); }
    void Press(const std::string& name, const Ref<Image>& highlight, const char* event = nullptr);
    bool Take(const std::string& name, const Hold<DialogController>& opened);
    Task<> WatchDialog(Hold<DialogController> opened);
    SceneObject& OnScreen() const;
    void ShowRacesMarker();

    static void ShowNext(const List<Ref<RectTransform>>& panels, int& index);
    Task<> TurnInfoPanels(Ref<RectTransform> container, void (NavigationPanelController::*showNext)());

    Ptr<NavigationPanelContext> context;
    Ref<DialogController> dialog;  // opened from here
    std::string dialogName;
    int garageCurIndex = 0, dailyCurIndex = 0, marketCurIndex = 0, playerCurIndex = 0;
    bool racesMarker = false;  // a rank's prize waits; the tab shows it while it isn't the chosen one
};

}  // namespace Game
