#include "game/styling/CarLook.h"

#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/VinylRules.h"
#include "game/styling/CarPlaceController.h"

namespace Game::CarLook {

static CarPlaceController& Place() { return *CarPlaceController::Instance(); }

MaterialData* FindMaterial(const CarData& car, MaterialType type) {
    return First(car.Materials, [&](auto& material) { return material.Type == type; }).Get();
}
ExternalPartData* FindPart(const CarData& car, ExternalPartType type) {
    return First(car.ExternalParts, [&](auto& part) { return part.PartType == type; }).Get();
}

void PaintBody(CarData& car, const std::string& paint, PaintType finish) {
    MaterialData* body = FindMaterial(car, MaterialType::body);
    if (!body) return;
    body->Paints = {paint};
    body->PaintType = finish;
    Place().UpdateBodyPaintType();
    Place().ApplyColor(CarMaterialType::decor);  // the gaps between panels are darker paint
    Place().RefreshVinyls();                     // they are baked onto the paint
}

void FitRim(CarData& car, const std::string& part) {
    ExternalPartData* disk = FindPart(car, ExternalPartType::disk);
    if (!disk) return;
    disk->PartId = part;
    Place().ApplyNewElement(ExternalPartType::disk);
}

void SizeRim(CarData& car, float share) {
    ExternalPartData* disk = FindPart(car, ExternalPartType::disk);
    if (!disk) return;
    ExternalPartDataExtensions::SetAdditionalParameter(*disk, ExternalPartAddParamType::rimSize, share);
    Place().UpdateWheelsParams();
}

void SetStance(CarData& car, const std::string& id) {
    auto stance = ConfigurationsExtensions::GetStance(car.Model, id);
    if (!stance) return;
    car.StanceId = id;
    if (ExternalPartData* tyre = FindPart(car, ExternalPartType::tyre)) tyre->PartId = stance->tyre;
    Place().ApplyNewElement(ExternalPartType::tyre);
}

void FitBumper(CarData& car, ExternalPartType type, const std::string& id) {
    ExternalPartData* part = FindPart(car, type);
    if (!part) return;
    part->PartId = id;
    Place().ApplyNewElement(type);
}

void WearVinyls(CarData& car, const List<Ptr<VinylItem>>& pack) {
    VinylRules::Wear(car, pack);
    Place().RefreshVinyls();
}

}  // namespace Game::CarLook
