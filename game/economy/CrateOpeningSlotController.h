#pragma once

#include "engine/core/DateTime.h"
#include "engine/scene/Context.h"
#include "engine/scene/Template.h"
#include "engine/ui/Sprite.h"
#include "game/data/ConfigEconomy.h"
#include "game/data/ProfileEconomy.h"

namespace Game {

class CrateOpeningSlotContext : public Context {
public:
    Property<bool> IsCanStartOpeningProcess;            // no other crate is being opened
    Property<bool> IsVoid, IsClose, IsProcess, IsOpen;  // one of them at a time
    Property<std::string> LeagueTitle, Timer, FullTimerTitle;
    Property<bool> HasLeague;
    Property<int> LeagueNumber;  // 1 is the first one
    Property<Ptr<Sprite>> CrateImage;
    Property<int> OpeningCost;  // gold
    void Show(const Property<bool>& state) {
        for (auto* flag : {&IsVoid, &IsClose, &IsProcess, &IsOpen}) *flag = flag == &state;
    }
    TYPE_OF(CrateOpeningSlotContext, Context)
};

// A timed place of the hub with the crate that waits in it.
class CrateOpeningSlotController : public Component {
public:
    void Initialize(const Ptr<CrateSlotData>& slotData);  // none: the place is empty
    void UpdateContext();
    void UpdateTimer();
    void StartOpening();

    const Ptr<CrateOpeningSlotContext>& GetContext() const { return context; }
    const Ptr<CrateSlotData>& GetData() const { return data; }
    const Ptr<LeagueCratesConfig>& GetConfig() const { return config; }

    void OnClickSlotClose() { ShowInfo(); }
    void OnClickSlotProcess() { ShowInfo(); }
    void OnClickSlotOpen();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(CrateOpeningSlotController, Component)

private:
    void ShowInfo();
    void UpdateCanStart();
    void Finish();
    Ptr<CrateOpeningSlotContext> context;
    Ptr<CrateSlotData> data;
    Ptr<LeagueCratesConfig> config;
    bool isBoosterCrateTime = false;
};

class CrateSlotsPanelContext : public Context {
public:
    Property<bool> IsIdle;  // crates wait, and none of them is being opened
    TYPE_OF(CrateSlotsPanelContext, Context)
};

// The timed places side by side, always as the profile has them.
class CrateSlotsPanel : public Component {
public:
    List<Ref<SceneObject>> cratesPlaces;  // by the index of the slot
    Ptr<Template> slot;                   // of CrateOpeningSlotController
    void ShowSlots();
    void OnEnabled() override;
    TYPE_OF(CrateSlotsPanel, Component)

private:
    void UpdateIdle();
};

}  // namespace Game
