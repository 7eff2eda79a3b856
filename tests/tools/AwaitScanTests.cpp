#include "tools/sources/AwaitScan.h"

#include <gtest/gtest.h>

namespace {

TEST(AwaitScan, RefusesWhatTheCompilerBreaks) {
    for (const char* line : {
             "if (co_await Ask()) x = 1;",
             "while (!co_await Ask()) {}",
             "switch (co_await Ask()) {}",
             "co_await Until([name] { return name.empty(); });",
             "co_await Until([=] { return done; });",
             "co_await StartTask([name]() -> Task<> { co_return; });",
             "co_await Show({.title = t});",
             "co_await Show(Options{});",
             "std::vector v{co_await A(), co_await B()};",
             "Pair p{co_await A(), 2};",
             "auto x = k ? co_await A() : B();",
             "co_await Take(k ? x : y);",
             "throw Error(co_await Text());",
             "StartTask([x]() -> Task<> { co_await NextFrame(); }());",
         })
        EXPECT_FALSE(Tools::ScanAwaits("Task<> F() {\n    " + std::string(line) + "\n}").empty()) << line;
}

TEST(AwaitScan, LeavesWhatIsSafe) {
    for (const char* line : {
             "co_await NextFrame();",
             "bool yes = co_await Ask(); if (yes ? a : b) return;",
             "if (ready) co_await NextFrame();",
             "co_await Until([&] { return a ? b : c; });",
             "co_await Until([this] { return closed; });",
             "co_await Until([&a, &b] { return a == b; });",
             "auto [a, b] = co_await F();",
             "for (auto& x : co_await F()) x = {1, 2};",
             "v[co_await F()] = 1;",
             "while (true) { co_await NextFrame(); }",
             "Options o{.title = t}; co_await Show(o);",
             "StartTask([=]() -> Task<> { co_await NextFrame(); });",
             "auto s = \"if (co_await X())\"; // if (co_await X())",
             "try { co_await A(); } catch (...) { failed = true; }",
         })
        for (auto& fault : Tools::ScanAwaits("Task<> F() {\n    " + std::string(line) + "\n}"))
            ADD_FAILURE() << line << ": " << fault.reason;
}

}  // namespace
