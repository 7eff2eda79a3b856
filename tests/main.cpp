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

// It also keeps some memory to itself, as does the session bus that a display without one makes SDL look for, and the
// C library where LOCPATH is set.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:swrast_dri.so\nleak:libgallium\nleak:libEGL_mesa\nleak:libdbus-1\nleak:argz_add_sep\n";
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
    setenv("no_proxy", "*", true);                // tests ask this machine only
    Engine::Resources::SetRoots({SOURCE_FOLDER "/content", ASSETS_FOLDER, SOURCE_FOLDER "/tests/content"});
    Engine::SoundDevice::BeSilent();
    Engine::DateTime::Pretend({2027, 1, 12, 12});  // seasons and days end when a test wants it, whenever it runs
    Engine::Screen::DrawWhenRead(true);            // without a graphics card pictures take most of the time
    Engine::Caches::KeepAll(true);                 // and reading the same roads and cars anew most of the rest
    // Tests name their temporary files alike in each run, so each has a folder of its own for them.
    std::string own = testing::TempDir() + "four-lanes-west-tests-XXXXXX";
    if (mkdtemp(own.data())) setenv("TMPDIR", own.c_str(), true);
    const int result = RUN_ALL_TESTS();
    std::error_code ignored;
    std::filesystem::remove_all(own, ignored);
    return result;
}
