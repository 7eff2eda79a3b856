#pragma once

#include <string>

#include "engine/core/Task.h"
#include "game/data/ConfigCars.h"
#include "game/data/UserData.h"

// Cars for rivals, and cars to claim from blueprints.
namespace Game::CarUtils {

// A car of that model with a look that no other rival of the coming race has, as far as there are looks.
Ptr<CarData> GenerateCar(const CarConfig& carConfig);
Ptr<CarData> GenerateCar(const std::string& modelId);
void RandomizeCarView(CarData& carData, const CarConfig& carConfig);
void ApplyRandomRim(CarData& carData, const List<std::string>& rims);  // unless it wears one of them

// Whether the player holds enough blueprints for a car that he doesn't own, or all that the next star of his own costs.
bool GetCanClaimCar(const std::string& idBlueprint);
bool CanClaimCars();                                // any
int GetBlueprintsNeed(const CarConfig& carConfig);  // for the car, or its next star; 0 when it has all stars
bool GetCanStarUpgrade(const std::string& idBlueprint);
bool GetGarageMarker();  // something waits in the garage

// Leave for the screen that hands over the first car that can be claimed; nothing when there is none.
Task<> CheckForClaimCars();
Task<> CheckBlueprintsForClaimCars(List<std::string> idBlueprints);  // only of these

bool GetAutoraceResult();  // of an automatic race: out of every few a fixed number is won, in random order

}  // namespace Game::CarUtils
