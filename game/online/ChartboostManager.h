#pragma once

#include "game/online/OutsideServices.h"

namespace Game {

// Every other interstitial, over the kit of an ad network that keeps its own store of ads.
class ChartboostManager : public AdNetwork {
public:
    explicit ChartboostManager(Ptr<AdKit> kit);
    ~ChartboostManager() override { kit->tell = nullptr; }
    bool IsAvailable() const override { return true; }
    bool IsPlaying() const override { return isPlaying; }
    void Show(AdsType type, std::function<void(AdsCallbackEventType)> answer) override;
    void ToCacheAd(AdsType type) override;
    bool autoCacheVideoAds = true;  // another one as soon as one was shown

private:
    void Hear(AdsType type, AdKit::Notice notice, const std::string& message);
    void Answer(AdsCallbackEventType result);

    Ptr<AdKit> kit;
    bool isCached[2] = {};           // by AdsType
    bool resultRewardVideo = false;  // seen to its end
    bool isPlaying = false;
    std::function<void(AdsCallbackEventType)> waiting;
};

}  // namespace Game
