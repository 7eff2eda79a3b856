#pragma once

#include "game/frame/Singleton.h"
#include "game/online/OutsideServices.h"

namespace Game {

// Answers every AdsEvent with one AdsCallbackEvent: decides whether an ad is shown at all, and by which network. A
// rewarded video is always asked for; an interstitial comes with every "winsForAds"th request, never to a player who
// has bought something, and has a second chance at the other network.
class AdsManager : public Singleton<AdsManager> {
public:
    int InterstitialCounter = 0;  // shows tried; the networks take turns
    int WinsForAdsCounter = 0;    // requests since the last interstitial

    void OnCreated() override;
    void OnFrame() override;
    TYPE_OF(AdsManager, Component)

private:
    void OnAdsEventHandler(const AdsEvent& event);
    void InvokeInterstitial();
    void Show(bool byOfferWall, AdsType type);
    void CheckCallback(AdsCallbackEventType result, AdsType type);
    void CountRequest();

    Ptr<AdNetwork> asked;  // by the last request
    double askedAt = 0;    // real seconds
    AdsType askedType = AdsType::RewardedVideo;
    int shows = 0;  // an answer to any but the last one comes too late
    bool isWaiting = false;
    bool allowOneMoreTime = false;
};

}  // namespace Game
