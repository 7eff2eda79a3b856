#include "engine/core/Json.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/core/Errors.h"

using namespace Engine;

namespace {

enum class Season { Summer, Winter };
ENUM(Season)
ENUM_VALUES(Season, Summer, Winter)

struct Year {
    int Count = 0;
    uint64_t Id = 0;
    float Speed = 0;
    std::map<Season, int> Races;
    TYPE(Year)
};
FIELDS(Year, Count, Id, Speed, Races)

TEST(Json, WhatDoesNotFitIsToldWithItsPlace) {
    auto year = FromJson<Year>(R"({"Count": 2.0, "Id": 18446744073709551615, "Races": {"Winter": 3}})");
    EXPECT_EQ(year.Count, 2);
    EXPECT_EQ(year.Id, ~uint64_t{0});
    EXPECT_EQ(year.Races[Season::Winter], 3);
    const std::pair<const char*, const char*> faults[] = {
        {R"({"Count": 18446744073709551615})", ".Count: 18446744073709551615 is no int"},
        {R"({"Count": 2.5})", ".Count: 2.5 is no int"},
        {R"({"Speed": 1e39})", ".Speed: 1e+39 is no float"},
        {R"({"Races": {"Spring": 1}})", ".Races.Spring: \"Spring\" is no value of Season"}};
    for (auto& [text, expected] : faults) {
        try {
            FromJson<Year>(text);
            ADD_FAILURE() << text;
        } catch (const FormatError& error) {
            EXPECT_STREQ(error.what(), expected);
        }
    }
    EXPECT_THROW(FromJson<Year>(R"({"Speed": 1e999})"), FormatError) << "no number can hold it";
    const std::string open(3'000'000, '['), closed(open.size(), ']');
    EXPECT_THROW(FromJson<Year>("{\"Count\": " + open + closed + "}"), FormatError) << "it would take all of the stack";
}

}  // namespace
