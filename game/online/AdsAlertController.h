#pragma once

#include "engine/scene/Context.h"
#include "game/frame/AdsEvents.h"
#include "game/ui/DialogController.h"

namespace Game {

class AdsAlertAlertContext : public Context {
public:
    Property<bool> IsShow, IsError;
    TYPE_OF(AdsAlertAlertContext, Context)
};

// Covers the screen while an ad is asked for and shown. Its result tells whether the ad was seen to the end; only then
// is there anything to grant.
class AdsAlertController : public DialogController {
public:
    void Initialize(AdsType type);  // it may be closed already when this returns
    void OnOkBtnHandler() { Close(false); }

    void OnEnabled() override;
    TYPE_OF(AdsAlertController, DialogController)

private:
    void OnAdsCallback(const AdsCallbackEvent& event);
};

// Shows one for a reward. False when it wasn't seen to its end: the player is told then.
Task<bool> WatchVideo();

}  // namespace Game
