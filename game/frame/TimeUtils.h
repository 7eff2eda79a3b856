#pragma once

#include <string>

#include "engine/core/DateTime.h"
#include "game/Game.h"

// Times as the player reads them.
namespace Game::TimeUtils {

enum class TimerFormat { HMS, MS };

int CompareToInUtc(DateTime time, DateTime other);                                // -1, 0 or 1
std::string ToTimerString(TimeSpan span, TimerFormat format = TimerFormat::HMS);  // "26:05:07" or "62:03"
// The two largest units that say something, in the player's language: "1d 2h", "5m 3s". Hours and minutes stand alone
// when nothing follows.
std::string ToLowString(TimeSpan span);
std::string GetLowFormatStr(TimeSpan span);  // the same with numbers for days {0}, hours, minutes and seconds {3}
std::string ToDateString(DateTime day);      // "05/06/2026", in Russian "05.06.2026"

}  // namespace Game::TimeUtils
