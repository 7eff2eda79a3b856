#include "game/styling/StyleWheelsController.h"

#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/styling/CarLook.h"
#include "game/styling/CarPlaceController.h"

namespace Game {

FIELDS(StyleWheelsController)
HANDLERS(StyleWheelsController, RadiusButtonHandler, StanceButtonHandler, DesignButtonHandler, PaintDiskHandler,
         PaintInnerHandler, SupportHandler)

void StyleWheelsController::RadiusButtonHandler() {
    if (context->ActiveItemIndex == Radius) return;
    struct Size {
        const char *share, *inches;
    };
    List<Choice> sizes;
    for (Size size : {Size{"0", "15\""}, {"0.25", "16\""}, {"0.5", "17\""}, {"0.75", "18\""}, {"1", "19\""}})
        sizes.push_back({size.share, size.inches});
    float now = ParseFloatOr(ExternalPartDataExtensions::GetAdditionalParameter(*FindPart(ExternalPartType::disk),
                                                                                ExternalPartAddParamType::rimSize, "0"),
                             0);
    ShowChoices(Radius, sizes, ToText(Borrow(now)));
}

void StyleWheelsController::StanceButtonHandler() {
    if (context->ActiveItemIndex == Stance) return;
    List<Choice> stances;
    for (auto& stance : GlobalData::Configurations->Stance)
        if (stance->modelId == carData->Model)
            stances.push_back({stance->id, LocalizationManager::Get("stance_" + stance->id)});
    ShowChoices(Stance, stances, carData->StanceId);
}

void StyleWheelsController::DesignButtonHandler() {
    if (context->ActiveItemIndex == Design) return;
    List<Choice> rims;
    for (auto& part : GlobalData::Configurations->ExternalParts)
        if (part->typeId == EnumToText(ExternalPartType::disk))
            rims.push_back({part->id, std::to_string(rims.Count() + 1)});
    ShowChoices(Design, rims, FindPart(ExternalPartType::disk)->PartId);
    ShowPictures(Detail::Wheel,
                 [](CarData& car, auto& rim) { CarLook::FindPart(car, ExternalPartType::disk)->PartId = rim; });
}

std::string* StyleWheelsController::PaintOf(int category) const {
    MaterialData* material = FindMaterial(category == SupportColor ? MaterialType::brakes : MaterialType::rim);
    int place = category == DiskColor ? 1 : 0;
    return material && material->Paints.Count() > place ? &material->Paints[place] : nullptr;
}
void StyleWheelsController::ShowPaints(Category category) {
    if (context->ActiveItemIndex == category) return;
    const std::string* now = PaintOf(category);
    ShowChoices(category, PaintsWith(&PaintConfig::type_disk), now ? *now : "");
}

void StyleWheelsController::Apply(const std::string& id) {
    int category = context->ActiveItemIndex;
    if (category == Radius) {
        CarLook::SizeRim(*carData, ParseFloatOr(id, 0));
    } else if (category == Stance) {
        CarLook::SetStance(*carData, id);
    } else if (category == Design) {
        CarLook::FitRim(*carData, id);
    } else {
        std::string* paint = PaintOf(category);
        if (!paint) return;
        *paint = id;
        CarPlaceController::Instance()->ApplyColor(category == SupportColor ? CarMaterialType::brakes
                                                                            : CarMaterialType::rim);
    }
    TellCarChanged();
}

}  // namespace Game
