#pragma once

#include <string>
#include <vector>

// Finds waits that g++ 12 compiles without a word and that then crash, free twice or skip code: a wait in the
// condition of if, while or switch, with ?:, in a throw, in an initialiser's braces, or beside a lambda that captures
// by value. Five questions about the statement around each co_await; a few harmless lines are refused too.
namespace Tools {

struct AwaitFault {
    int line;
    std::string reason;
};
std::vector<AwaitFault> ScanAwaits(const std::string& source);

}  // namespace Tools
