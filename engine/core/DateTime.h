#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Type.h"

// Dates and spans in steps of 100 ns; dates count from the start of year 1. The zero date stands for "never".
namespace Engine {

struct TimeSpan {
    static constexpr int64_t PerSecond = 10'000'000, PerMinute = 60 * PerSecond, PerHour = 60 * PerMinute,
                             PerDay = 24 * PerHour;
    int64_t ticks = 0;

    static TimeSpan FromSeconds(double seconds);
    static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }
    double TotalSeconds() const { return static_cast<double>(ticks) / PerSecond; }
    double TotalMinutes() const { return TotalSeconds() / 60; }
    double TotalHours() const { return TotalSeconds() / 3600; }
    double TotalDays() const { return TotalSeconds() / 86400; }
    TimeSpan operator+(TimeSpan other) const { return {ticks + other.ticks}; }
    TimeSpan operator-(TimeSpan other) const { return {ticks - other.ticks}; }
    TimeSpan operator-() const { return {-ticks}; }
    auto operator<=>(const TimeSpan&) const = default;
};

struct DateTime {
    int64_t ticks = 0;

    DateTime() = default;
    explicit DateTime(int64_t ticks) : ticks(ticks) {}
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    static DateTime FromUnix(int64_t seconds);
    int64_t UnixSeconds() const;
    static DateTime UtcNow();           // the device's clock
    static void Pretend(DateTime now);  // it goes on from there, for this program only
    static TimeSpan LocalOffset();      // of the device's time zone, now
    DateTime Date() const { return DateTime(ticks - ticks % TimeSpan::PerDay); }
    DateTime WholeSeconds() const { return DateTime(ticks - ticks % TimeSpan::PerSecond); }
    int Hour() const { return static_cast<int>(ticks / TimeSpan::PerHour % 24); }
    struct Parts {
        int year, month, day;  // month and day from 1
        int dayOfYear;         // 1..366
        int dayOfWeek;         // 0 = Sunday
    };
    Parts Calendar() const;
    DateTime operator+(TimeSpan span) const { return DateTime(ticks + span.ticks); }
    DateTime operator-(TimeSpan span) const { return DateTime(ticks - span.ticks); }
    TimeSpan operator-(DateTime other) const { return {ticks - other.ticks}; }
    auto operator<=>(const DateTime&) const = default;
};

std::string ToText(const DateTime& date);          // 2020-09-13T12:26:40Z
DateTime DateTimeFromText(std::string_view text);  // also with a fraction or an offset; without one it is UTC
std::string ToText(const TimeSpan& span);          // [-][d.]hh:mm:ss[.fffffff]
TimeSpan TimeSpanFromText(std::string_view text);

template <>
struct TypeOf<DateTime> : TextType<DateTime, ToText, DateTimeFromText> {};
template <>
struct TypeOf<TimeSpan> : TextType<TimeSpan, ToText, TimeSpanFromText> {};

}  // namespace Engine
