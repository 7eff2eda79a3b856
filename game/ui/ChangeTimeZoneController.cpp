#include "game/ui/ChangeTimeZoneController.h"

#include <cstdlib>

#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"

namespace Game {

FIELDS(ChangeTimeZoneContext, Description)
FIELDS(ChangeTimeZoneController, dropdown)
HANDLERS(ChangeTimeZoneController, OnApplyBtnHandler)
FIELDS(ChangeTimeZoneAlertController, message)

using GlobalSettings::CHANGE_TIME_ZONE_INTERVAL;  // days

bool ChangeTimeZoneController::IsOffered() {
    return GameDateTime::UtcNow() - Profile().UtcOffsetUpdated >= TimeSpan::FromDays(CHANGE_TIME_ZONE_INTERVAL);
}

std::string ChangeTimeZoneController::ToText(TimeSpan utcOffset) {
    int64_t minutes = std::abs(utcOffset.ticks / TimeSpan::PerMinute);
    std::string text = (utcOffset < TimeSpan() ? "UTC-" : "UTC+") + std::to_string(minutes / 60);
    return minutes % 60 ? text + ":" + std::to_string(minutes % 60) : text;
}

static int HoursNow() { return static_cast<int>(GameDateTime::GMToffset().ticks / TimeSpan::PerHour); }

void ChangeTimeZoneController::OnCreated() {
    constexpr int Westernmost = -12, Easternmost = 14;
    ContextOf<ChangeTimeZoneContext>(Object())->Description =
        LocalizationManager::Get("change_gmt_description", CHANGE_TIME_ZONE_INTERVAL);
    for (int hours = Westernmost; hours <= Easternmost; ++hours)
        dropdown->Add(New<ValueOption<int>>(ToText(TimeSpan::FromHours(hours)), hours));
    dropdown->SelectQuietly(HoursNow() - Westernmost);
}

void ChangeTimeZoneController::OnApplyBtnHandler() {
    if (dropdown->Value<int>() == HoursNow()) return Close(false);  // the one change of these days isn't used up
    Profile().UtcOffset = TimeSpan::FromHours(dropdown->Value<int>());
    Profile().UtcOffsetUpdated = GameDateTime::UtcNow();
    SaveGame();
    Close(true);
}

void ChangeTimeZoneAlertController::OnCreated() {
    DateTime changed = GameDateTime::UtcToTimeZone(Profile().UtcOffsetUpdated);
    message->SetText(
        LocalizationManager::Get("change_gmt_alert", CHANGE_TIME_ZONE_INTERVAL, TimeUtils::ToDateString(changed)));
}

}  // namespace Game
