#pragma once

// The second provider of accounts.
namespace Game::FacebookManager {

void UserRequestLogin();  // returns at once; the profile follows when the provider answers

}  // namespace Game::FacebookManager
