#include <gtest/gtest.h>

#include "game/frame/GameDateTime.h"

namespace {

// Each test begins at the device's time, wherever the last one has left the game's clock: a day that ends within the
// next hours changes more than a test expects.
class FreshClock : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { Game::GameDateTime::Initialize(Engine::DateTime::UtcNow()); }
};
[[maybe_unused]] const bool installed = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new FreshClock);
    return true;
}();

}  // namespace
