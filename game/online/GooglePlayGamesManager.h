#pragma once

#include <functional>

// Signs in to the platform's game services and remembers how that went.
namespace Game::GooglePlayGamesManager {

void Authenticate(std::function<void(bool)> callback);
void LogOut();

}  // namespace Game::GooglePlayGamesManager
