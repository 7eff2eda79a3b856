#include "engine/core/DateTime.h"

#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <ctime>

#include "engine/core/Errors.h"

namespace Engine {

using namespace std::chrono;
static constexpr int64_t UnixStart = 719162 * TimeSpan::PerDay;  // 1970 counted from year 1

TimeSpan TimeSpan::FromSeconds(double seconds) { return {std::llround(seconds * PerSecond)}; }

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
    year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    bool valid = date.ok() && year >= 1 && year <= 9999 && hour >= 0 && hour < 24 && minute >= 0 && minute < 60 &&
                 second >= 0 && second < 60;
    if (!valid) throw FormatError("there is no such date");
    ticks = UnixStart + sys_days(date).time_since_epoch().count() * TimeSpan::PerDay + hour * TimeSpan::PerHour +
            minute * TimeSpan::PerMinute + second * TimeSpan::PerSecond;
}

DateTime DateTime::FromUnix(int64_t seconds) { return DateTime(UnixStart + seconds * TimeSpan::PerSecond); }
int64_t DateTime::UnixSeconds() const { return (ticks - UnixStart) / TimeSpan::PerSecond; }

static TimeSpan ahead;  // of the device's clock

DateTime DateTime::UtcNow() {
    auto since = system_clock::now().time_since_epoch();
    return DateTime(UnixStart + duration_cast<nanoseconds>(since).count() / 100) + ahead;
}
void DateTime::Pretend(DateTime now) { ahead = ahead + (now - UtcNow()); }

TimeSpan DateTime::LocalOffset() {
    std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    return {local.tm_gmtoff * TimeSpan::PerSecond};
}

DateTime::Parts DateTime::Calendar() const {
    sys_days day{days((Date().ticks - UnixStart) / TimeSpan::PerDay)};
    year_month_day date{day};
    auto first = sys_days(date.year() / January / 1);
    return {static_cast<int>(date.year()), static_cast<int>(static_cast<unsigned>(date.month())),
            static_cast<int>(static_cast<unsigned>(date.day())), static_cast<int>((day - first).count()) + 1,
            static_cast<int>(weekday(day).c_encoding())};
}

std::string ToText(const DateTime& date) {
    DateTime::Parts day = date.Calendar();
    int64_t second = date.ticks / TimeSpan::PerSecond % 86400;
    char text[40];
    std::snprintf(text, sizeof text, "%04d-%02d-%02dT%02d:%02d:%02dZ", day.year, day.month, day.day,
                  static_cast<int>(second / 3600), static_cast<int>(second / 60 % 60), static_cast<int>(second % 60));
    return text;
}

// Up to seven digits behind a point, in ticks.
static int64_t Fraction(std::string_view& rest) {
    if (!rest.starts_with('.')) return 0;
    rest.remove_prefix(1);
    int64_t ticks = 0, unit = TimeSpan::PerSecond;
    for (; !rest.empty() && rest[0] >= '0' && rest[0] <= '9'; rest.remove_prefix(1))
        ticks += (rest[0] - '0') * (unit /= 10);
    return ticks;
}

DateTime DateTimeFromText(std::string_view text) {
    int year, month, day, hour = 0, minute = 0, second = 0, length = 0;
    std::string copy(text);
    auto refuse = [&]() -> DateTime { throw FormatError("\"" + copy + "\" is no date"); };
    if (std::sscanf(copy.c_str(), "%4d-%2d-%2d%n", &year, &month, &day, &length) != 3) return refuse();
    std::string_view rest = text.substr(length);
    if (!rest.empty()) {
        if (std::sscanf(copy.c_str() + length, "%*1[T ]%2d:%2d:%2d%n", &hour, &minute, &second, &length) != 3)
            return refuse();
        rest.remove_prefix(length);
    }
    DateTime date = DateTime(year, month, day, hour, minute, second) + TimeSpan{Fraction(rest)};
    if (rest.empty() || rest == "Z") return date;
    int hours, minutes = 0;
    char sign = rest[0];
    if ((sign != '+' && sign != '-') ||
        std::sscanf(std::string(rest.substr(1)).c_str(), "%2d:%2d", &hours, &minutes) < 1)
        return refuse();
    TimeSpan offset{hours * TimeSpan::PerHour + minutes * TimeSpan::PerMinute};
    return sign == '+' ? date - offset : date + offset;
}

std::string ToText(const TimeSpan& span) {
    int64_t left = std::abs(span.ticks), days = left / TimeSpan::PerDay, second = left / TimeSpan::PerSecond % 86400;
    std::string text = span.ticks < 0 ? "-" : "";
    if (days) text += std::to_string(days) + ".";
    char rest[40];
    std::snprintf(rest, sizeof rest, "%02d:%02d:%02d", static_cast<int>(second / 3600),
                  static_cast<int>(second / 60 % 60), static_cast<int>(second % 60));
    text += rest;
    if (int64_t fraction = left % TimeSpan::PerSecond) {
        std::snprintf(rest, sizeof rest, ".%07d", static_cast<int>(fraction));
        text += rest;
    }
    return text;
}

TimeSpan TimeSpanFromText(std::string_view text) {
    std::string copy(text);
    bool negative = copy.starts_with('-');
    const char* rest = copy.c_str() + negative;
    int days = 0, hours, minutes, seconds, length = 0;
    if (std::sscanf(rest, "%d.%d:%n", &days, &hours, &length) == 2 && length)
        rest = std::strchr(rest, '.') + 1;
    else
        days = 0;
    if (std::sscanf(rest, "%2d:%2d:%2d%n", &hours, &minutes, &seconds, &length) != 3)
        throw FormatError("\"" + copy + "\" is no time span");
    std::string_view fraction = rest + length;
    int64_t ticks = days * TimeSpan::PerDay + hours * TimeSpan::PerHour + minutes * TimeSpan::PerMinute +
                    seconds * TimeSpan::PerSecond + Fraction(fraction);
    return {negative ? -ticks : ticks};
}

}  // namespace Engine
