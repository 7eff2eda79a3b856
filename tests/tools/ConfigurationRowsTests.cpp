#include <gtest/gtest.h>

#include "tools/configuration/Rows.h"

using Configuration::ExpandRow;

static std::string Expanded(const char* row, const char* templates = "{}") {
    using Configuration::Json;
    std::string text;
    for (const Json& made : ExpandRow(Json::parse(row), Json::parse(templates))) text += made.dump();
    return text;
}

TEST(ConfigurationRows, EveryFormMakesWhatTheReadmeSays) {
    struct {
        const char *row, *rows;
    } cases[] = {
        {R"({"id": "a", "n": [1, 2.5, true]})", R"({"id":"a","n":[1,2.5,true]})"},
        {R"({"for": {"l": 2, "t": ["x", "y"]}, "id": "{t}_{l}", "l": "{l}"})",
         R"({"id":"x_0","l":0}{"id":"y_0","l":0}{"id":"x_1","l":1}{"id":"y_1","l":1})"},
        {R"({"_p": [3], "m": [1, 2], "s": {"join": ["{m}", "{_p}"]}})", R"({"m":[1,2],"s":[1,2,3]})"},
        {R"({"t": "x", "v": {"by": "t", "x": 3, "else": 4}, "w": {"by": "t", "y": 3, "else": "{t}"}})",
         R"({"t":"x","v":3,"w":"x"})"},
        {R"({"for": {"l": 3}, "v": {"first": 100, "times": 1.2, "plus": 5, "at": "l"}})",
         R"({"v":100}{"v":125}{"v":155})"},
        {R"({"v": {"first": 1234, "times": 2, "count": 3, "text": "silver:#"}})",
         R"({"v":["silver:1230","silver:2470","silver:4940"]})"},
        {R"({"v": {"first": 1, "plus": 0.125, "count": 3, "step": 0.01}})", R"({"v":[1,1.13,1.25]})"},
        {R"({"v": {"product": [0.5, 41]}})", R"({"v":21})"},
        {R"({"v": {"each": {"a": ["p", "q"], "b": 2}, "make": "{a}{b}"}})", R"({"v":["p0","p1","q0","q1"]})"},
    };
    for (auto& [row, rows] : cases) EXPECT_EQ(Expanded(row), rows) << row;
    EXPECT_EQ(Expanded(R"({"like": "b", "x": 1})", R"({"a": {"x": 5, "y": 6}, "b": {"like": "a", "z": "{x}"}})"),
              R"({"x":1,"z":1,"y":6})");
}

TEST(ConfigurationRows, MistakesAreNamed) {
    for (const char* row : {R"({"a": "{nowhere}"})", R"({"a": "{a}"})", R"({"like": "nothing"})",
                            R"({"a": {"what": 1}})", R"({"t": "x", "a": {"by": "t", "y": 1}})"})
        EXPECT_THROW(Expanded(row), std::runtime_error) << row;
}
