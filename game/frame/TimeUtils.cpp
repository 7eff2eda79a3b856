#include "game/frame/TimeUtils.h"

#include "game/frame/LocalizationManager.h"

namespace Game::TimeUtils {

int CompareToInUtc(DateTime time, DateTime other) { return time < other ? -1 : time > other; }

std::string ToTimerString(TimeSpan span, TimerFormat format) {
    int64_t hours = span.ticks / TimeSpan::PerHour, minutes = span.ticks / TimeSpan::PerMinute;
    int64_t seconds = span.ticks / TimeSpan::PerSecond % 60;
    switch (format) {
        case TimerFormat::HMS: return Format("{0:00}:{1:00}:{2:00}", hours, minutes % 60, seconds);
        case TimerFormat::MS: return Format("{0:00}:{1:00}", minutes, seconds);
    }
    return "";
}

std::string GetLowFormatStr(TimeSpan span) {
    static constexpr struct {
        const char* place;
        const char* unit;
        int64_t ticks;
        bool showsZeroBelow;
    } Units[] = {{"{0:D}", "day", TimeSpan::PerDay, true},
                 {"{1:D}", "hour", TimeSpan::PerHour, false},
                 {"{2:D}", "minute", TimeSpan::PerMinute, false},
                 {"{3:D}", "second", TimeSpan::PerSecond, false}};
    auto part = [](const auto& unit) { return unit.place + LocalizationManager::Get(unit.unit); };
    for (int i = 0; i < 3; ++i) {
        const auto &unit = Units[i], &below = Units[i + 1];
        if (span.ticks < unit.ticks) continue;
        bool isAlone = unit.showsZeroBelow ? span.ticks == unit.ticks : span.ticks % unit.ticks < below.ticks;
        return isAlone ? part(unit) : part(unit) + " " + part(below);
    }
    return part(Units[3]);
}

std::string ToLowString(TimeSpan span) {
    int64_t seconds = span.ticks / TimeSpan::PerSecond;
    return Format(GetLowFormatStr(span), seconds / 86400, seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
}

std::string ToDateString(DateTime day) {
    auto date = day.Calendar();
    bool isRussian = LocalizationManager::CurrentLanguage() == LocalizationManager::Russian;
    return Format(isRussian ? "{0:00}.{1:00}.{2}" : "{0:00}/{1:00}/{2}", date.day, date.month, date.year);
}

}  // namespace Game::TimeUtils
