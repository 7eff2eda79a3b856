#include "engine/draw/MessageBox.h"

#include <SDL.h>

#include <iostream>

namespace Engine {

void ShowMessageBox(const std::string& title, const std::string& text) {
    std::cerr << text << std::endl;
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}

}  // namespace Engine
