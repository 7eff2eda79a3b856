#pragma once

#include <string>

#include "game/data/CarData.h"

// What the styling screens do to a car: its record and the one on the styling place together.
namespace Game::CarLook {

MaterialData* FindMaterial(const CarData& car, MaterialType type);  // none when the car has no such part
ExternalPartData* FindPart(const CarData& car, ExternalPartType type);

void PaintBody(CarData& car, const std::string& paint, PaintType finish);
void FitRim(CarData& car, const std::string& part);
void SizeRim(CarData& car, float share);  // 0 the smallest, 1 the largest
void SetStance(CarData& car, const std::string& stance);
void FitBumper(CarData& car, ExternalPartType type, const std::string& part);
void WearVinyls(CarData& car, const List<Ptr<VinylItem>>& pack);

}  // namespace Game::CarLook
