#include "engine/files/DataFolder.h"

#include <gtest/gtest.h>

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
    DataFolder::Set(before);
    fs::remove_all(place);
}
