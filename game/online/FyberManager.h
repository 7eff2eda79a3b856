#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Task.h"
#include "game/online/OutsideServices.h"

namespace Game {

// Rewarded videos, and every other interstitial, over the kit of an offer wall. It keeps one fetched ad of each kind.
class FyberManager : public AdNetwork {
public:
    explicit FyberManager(Ptr<AdKit> kit, float firstFetchAfter = 10);  // seconds
    ~FyberManager() override;
    bool IsAvailable() const override { return true; }
    bool IsPlaying() const override { return isPlaying; }
    void Show(AdsType type, std::function<void(AdsCallbackEventType)> answer) override;

    int staleVideoTotalHours = 24;  // after which a fetched ad is worth nothing
    bool HasCache(AdsType type) const;
    void ToCacheAd(AdsType type) override;
    void OpenTestScreen() override { kit->OpenTestScreen(); }

private:
    void Hear(AdsType type, AdKit::Notice notice, const std::string& message);
    void Answer(AdsCallbackEventType result);

    struct Fetched {
        bool isThere = false;
        DateTime at;
    };
    Ptr<AdKit> kit;
    Fetched ads[2];  // by AdsType
    std::function<void(AdsCallbackEventType)> waiting;
    bool isPlaying = false;
    Started<> firstFetch;
};

}  // namespace Game
