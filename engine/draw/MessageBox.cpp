#include "engine/draw/MessageBox.h"

#include <SDL.h>

#include <csignal>
#include <iostream>

namespace Engine {

void ShowMessageBox(const std::string& title, const std::string& text) {
    std::cerr << text << std::endl;
    for (int end : {SIGINT, SIGTERM}) std::signal(end, SIG_DFL);  // the window's would wait for a frame to come
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}

}  // namespace Engine
