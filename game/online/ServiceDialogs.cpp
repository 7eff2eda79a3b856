#include "game/online/ServiceDialogs.h"

#include "engine/core/Format.h"
#include "engine/input/Device.h"
#include "game/frame/Console.h"
#include "game/frame/LocalizationManager.h"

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

static std::string LongDate(DateTime date) {
    bool isRussian = LocalizationManager::CurrentLanguage() == LocalizationManager::Russian;
    return Format(isRussian ? "{0:ru dd MMMM yyyy H:mm:ss}" : "{0:dd MMMM yyyy H:mm:ss}", date);
}

void SyncronizationDialogController::Initialize(const std::string& serverDevice, DateTime serverDate,
                                                DateTime localDate) {
    auto context = ContextOf<SyncronizationDialogContext>(Object());
    context->LeftText = Format("LOCAL\n{0}, deviceId {1}", LongDate(localDate), Device::Id());
    context->RightText = Format("SERVER\n{0}, deviceId {1}", LongDate(serverDate), serverDevice);
}

}  // namespace Game
