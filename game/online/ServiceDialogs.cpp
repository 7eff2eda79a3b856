#include "game/online/ServiceDialogs.h"

#include "engine/core/Format.h"
#include "engine/input/Device.h"
#include "game/frame/Console.h"

namespace Game {

FIELDS(SSLErrorController)
HANDLERS(SSLErrorController, OnOkHandler)
FIELDS(SyncronizationDialogContext, LeftText, RightText)
FIELDS(SyncronizationDialogController)

void SSLErrorController::OnOkHandler() {
    constexpr const char* Page = "android.settings.DATE_SETTINGS";
    if (!Device::OpenSettings(Page)) Console::Error(Format("This device has no settings page {0}", Page));
    isWaiting = true;
}

void SSLErrorController::OnPause(bool paused) {
    if (!paused && isWaiting) Close(true);
}

// "06 января 2021 9:05:00", in every language of the game.
static std::string LongDate(DateTime date) {
    static constexpr const char* Months[] = {"января", "февраля", "марта",    "апреля",  "мая",    "июня",
                                             "июля",   "августа", "сентября", "октября", "ноября", "декабря"};
    DateTime::Parts day = date.Calendar();
    int second = static_cast<int>(date.ticks / TimeSpan::PerSecond % 86400);
    return Format("{0:00} {1} {2} {3}:{4:00}:{5:00}", day.day, Months[day.month - 1], day.year, second / 3600,
                  second / 60 % 60, second % 60);
}

void SyncronizationDialogController::Initialize(const std::string& serverDevice, DateTime serverDate,
                                                DateTime localDate) {
    auto context = ContextOf<SyncronizationDialogContext>(Object());
    context->LeftText = Format("LOCAL\n{0}, deviceId {1}", LongDate(localDate), Device::Id());
    context->RightText = Format("SERVER\n{0}, deviceId {1}", LongDate(serverDate), serverDevice);
}

}  // namespace Game
