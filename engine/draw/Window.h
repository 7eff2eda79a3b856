#pragma once

#include <string>

struct SDL_Window;

namespace Engine {

// The window with its drawing context. Without a display it is offscreen and everything else is the same. Opened by
// itself, offscreen or hidden, when somebody draws first.
class Window {
public:
    static void Open(const std::string& title, int width, int height);  // throws when there is no way to draw
    static void EnsureOpen();
    static bool IsOpen();
    static bool HasDisplay();  // whether anybody can see it
    static SDL_Window* Handle();

    // Pixels of the whole picture. Offscreen any size can be set, as tests of other screen forms do.
    static int Width();
    static int Height();
    static void Resize(int width, int height);
    static int DisplayWidth();  // of the whole display on which it stands
    static void Present();      // shows the finished picture

    static void SwitchFullScreen();                    // fills the display, or goes back to its own size
    static void SetIcon(const std::string& resource);  // what the desktop shows for it
};

}  // namespace Engine
