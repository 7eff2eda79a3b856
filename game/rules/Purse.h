#pragma once

#include <functional>

#include "engine/core/List.h"
#include "game/Game.h"
#include "game/data/ResourceItem.h"

// The one way to pay, and the one way to gain experience. Each is done in one go: nothing in it waits.
namespace Game::Purse {

using Price = List<ResourceItem>;  // a card's next level costs cards and silver

// Pays and delivers in one step, and saves. Or tells what is missing first, changes nothing, and returns false.
// `deliver` can't say no: what can fail is looked up before, what is shown comes afterwards.
bool Pay(const Price& price, const std::function<void()>& deliver);

// The player's level, when new experience has raised it. The prizes are his already; Show tells him.
struct NewLevel {
    int before = 0, after = 0, oldExperience = 0;
    List<ResourceItem> prizes;
    void Show() const;
};
NewLevel AddExperience(int amount);

}  // namespace Game::Purse
