#include "engine/core/Format.h"

#include <gtest/gtest.h>

#include "engine/core/DateTime.h"
#include "engine/core/Errors.h"

using namespace Engine;

TEST(Format, GivesEveryFormThatTextsUse) {
    EXPECT_EQ(Format("{0} of {1}", 3, "five"), "3 of five");
    EXPECT_EQ(Format("{0:00}:{1:00}:{2:00}", 26, 5, 7), "26:05:07");
    EXPECT_EQ(Format("{0:D} {0:D2} {1:X2}", 7, 255), "7 07 FF");
    EXPECT_EQ(Format("{0:0} {0:0.0} {0:f2} {0:F3} {1:N0}", 2.5f, 1234567), "2 2.5 2.50 2.500 1,234,567");
    EXPECT_EQ(Format("{0:0} {1:0.##} {2}", -0.2f, 1.5, 0.1f), "0 1.5 0.1");
    EXPECT_EQ(Format("{0:+} {1:+} {2:+} {3:+F1}", 5, -5, 0, -0.25f), "+5 −5 0 −0.2");
    EXPECT_EQ(Format("{0:dd.MM} {0:dd MMMM yyyy H:mm:ss}", DateTime(2026, 3, 9, 4, 5, 6)),
              "09.03 09 March 2026 4:05:06");
    EXPECT_EQ(Format("{0:ru dd MMMM}", DateTime(2026, 3, 9)), "09 марта");
    EXPECT_EQ(Format("{{{0}}}", 1), "{1}");
    EXPECT_THROW(Format("{1}", 1), FormatError);
    EXPECT_THROW(Format("{0:Q}", 1), FormatError);
    EXPECT_THROW(Format("{0", 1), FormatError);
}
