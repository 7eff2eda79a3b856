#pragma once

#include "engine/scene/Component.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/frame/AdsEvents.h"
#include "game/frame/LogAppEvents.h"
#include "game/rules/ClaimRules.h"

namespace Game {

// Hands what the game reports to the services that count it.
class AnalyticsManager : public Component {
public:
    static std::string EventName(const LogAppBasicEvent& event);  // "FLW_claim_car_03"
    void OnStart() override { Activate(); }
    void OnPause(bool paused) override {
        if (!paused) Activate();
    }
    void OnEnabled() override;
    TYPE_OF(AnalyticsManager, Component)

private:
    void Activate();
    void OnLogApp(const LogAppBasicEvent& event);
    void OnPurchase(const LogAppPurchaseEvent& event);
};

// Reports what follows from events that were made for others.
class TrackingManager : public Component {
public:
    void OnEnabled() override;
    TYPE_OF(TrackingManager, Component)

private:
    void OnResourceChanged(const ProfileResourcesChangedEvent& event);
    void OnClaimCar(const ClaimCarEvent& event);
    void OnAdsCallback(const AdsCallbackEvent& event);
};

}  // namespace Game
