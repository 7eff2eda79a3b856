#include "game/garage/UCardComboPanel.h"

#include "engine/core/Format.h"
#include "game/frame/Colors.h"
#include "game/rules/UpgradeRules.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(ComboBrandContext, Image, Text, TextColor)
FIELDS(CardComboContext, IsShown, IsActive, Percent, Stars, Brands)
FIELDS(UCardComboPanel)

void UCardComboPanel::UpdateCombo(const CarData& car) {
    auto context = ContextOf<CardComboContext>(Object());
    auto combo = UpgradeRules::GetCombo(car);
    isComboActive = combo && combo->IsActive();
    context->IsShown = combo.has_value();
    context->IsActive = isComboActive;
    context->Brands.Clear();
    if (!combo) return;
    context->Percent = Format("+{0}%", combo->config->effect);
    context->Stars = car.Stars;
    for (auto& [brand, has, needs] : combo->brands) {
        auto row = New<ComboBrandContext>();
        row->Image = brand ? LoadPicture(brand->imgBrand) : nullptr;
        row->Text = Format("{0}/{1}", has, needs);
        row->TextColor = has >= needs ? Colors::Rgba(0x88AE00FF) : Color(1, 1, 1);
        context->Brands.Add(row);
    }
}

}  // namespace Game
