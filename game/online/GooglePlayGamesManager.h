#pragma once

#include <functional>
#include <string>

// Signs in to the platform's game services and remembers how that went.
namespace Game::GooglePlayGamesManager {

void Authenticate(std::function<void(bool)> callback);
void LogOut();

const std::string& AccountId();  // empty while signed out, as the name
const std::string& AccountNickname();

}  // namespace Game::GooglePlayGamesManager
