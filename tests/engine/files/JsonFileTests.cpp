#include "engine/files/JsonFile.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <map>

#include "engine/core/ValueTypes.h"
#include "engine/ui/Sprite.h"

using namespace Engine;

TEST(JsonFiles, FaultsNameTheFile) {
    std::string folder = testing::TempDir() + "jsonfiles/content";
    std::filesystem::create_directories(folder);
    std::ofstream(folder + "/Whole.json") << R"({"a": 1})";
    std::ofstream(folder + "/Half.json") << "{\n\"a\": ";
    auto roots = Resources::Roots();
    Resources::SetRoots({folder});

    using Numbers = std::map<std::string, int>;
    auto faultOf = [](const char* name) -> std::string {
        try {
            ReadJsonFile<Numbers>(name);
            return "";
        } catch (const ResourceError& error) {
            return error.what();
        }
    };
    EXPECT_EQ(ReadJsonFile<Numbers>("Whole"), (Numbers{{"a", 1}}));
    EXPECT_THAT(faultOf("Half"), testing::AllOf(testing::HasSubstr("Half.json"), testing::HasSubstr("line 2")));
    EXPECT_THAT(faultOf("Gone"), testing::HasSubstr("Gone.json"));

    Resources::SetRoots(roots);
    std::filesystem::remove_all(testing::TempDir() + "jsonfiles");
}

// These are read once, by whoever needs them first: a process of its own meets them broken.
TEST(JsonFiles, BrokenTablesOfTheUiAreNamed) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    std::string folder = testing::TempDir() + "jsontables/content";
    for (const char* name : {"Ui/colours", "Sprites/slices"}) {
        std::filesystem::create_directories(std::filesystem::path(folder + "/" + name).parent_path());
        std::ofstream(folder + "/" + name + ".json") << "{\n\"Go\": #FF7F1F}";
    }
    auto use = [&](void (*use)()) {
        std::vector<std::string> roots = Resources::Roots();
        roots.insert(roots.begin(), folder);
        Resources::SetRoots(roots);
        use();
        std::_Exit(0);
    };
    auto ends = testing::ExitedWithCode(0);
    EXPECT_EXIT(use([] { EXPECT_THROW(ParseColor("Go"), FormatError); }), ends, "colours.json: .*line 2");
    EXPECT_EXIT(use([] { EXPECT_TRUE(Sprite::Load("Ui/panel")); }), ends, "slices.json: .*line 2");
    std::filesystem::remove_all(testing::TempDir() + "jsontables");
}
