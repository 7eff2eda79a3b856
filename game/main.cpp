#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <string>

#include "engine/draw/MessageBox.h"
#include "engine/draw/Window.h"
#include "engine/files/DataFolder.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "game/debug/Demonstration.h"
#include "game/start/ContentFolder.h"
#include "game/start/PlayFrame.h"

using namespace Engine;

namespace {

constexpr const char* Title = "Four Lanes West";
constexpr int Largest = 8192;  // pixels either way, more than screens have
constexpr const char* Help = R"(Four Lanes West

  --size WIDTHxHEIGHT   size of the window, 1280x720 unless given
  --demo [FOLDER]       plays a short demonstration by itself and leaves pictures in FOLDER (build/pictures);
                        without a display the game always does this
  --help                shows this text

F11 fills the screen, and goes back to the window.
)";

void End() {
    Loop::Quit();  // saves
    Loop::Reset();
}

// In a data folder of its own, that ends with it: the player's progress stays as it is.
int Demonstrate(const std::string& pictures) {
    std::string own =
        (std::filesystem::temp_directory_path() / ("four-lanes-west-demo-" + std::to_string(getpid()))).string();
    std::filesystem::remove_all(own);
    DataFolder::Set(own);
    Scenes::Load("Main");
    int result = Game::Demonstration(pictures).Run();
    End();
    std::filesystem::remove_all(own);
    return result;
}

int Play() {
    DataFolder::Path();  // throws when it can't be made
    Scenes::Load("Main");
    while (!Loop::Quitting()) Game::PlayFrame();
    End();
    return 0;
}

// Says what stands in the way of playing; nothing when the window is open.
std::string Open(int width, int height) {
    if (!Game::FindContent()) return "The folder \"content\" is missing. Please install the game again.";
    if (std::string damaged = Game::DamagedFile(); !damaged.empty())
        return "The game's file " + damaged + " is missing or damaged. Please install the game again.";
    try {
        Window::Open(Title, width, height);
        Window::SetIcon("Sprites/app_icon");
        return "";
    } catch (const std::exception& error) {
        return error.what();
    }
}

}  // namespace

int main(int count, char** arguments) {
    int width = 1280, height = 720;
    bool demonstrate = false;
    std::string pictures = "build/pictures";
    for (int i = 1; i < count; ++i) {
        std::string argument = arguments[i];
        bool hasValue = i + 1 < count && arguments[i + 1][0] != '-';
        if (argument == "--size" && hasValue && std::sscanf(arguments[i + 1], "%dx%d", &width, &height) == 2 &&
            width > 0 && height > 0 && width <= Largest && height <= Largest)
            ++i;
        else if (argument == "--demo") {
            demonstrate = true;
            if (hasValue) pictures = arguments[++i];
        } else {
            std::cout << Help;
            return argument == "--help" ? 0 : 2;
        }
    }
    int result = 1;
    std::string trouble = Open(width, height);
    try {
        if (trouble.empty()) result = demonstrate || !Window::HasDisplay() ? Demonstrate(pictures) : Play();
    } catch (const std::exception& error) {  // as where there is no place for its files
        trouble = error.what();
    }
    if (!trouble.empty() && demonstrate)
        std::cerr << trouble << std::endl;  // nobody is there to close a dialog
    else if (!trouble.empty())
        ShowMessageBox(Title, trouble);
    std::fflush(nullptr);
    std::_Exit(result);  // the graphics driver needs no goodbye
}
