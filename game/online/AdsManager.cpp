#include "game/online/AdsManager.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/rules/ConfigurationsExtensions.h"

namespace Game {

FIELDS(AdsManager)

static void Answer(AdsCallbackEventType result, AdsType type) {
    EventManager::DispatchEvent(AdsCallbackEvent(result, type));
}
static int WinsForAds() { return std::max(ConfigurationsExtensions::GetConstantInt("winsForAds"), 1); }

void AdsManager::OnCreated() {
    Singleton::OnCreated();
    Listen(EventManager::Instance(), AdsEvent::ID, &AdsManager::OnAdsEventHandler);
}

void AdsManager::OnAdsEventHandler(const AdsEvent& event) {
    if (isWaiting) return Answer(AdsCallbackEventType::ErrorRequestFail, event.AdsType);
    allowOneMoreTime = event.AdsType == AdsType::Interstitial;
    if (event.AdsType == AdsType::Interstitial) return InvokeInterstitial();
    AdNetwork::Note("[AdsManager] InvokeRewardedVideo AdsType: <b>" + EnumToText(event.AdsType) + "</b>", Console::Log);
    Show(true, event.AdsType);
}

void AdsManager::InvokeInterstitial() {
    AdNetwork::Note(Format("[AdsManager] WinsForAds counter: <b>{0}/{1}</b> InterstitialCounter: {2}",
                           WinsForAdsCounter + 1, WinsForAds(), InterstitialCounter % 2),
                    Console::Log);
    bool isPaying = Profile().PurchasesAmount > 0;
    if (WinsForAdsCounter >= WinsForAds() - 1 && !isPaying)
        return Show(InterstitialCounter++ % 2 == 0, AdsType::Interstitial);
    CountRequest();
    Answer(AdsCallbackEventType::Skip, AdsType::Interstitial);
}

void AdsManager::Show(bool byOfferWall, AdsType type) {
    isWaiting = true;
    auto answer = [self = Ref<AdsManager>(this), show = ++shows, type](AdsCallbackEventType result) {
        if (self && self->isWaiting && self->shows == show) self->CheckCallback(result, type);
    };
    asked = byOfferWall ? OutsideServices::OfferWall : OutsideServices::Interstitials;
    askedAt = Time::Real();
    askedType = type;
    Ptr<AdNetwork>(asked)->Show(type, answer);
}

// A network that doesn't begin would keep all others from being asked. How long the ad itself lasts is its own matter.
void AdsManager::OnFrame() {
    constexpr double Patience = 15;
    if (isWaiting && !asked->IsPlaying() && Time::Real() - askedAt > Patience)
        CheckCallback(AdsCallbackEventType::ErrorRequestFail, askedType);
}

void AdsManager::CheckCallback(AdsCallbackEventType result, AdsType type) {
    isWaiting = false;
    AdNetwork::Note(Format("[AdsManager] OnAds{0}CallbackHandler: {1}, AdsType: {2}",
                           asked == OutsideServices::OfferWall ? "Fyber" : "Chartboost", EnumToText(result),
                           EnumToText(type)));
    if (result == AdsCallbackEventType::ErrorCache && allowOneMoreTime) {
        allowOneMoreTime = false;
        return InvokeInterstitial();
    }
    if (result == AdsCallbackEventType::Complete) {
        if (type == AdsType::Interstitial) CountRequest();
        AdNetwork::Note(Format("[AdsManager] Now WinsForAdsCounter: <b>{0}</b>", WinsForAdsCounter));
    }
    Answer(result, type);
}

void AdsManager::CountRequest() { WinsForAdsCounter = (WinsForAdsCounter + 1) % WinsForAds(); }

}  // namespace Game
