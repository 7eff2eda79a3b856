#include "game/online/FyberManager.h"

#include "engine/core/Format.h"
#include "engine/core/Task.h"

namespace Game {

static std::string Line(AdsType type, AdKit::Notice notice, const std::string& message) {
    using enum AdKit::Notice;
    const std::string kind = EnumToText(type);
    if (notice == Fetched)
        return Format("{0}Ad cached: <b>{1:MM/dd/yyyy HH:mm}</b>", kind, DateTime::UtcNow() + DateTime::LocalOffset());
    if (notice == NotFetched && message.empty()) return Format("AdNotAvailable <b>{0}</b>", kind);
    if (notice == NotFetched) return "OnRequestFail: " + message;
    if (notice == Closed) return Format("Ad finished with result: <b>{0}</b> and message: <b>{1}</b>", kind, message);
    return message;
}

static Task<> FetchLater(FyberManager* network, float seconds) {
    co_await Seconds(seconds);
    network->ToCacheAd(AdsType::RewardedVideo);
}

FyberManager::FyberManager(Ptr<AdKit> of, float firstFetchAfter) : kit(std::move(of)) {
    kit->tell = [this](AdsType type, AdKit::Notice notice, const std::string& message) { Hear(type, notice, message); };
    firstFetch = Tasks::StartFree(FetchLater(this, firstFetchAfter));
}
FyberManager::~FyberManager() {
    firstFetch.Stop();
    kit->tell = nullptr;
}

bool FyberManager::HasCache(AdsType type) const {
    const Fetched& ad = ads[static_cast<int>(type)];
    return ad.isThere && (DateTime::UtcNow() - ad.at).TotalHours() < staleVideoTotalHours;
}

void FyberManager::ToCacheAd(AdsType type) {
    if (!HasCache(type)) kit->Fetch(type);
}

void FyberManager::Show(AdsType type, std::function<void(AdsCallbackEventType)> answer) {
    Note("[Fyber]. Call: <b>" + EnumToText(type) + "</b>");
    if (!HasCache(type)) {
        answer(AdsCallbackEventType::ErrorCache);
        return ToCacheAd(type);
    }
    ads[static_cast<int>(type)].isThere = false;
    waiting = std::move(answer);
    isPlaying = true;
    kit->Start(type);
}

void FyberManager::Answer(AdsCallbackEventType result) {
    isPlaying = false;
    if (auto answer = std::exchange(waiting, nullptr)) answer(result);
}

void FyberManager::Hear(AdsType type, AdKit::Notice notice, const std::string& message) {
    using enum AdKit::Notice;
    if (notice == Completed) return;  // it tells the same when it is closed
    auto& log = notice == Fault ? Console::Error : notice == NotFetched ? Console::Warning : Console::Info;
    Note("[Fyber] " + Line(type, notice, message), log);
    if (notice == Fetched) ads[static_cast<int>(type)] = {true, DateTime::UtcNow()};
    if (notice == NotFetched && message.empty()) ads[static_cast<int>(type)] = {};  // a failed request takes none away
    if (notice == Fault) Answer(AdsCallbackEventType::ErrorNativeException);
    if (notice != Closed) return;
    bool isVideo = type == AdsType::RewardedVideo;
    if (isVideo ? message == "CLOSE_FINISHED" : message == "ReasonUserClickedOnAd" || message == "ReasonUserClosedAd")
        Answer(AdsCallbackEventType::Complete);
    else if (isVideo && message == "CLOSE_ABORTED")
        Answer(AdsCallbackEventType::ErrorPlayVideo);
    else
        Answer(AdsCallbackEventType::ErrorUnknown);
    ToCacheAd(AdsType::RewardedVideo);
}

}  // namespace Game
