#include "game/online/AdsAlertController.h"

#include "engine/core/Format.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/online/OutsideServices.h"
#include "game/ui/MenuDialogs.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(AdsAlertAlertContext, IsShow, IsError)
FIELDS(AdsAlertController)
HANDLERS(AdsAlertController, OnOkBtnHandler)

void AdsAlertController::Initialize(AdsType type) {
    auto context = ContextOf<AdsAlertAlertContext>(Object());
    context->IsShow = false;
    context->IsError = false;
    EventManager::DispatchEvent(AdsEvent(type));
}

void AdsAlertController::OnEnabled() {
    Listen(EventManager::Instance(), AdsCallbackEvent::ID, &AdsAlertController::OnAdsCallback);
}

void AdsAlertController::OnAdsCallback(const AdsCallbackEvent& event) {
    AdNetwork::Note("[AdsAlertController] AdsCallbackEventType: " + EnumToText(event.AdsCallbackEventType) +
                    ", AdsType: " + EnumToText(event.AdsType));
    Close(event.AdsCallbackEventType == AdsCallbackEventType::Complete);
}

Task<bool> WatchVideo() {
    auto video = UiController::Instance()->ShowDialog<AdsAlertController>("Alerts/AdsAlert");
    video->Initialize(AdsType::RewardedVideo);
    auto result = [&] { return video->Result ? "True" : "False"; };
    Console::Log(Format("AdsAlertController result: {0}", result()));
    co_await video->Wait();
    Console::Log(Format("<b>AdsAlertController</b> result: <b>{0}</b>", result()));
    if (!video->Result) MenuDialogs::Tell("market_no_video");
    co_return video->Result;
}

}  // namespace Game
