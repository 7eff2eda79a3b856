#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

#include "engine/core/DateTime.h"
#include "engine/core/Errors.h"

using namespace Engine;

TEST(DateTime, DatesAreWrittenInUtcAndReadWithAnyZone) {
    DateTime date(2020, 9, 13, 12, 26, 40);
    EXPECT_EQ(ToText(date + TimeSpan{1234567}), "2020-09-13T12:26:40Z");
    for (const char* text : {"2020-09-13T12:26:40Z", "2020-09-13T12:26:40", "2020-09-13 12:26:40",
                             "2020-09-13T15:26:40+03:00", "2020-09-13T07:56:40-04:30"})
        EXPECT_EQ(DateTimeFromText(text), date) << text;
    EXPECT_EQ(DateTimeFromText("2020-09-13T12:26:40.5Z") - date, TimeSpan::FromSeconds(0.5));
    EXPECT_EQ(ToText(DateTime()), "0001-01-01T00:00:00Z");
    EXPECT_EQ(DateTimeFromText("0001-01-01T00:00:00Z"), DateTime());
    for (const char* text :
         {"", "soon", "2020-13-01", "2021-02-29T00:00:00Z", "2020-09-13T24:00:00Z", "2020-09-13T12:26:40X"})
        EXPECT_THROW(DateTimeFromText(text), FormatError) << text;
}

TEST(DateTime, ClocksInTheEastAreAhead) {
    setenv("TZ", "<+03>-3", 1);
    tzset();
    EXPECT_EQ(DateTime::LocalOffset().TotalHours(), 3);
    unsetenv("TZ");
    tzset();
}

TEST(DateTime, SpansHaveDaysAndFractionsOnlyWhenNeeded) {
    struct {
        TimeSpan span;
        const char* text;
    } cases[] = {{TimeSpan::FromHours(3), "03:00:00"},        {TimeSpan::FromDays(1.5), "1.12:00:00"},
                 {-TimeSpan::FromMinutes(90), "-01:30:00"},   {TimeSpan{25}, "00:00:00.0000025"},
                 {TimeSpan::FromDays(-400), "-400.00:00:00"}, {TimeSpan{}, "00:00:00"}};
    for (auto& [span, text] : cases) {
        EXPECT_EQ(ToText(span), text);
        EXPECT_EQ(TimeSpanFromText(text), span) << text;
    }
    EXPECT_THROW(TimeSpanFromText("three hours"), FormatError);
}
