#pragma once

// Whether the player has something to fetch, for the marks on every way that leads there.
namespace Game::PrizesWaiting {

bool OfAchievements();
bool OfQuests();  // crown crates
bool OfContracts();
bool OfSlots();  // cars that were sent away for hours

}  // namespace Game::PrizesWaiting
