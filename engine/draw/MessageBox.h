#pragma once

#include <string>

namespace Engine {

// The system's own dialog, for when the game can't draw one and ends. Without a display the terminal shows the text.
void ShowMessageBox(const std::string& title, const std::string& text);

}  // namespace Engine
