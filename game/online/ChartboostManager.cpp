#include "game/online/ChartboostManager.h"

#include <utility>

namespace Game {

ChartboostManager::ChartboostManager(Ptr<AdKit> of) : kit(std::move(of)) {
    kit->tell = [this](AdsType type, AdKit::Notice notice, const std::string& message) { Hear(type, notice, message); };
    Note(std::string("[Chartboost] isInitialized: <b>") + (kit->IsInitialized() ? "True" : "False") + "</b>");
    kit->Fetch(AdsType::Interstitial);
}

void ChartboostManager::Show(AdsType type, std::function<void(AdsCallbackEventType)> answer) {
    Note("[Chartboost]. Call: <b>" + EnumToText(type) + "</b>");
    bool& cached = isCached[static_cast<int>(type)];
    if (!std::exchange(cached, false)) {
        answer(AdsCallbackEventType::ErrorCache);
        return kit->Fetch(type);
    }
    resultRewardVideo = false;
    waiting = std::move(answer);
    isPlaying = true;
    kit->Start(type);
}

void ChartboostManager::ToCacheAd(AdsType type) {
    if (!isCached[static_cast<int>(type)]) kit->Fetch(type);
}

// An ad may be closed and clicked: the first outcome counts.
void ChartboostManager::Answer(AdsCallbackEventType result) {
    isPlaying = false;
    if (auto answer = std::exchange(waiting, nullptr)) answer(result);
}

void ChartboostManager::Hear(AdsType type, AdKit::Notice notice, const std::string& message) {
    using enum AdsCallbackEventType;
    Note("[Chartboost] " + EnumToText(type) + " " + EnumToText(notice) + " " + message, Console::Log);
    switch (notice) {
        case AdKit::Notice::Fetched: isCached[static_cast<int>(type)] = true; break;
        case AdKit::Notice::NotFetched: Answer(ErrorAdNotAvailable); break;
        case AdKit::Notice::Completed: resultRewardVideo = true; break;
        case AdKit::Notice::Clicked: Answer(Complete); break;
        case AdKit::Notice::Fault: Answer(ErrorNativeException); break;
        case AdKit::Notice::Closed:
            Answer(type == AdsType::Interstitial || resultRewardVideo ? Complete : ErrorPlayVideo);
            if (autoCacheVideoAds) ToCacheAd(type);
            break;
    }
}

}  // namespace Game
