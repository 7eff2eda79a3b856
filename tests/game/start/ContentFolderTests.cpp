#include "game/start/ContentFolder.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>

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

TEST(ContentFolder, ADamagedInstallationIsNamedAndAnEditedOneStarts) {
    namespace fs = std::filesystem;
    auto roots = Engine::Resources::Roots();
    std::string folder = testing::TempDir() + "installationXXXXXX";
    mkdtemp(folder.data());
    const std::string content = folder + "/content/", made = folder + "/assets/";
    auto write = [](const std::string& path, const std::string& text) { std::ofstream(path) << text; };
    struct {
        const char* name;
        std::function<void()> change;
        std::string damaged, byContents = damaged;
    } cases[] = {
        {"whole", [] {}, ""},
        {"edited", [&] { write(content + "Ui/Map of the hub.xml", "another one"); }, ""},
        {"added to", [&] { write(content + "own.png", "a picture"); }, ""},
        {"a file is gone", [&] { fs::remove(content + "Ui/Map of the hub.xml"); }, content + "Ui/Map of the hub.xml"},
        {"a folder is gone", [&] { fs::remove_all(made + "Models"); }, made + "Models/wren.glb"},
        {"a model is cut", [&] { fs::resize_file(made + "Models/wren.glb", 3); }, made + "Models/wren.glb"},
        {"a byte is another one", [&] { write(made + "Models/wren.glb", "a modem"); }, "", made + "Models/wren.glb"},
        {"without the list", [&] { fs::remove(made + "files"), fs::resize_file(made + "Models/wren.glb", 3); }, ""},
        {"nothing was made", [&] { fs::remove_all(made); }, made}};
    for (auto& [name, change, damaged, byContents] : cases) {
        fs::remove_all(folder);
        fs::create_directories(content + "Ui");
        fs::create_directories(made + "Models");
        write(content + "Ui/Map of the hub.xml", "<object/>");
        write(made + "Models/wren.glb", "a model");
        ASSERT_EQ(std::system((SOURCE_FOLDER "/tools/list-files " + content + " " + made).c_str()), 0);
        change();
        Engine::Resources::SetRoots({folder + "/content", folder + "/assets"});
        EXPECT_EQ(Game::DamagedFile(), damaged) << name;
        EXPECT_EQ(Game::DamagedFile(Game::FilesBy::Contents), byContents) << name;
    }
    fs::remove_all(folder);
    Engine::Resources::SetRoots(roots);
}
