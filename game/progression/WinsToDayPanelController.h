#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/Game.h"

namespace Game {

class WinsToDayPanelContext : public Context {
public:
    Property<float> Progress;
    Property<std::string> ProgressTitle;  // "3/10"
    Property<Ptr<Sprite>> CrateIcon;
    Property<std::string> LeagueTitle;
    Property<bool> IsShowMarker;           // the crate can be claimed
    Property<bool> IsEventFinish, IsOpen;  // it was, and the next one starts later; or wins count
    Property<std::string> EventTimer;
    TYPE_OF(WinsToDayPanelContext, Context)
};

// The crown crate of the hub, for so many wins a day.
class WinsToDayPanelController : public Component {
public:
    void OnClickCrate();
    void UpdateContext();
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(WinsToDayPanelController, Component)

private:
    void UpdateTimer();
    Ptr<WinsToDayPanelContext> context;
};

}  // namespace Game
