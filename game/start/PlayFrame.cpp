#include "game/start/PlayFrame.h"

#include <chrono>
#include <thread>

#include "engine/draw/Quality.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/input/Device.h"
#include "engine/input/Input.h"
#include "engine/scene/Loop.h"

namespace Game {

void PlayFrame() {
    using namespace Engine;
    // This clock runs on while the device sleeps, and the game's own follows it.
    static double last = Device::SecondsSinceStart();
    const double now = Device::SecondsSinceStart();
    Screen::DrawWhenRead(Input::IsHidden());  // a minimised game goes on, without pictures
    Loop::Advance(static_cast<float>(now - last));
    last = now;
    if (!Input::IsHidden()) Window::Present();
    constexpr int HiddenRate = 10;
    const int cap = Input::IsHidden() ? HiddenRate : Quality::FrameRate();
    const double rest = 1.0 / cap - (Device::SecondsSinceStart() - now);
    if (cap < 999) std::this_thread::sleep_for(std::chrono::duration<double>(rest));
}

}  // namespace Game
