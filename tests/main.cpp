#include <gmock/gmock.h>

#include <csignal>
#include <filesystem>

#include "engine/core/Caches.h"
#include "engine/core/DateTime.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/files/Resources.h"
#include "engine/input/Input.h"
#include "engine/sound/SoundDevice.h"

// The graphics driver leaves 128 bytes behind when its library is closed, which the checkers report. It stays open.
extern "C" int dlclose(void*) { return 0; }

// It also keeps some memory to itself.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:swrast_dri.so\nleak:libgallium\nleak:libEGL_mesa\n";
}

// No test finds fingers and keys that the last one has left down, or its window.
class FreshDevice : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        Engine::Input::Reset();
        if (Engine::Window::IsOpen()) Engine::Window::Resize(1280, 720);
    }
};

int main(int count, char** arguments) {
    testing::InitGoogleMock(&count, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(new FreshDevice);
    std::filesystem::current_path(ROOT);
    std::signal(SIGHUP, SIG_DFL);                 // nohup has switched it off, and a test wants to hear it
    setenv("SDL_NO_SIGNAL_HANDLERS", "1", true);  // Ctrl-C ends it
    Engine::Resources::SetRoots({SOURCE_FOLDER "/content", ASSETS_FOLDER, SOURCE_FOLDER "/tests/content"});
    Engine::SoundDevice::BeSilent();
    Engine::DateTime::Pretend({2027, 1, 12, 12});  // seasons and days end when a test wants it, whenever it runs
    Engine::Screen::DrawWhenRead(true);            // without a graphics card pictures take most of the time
    Engine::Caches::KeepAll(true);                 // and reading the same roads and cars anew most of the rest
    return RUN_ALL_TESTS();
}
