#include "engine/files/JsonFile.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <map>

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
