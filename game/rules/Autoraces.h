#pragma once

#include <optional>

#include "game/data/CarData.h"
#include "game/data/ResourceItem.h"
#include "game/rules/RaceOrigin.h"

// Races of a series that the car drives by itself, for a ticket.
namespace Game::Autoraces {

const ResourceItem& GetPrice();
bool IsOffered(RaceOrigin series);  // not before the player's first race

struct AutoraceSeriesRaceData {
    Ptr<CarData> playerCar;
    bool isWon = false;
    List<ResourceItem> prizes;  // they wait for the hub, as those of a driven race
    int rating = 0;             // league points that it brings or costs
};
// Decides and books the race in one step with its ticket, whatever is shown afterwards. None without a ticket.
std::optional<AutoraceSeriesRaceData> Run(RaceOrigin series);

}  // namespace Game::Autoraces
