#include "engine/core/Faults.h"

#include <gmock/gmock.h>

#include <map>

using namespace Engine;

namespace {

// The checkers would tell of these before the processor does.
#define UNCHECKED __attribute__((noinline, no_sanitize("undefined", "address")))

struct Note {
    char before[1000];
    int value;
    std::vector<int> list;
    std::map<std::string, int> entries;
};
UNCHECKED int Remainder(int number, int by) { return number % by; }
UNCHECKED int Read(const Note* record) { return record->value; }
// These go through functions that promise to throw nothing. Like any callback they are not known to who calls them.
UNCHECKED int Count(const Note* record) { return static_cast<int>(record->list.size()); }
UNCHECKED int Enter(const Note* record) { return static_cast<int>(record->entries.count("a")); }
int (*volatile const callbacks[])(const Note*) = {Count, Enter};
UNCHECKED int Endless(int depth, const int* step) {
    volatile char room[1000];
    room[0] = static_cast<char>(depth);
    return depth < 0 ? 0 : Endless(depth + *step, step) + room[0];
}

struct Witness {
    int& left;
    ~Witness() { ++left; }
};

}  // namespace

TEST(FaultsTests, AFaultOfTheProcessorIsAnErrorWhereItHappens) {
    CatchProcessorFaults();
    int left = 0, one = 1;
    for (int again = 0; again < 3; ++again) {  // the next one is caught as well
        EXPECT_THROW(
            {
                Witness witness{left};
                Remainder(7, left - left);
            },
            ProcessorFault);
        EXPECT_THROW(
            {
                Witness witness{left};
                Read(nullptr);
            },
            ProcessorFault);
        for (auto callback : callbacks) EXPECT_THROW(callback(nullptr), ProcessorFault);
        EXPECT_THROW(Endless(0, &one), ProcessorFault);
    }
    EXPECT_EQ(left, 6);
}

TEST(FaultsTests, DamagedMemoryEndsTheProcess) {
    CatchProcessorFaults();
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_DEATH(Read(reinterpret_cast<const Note*>(0x123456789000)), "");
}
