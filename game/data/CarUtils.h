#pragma once

#include <string>

#include "engine/core/Task.h"
#include "engine/draw/Texture.h"
#include "game/data/ConfigCars.h"
#include "game/data/UserData.h"

// Cars for rivals, and cars to claim from blueprints.
namespace Game::CarUtils {

// A car of that model with a look that no other rival of the coming race has, as far as there are looks.
Ptr<CarData> GenerateCar(const CarConfig& carConfig);
Ptr<CarData> GenerateCar(const std::string& modelId);
void RandomizeCarView(CarData& carData, const CarConfig& carConfig);
void ApplyRandomRim(CarData& carData, const List<std::string>& rims);  // unless it wears one of them

// Whether the player holds enough blueprints for a car that he doesn't own, or for the next star of one that he does.
bool GetCanClaimCar(const std::string& idBlueprint);
bool CanClaimCars();                                // any
int GetBlueprintsNeed(const CarConfig& carConfig);  // for the car, or its next star; 0 when it has all stars
bool GetCanStarUpgrade(const std::string& idBlueprint);
bool GetGarageMarker();  // something waits in the garage

// Leave for the screen that hands over the first car that can be claimed; nothing when there is none.
Task<> CheckForClaimCars();
Task<> CheckBlueprintsForClaimCars(List<std::string> idBlueprints);  // only of these

bool AvailableOnDriveVynils(VinylTargetType type, const CarData& carData);  // its vinyls are baked

// Pictures of 256 x 256 pixels, on a clear background: made once, then kept in memory and as files. A small orange one
// for no car, a magenta one while no scene can make any.
Ptr<Texture> GetCarRender(const Ptr<CarData>& car);
Ptr<Texture> GetCarRenderNotCached(const Ptr<CarData>& car);  // for cars of others
void BakeCarRender(const Ptr<CarData>& car);                  // anew, after its look changed
bool IsCarImagesAvailable();                                  // that of the player's first car

bool GetAutoraceResult();  // one automatic series race: so many of so many are won, in a random order

}  // namespace Game::CarUtils
