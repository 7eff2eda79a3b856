#include "tools/common/Keys.h"

#include <gtest/gtest.h>

namespace {

struct Lamp {
    float at = 0, height = 5;
};
READ_OPTIONAL_KEYS(Lamp, at, height)

struct Street {
    std::vector<Lamp> lamps;
};
READ_NEEDED_KEYS(Street, lamps)

}  // namespace

TEST(Keys, WhatIsWrongIsNamed) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"lamps": [{"at": 3}]})", ""},
        {R"({"lamps": [{"at": 3, "hieght": 6}]})", "lamps: unknown key \"hieght\""},
        {R"({"lamps": [{"at": "3"}]})", "lamps: at: "},
        {R"({"lapms": []})", "\"lamps\" is missing"},
    };
    for (auto& [text, expected] : cases) {
        std::string fault;
        try {
            EXPECT_EQ(nlohmann::ordered_json::parse(text).get<Street>().lamps.at(0).height, 5);
        } catch (const std::exception& error) {
            fault = error.what();
        }
        EXPECT_TRUE(fault.starts_with(expected) && fault.empty() == !*expected) << text << ": " << fault;
    }
}
