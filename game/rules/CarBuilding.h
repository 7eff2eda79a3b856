#pragma once

#include <array>

#include "game/data/ConfigCars.h"
#include "game/data/ConfigRaces.h"
#include "game/data/UserData.h"

// New cars from their configuration.
namespace Game::CarBuilding {

Ptr<CarData> ToCarData(const CarConfig& config);          // as it leaves the works: default paints, parts and wheels
Ptr<CarData> ToCarData(const BotConfig& bot);             // with the look prepared for that rival
Ptr<CarData> ToShowcaseCarData(const CarConfig& config);  // with the look it has while nobody owns it

List<Ptr<MaterialData>> GetAllDefaultMaterialData(const CarConfig& config);
Ptr<MaterialData> GetDefaultMaterialData(const CarConfig& config, MaterialType type);  // none when it has no default
std::array<float, 7> GearsAsArray(const CarConfig& config);

std::string BodyPaint(const CarData& car);  // empty: it has none
// Before the rivals of a race are made: their looks shall differ from the player's car (none: his active one) and
// from each other.
void ClearRivalsTempData(UserData& data, Ptr<CarData> playerCar = nullptr);

}  // namespace Game::CarBuilding
