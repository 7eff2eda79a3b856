#pragma once

#include <functional>

#include "engine/draw/Texture.h"
#include "game/Game.h"

// The second provider of accounts. The profile follows when it answers.
namespace Game::FacebookManager {

extern Ptr<Texture> localUserPic;  // the player's; none while he is logged out or it is on its way

bool IsUserLoggedIn();
void UserRequestLogin();
void UserLogOut();
// Of anybody; nothing for an empty id. Only the player's own name and picture are kept.
void UserRequestInfo(const std::string& userId, std::function<void(const std::string&)> name,
                     std::function<void(const Ptr<Texture>&)> picture);

}  // namespace Game::FacebookManager
