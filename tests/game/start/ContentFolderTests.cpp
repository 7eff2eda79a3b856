#include "game/start/ContentFolder.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/files/Resources.h"

// By its name from the search path, say, or through a link: neither tells where it lies.
TEST(ContentFolder, IsFoundFromWhereverTheGameWasStarted) {
    auto roots = Engine::Resources::Roots();
    auto folder = std::filesystem::current_path();
    std::filesystem::current_path("/");
    bool isFound = Game::FindContent();
    std::string found = isFound ? Engine::Resources::Roots()[0] : "";
    std::filesystem::current_path(folder);
    Engine::Resources::SetRoots(roots);
    EXPECT_EQ(found, (folder / "content").string());
}
