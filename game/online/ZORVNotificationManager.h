#pragma once

// Reminds the player, while the game is closed, of what has become ready.
namespace Game::ZORVNotificationManager {

void SendAll();    // when the game goes to the background
void CancelAll();  // when it is back

}  // namespace Game::ZORVNotificationManager
