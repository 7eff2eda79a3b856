#include "game/styling/StyleBodyPaintController.h"

#include "game/rules/ConfigurationsExtensions.h"
#include "game/styling/CarLook.h"

namespace Game {

FIELDS(StyleBodyPaintController)
HANDLERS(StyleBodyPaintController, MetallicButtonHander, MattButtonHandler, ChromeButtonHandler)

std::string StyleBodyPaintController::Current() const {
    const MaterialData* body = FindMaterial(MaterialType::body);
    return body && !body->Paints.empty() ? body->Paints[0] : "";
}

void StyleBodyPaintController::Initialize(const ScreenData& data) {
    StylingScreen::Initialize(data);
    List<Choice> stock;
    for (auto& id : ConfigurationsExtensions::GetStockConfiguration(*carData)->bodyPaints)
        if (auto paint = ConfigurationsExtensions::GetPaint(id)) stock.push_back({id, "", paint});
    ShowChoices(0, stock, Current());
}

void StyleBodyPaintController::PaintButtonHandler(PaintType finish) {
    if (context->ActiveItemIndex == static_cast<int>(finish)) return;
    ShowChoices(static_cast<int>(finish),
                PaintsWith(finish == PaintType::Chrome   ? &PaintConfig::type_chrome
                           : finish == PaintType::Matted ? &PaintConfig::type_mat
                                                         : &PaintConfig::type_metall),
                Current());
}

void StyleBodyPaintController::Apply(const std::string& id) {
    int strip = context->ActiveItemIndex;
    CarLook::PaintBody(*carData, id, strip > 0 ? static_cast<PaintType>(strip) : PaintType::Metallic);
    TellCarChanged();
}

}  // namespace Game
