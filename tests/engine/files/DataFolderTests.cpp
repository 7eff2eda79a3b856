#include "engine/files/DataFolder.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/file.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/core/Errors.h"

using Engine::DataFolder;
namespace fs = std::filesystem;

TEST(DataFolderTests, IsMadeWhereTheVariablesSay) {
    fs::path place = fs::temp_directory_path() / ("flw-data-" + std::to_string(getpid()));
    const std::string before = DataFolder::Path();
    setenv("FOUR_LANES_WEST_DATA", (place / "own/../mine/").c_str(), 1);
    DataFolder::Set("");
    EXPECT_EQ(DataFolder::Path(), (place / "mine").string());
    EXPECT_TRUE(fs::is_directory(place / "mine"));
    unsetenv("FOUR_LANES_WEST_DATA");

    std::ofstream(place / "file") << "taken";
    EXPECT_THROW(DataFolder::Set((place / "file/below").string()), Engine::ResourceError);
    EXPECT_EQ(DataFolder::Path(), (place / "mine").string());
    DataFolder::Set(before);
    fs::remove_all(place);
}

// Two games on one save: who saves last would take the other's progress away.
TEST(DataFolderTests, TwoGamesDontShareIt) {
    const std::string before = DataFolder::Path();
    std::string place = (fs::temp_directory_path() / "flw-claim-XXXXXX").string();
    ASSERT_TRUE(mkdtemp(place.data()));  // a new one each time: the last one stays claimed
    DataFolder::Set(place);
    int other = open(place.c_str(), O_RDONLY | O_DIRECTORY);
    ASSERT_EQ(flock(other, LOCK_EX), 0);
    EXPECT_FALSE(DataFolder::Claim());
    close(other);
    EXPECT_TRUE(DataFolder::Claim());
    EXPECT_TRUE(DataFolder::Claim());
    other = open(place.c_str(), O_RDONLY | O_DIRECTORY);
    EXPECT_NE(flock(other, LOCK_EX | LOCK_NB), 0);
    close(other);
    DataFolder::Set(before);
    fs::remove_all(place);
}
