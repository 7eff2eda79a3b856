#include "engine/draw/Window.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <optional>
#include <thread>
#include <utility>

#include "engine/core/Errors.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Texture.h"
#include "engine/files/Resources.h"

namespace Engine {

namespace {
SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
bool offscreen = false;
bool wasMaximized = false;     // before it filled the display: the system forgets that
std::optional<SDL_Rect> home;  // where it was then, if there is no window manager to bring it back
int pictureWidth = 1280, pictureHeight = 720;

void Create(const std::string& title, int width, int height, unsigned flags) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // scenes are drawn into textures
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | flags);
    context = window ? SDL_GL_CreateContext(window) : nullptr;
}

// On a small laptop the lower end would lie below the screen or a panel: there the window opens maximised, and just as
// large where no window manager does that.
unsigned Fit(int& width, int& height) {
    constexpr int TitleBar = 40;
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room) || (width <= room.w && height + TitleBar <= room.h)) return 0;
    width = room.w, height = room.h;
    return SDL_WINDOW_MAXIMIZED;
}

void TakeSize() { SDL_GL_GetDrawableSize(window, &pictureWidth, &pictureHeight); }

void Start(const std::string& title, int width, int height, unsigned flags) {
    // Without a GPU the driver fills pixels on threads of its own, one for each processor: this one needs one, too.
    if (unsigned processors = std::thread::hardware_concurrency(); processors > 3)
        SDL_setenv("LP_NUM_THREADS", std::to_string(processors - 1).c_str(), 0);
    // Whoever has no display often names this driver, which doesn't draw at all.
    if (const char* named = SDL_getenv("SDL_VIDEODRIVER"); named && std::string_view(named) == "dummy")
        SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    // Without a display SDL 2 takes the offscreen driver by itself, as a layer over SDL 3 only when it is told to, and
    // neither does when the player's settings name a driver that isn't there.
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) {
        SDL_setenv("SDL_VIDEODRIVER", "x11,wayland,offscreen", 1);
        if (SDL_InitSubSystem(SDL_INIT_VIDEO)) throw Error(std::string("Nothing can be drawn: ") + SDL_GetError());
    }
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // a click that comes from another window is meant, too
    const char* driver = SDL_GetCurrentVideoDriver();
    offscreen = driver && std::string(driver) == "offscreen";
    constexpr int Unseen = 16;  // pixels: nothing is ever shown in it
    if (!offscreen && !(flags & SDL_WINDOW_HIDDEN)) flags |= Fit(width, height);
    offscreen ? Create(title, Unseen, Unseen, 0) : Create(title, width, height, flags);
    if (!context) {
        const std::string fault = SDL_GetError();
        if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
        throw Error("Nothing can be drawn: " + fault);
    }
    SDL_GL_SetSwapInterval(0);
    pictureWidth = width, pictureHeight = height;
    if (!offscreen) TakeSize();
}

// Its flag is lost when it is folded and unfolded.
bool IsMaximized() {
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED) return true;
    int width = 0, height = 0, top = 0, left = 0, bottom = 0, right = 0;
    SDL_Rect room{};
    SDL_GetWindowSize(window, &width, &height);
    SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
    return SDL_GetDisplayUsableBounds(std::max(SDL_GetWindowDisplayIndex(window), 0), &room) == 0 &&
           left + width + right >= room.w && top + height + bottom >= room.h;
}

// Where there is a window manager it has one.
bool HasFrame() {
    int top = 0;
    return SDL_GetWindowBordersSize(window, &top, nullptr, nullptr, nullptr) || top > 0;
}

void Place(const SDL_Rect& place) {
    SDL_SetWindowPosition(window, place.x, place.y);
    SDL_SetWindowSize(window, place.w, place.h);
}

// Else the window manager does it.
void FillDisplay() {
    SDL_Rect display;
    if (SDL_GetDisplayBounds(std::max(SDL_GetWindowDisplayIndex(window), 0), &display)) return;
    home.emplace();
    SDL_GetWindowPosition(window, &home->x, &home->y);
    SDL_GetWindowSize(window, &home->w, &home->h);
    Place(display);
}
}  // namespace

void Window::Open(const std::string& title, int width, int height) {
    if (!window) Start(title, width, height, 0);
}

void Window::EnsureOpen() {
    if (window) return;
    // On a bare console SDL would take the whole screen.
    if (!SDL_getenv("DISPLAY") && !SDL_getenv("WAYLAND_DISPLAY")) SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Start("", pictureWidth, pictureHeight, SDL_WINDOW_HIDDEN);
}

bool Window::IsOpen() { return window; }
bool Window::HasDisplay() { return window && !offscreen; }
SDL_Window* Window::Handle() { return window; }
int Window::Width() { return pictureWidth; }
int Window::Height() { return pictureHeight; }
void Window::Resize(int width, int height) {  // a folded one has no size
    pictureWidth = std::max(width, 1), pictureHeight = std::max(height, 1);
}

int Window::DisplayWidth() {
    SDL_DisplayMode mode;
    bool isKnown = window && SDL_GetDesktopDisplayMode(std::max(SDL_GetWindowDisplayIndex(window), 0), &mode) == 0;
    return isKnown ? mode.w : pictureWidth;
}

void Window::Present() {
    if (!HasDisplay()) return;
    Screen::CopyToWindow();
    SDL_GL_SwapWindow(window);
}

void Window::SwitchFullScreen() {
    if (!HasDisplay()) return;
    const bool isFull = SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN;
    if (!isFull) wasMaximized = IsMaximized();
    if (!isFull && !wasMaximized && !HasFrame()) FillDisplay();
    SDL_SetWindowFullscreen(window, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
    if (isFull && wasMaximized) SDL_MaximizeWindow(window);
    if (isFull && home) Place(*std::exchange(home, std::nullopt));
    TakeSize();  // now: told with the next frame it would come too late for this one, which would leave a part black
}

void Window::SetIcon(const std::string& resource) {
    const auto* file = Resources::Find(ResourceKind::Picture, resource);
    if (!HasDisplay() || !file) return;
    Pixels icon = Png::Read(Resources::Read(*file), file->shown, true);
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon.rgba.data(), icon.width, icon.height, 32,
                                                              icon.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

}  // namespace Engine
