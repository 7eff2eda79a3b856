#include "game/debug/Demonstration.h"

#include <filesystem>
#include <iostream>

#include "engine/core/Log.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Loop.h"

namespace Game {

void Demonstration::Wait(float seconds) {
    constexpr float Frame = 1 / 50.f;
    for (float time = 0; time < seconds; time += Frame) Loop::Advance(Frame);
}

void Demonstration::Picture(const std::string& name) {
    std::string path = folder + "/" + name + ".png";
    Png::Save(*Screen::Picture()->ReadBack(), path);
    std::cout << path << "\n";
}

int Demonstration::Run() {
    std::filesystem::create_directories(folder);
    Wait(0.5f);
    Picture("start");
    Wait(3);
    Picture("first-screen");
    return 0;
}

}  // namespace Game
