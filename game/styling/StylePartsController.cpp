#include "game/styling/StylePartsController.h"

#include "engine/core/TextTools.h"
#include "game/camera/OrbitCamera.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/styling/CarLook.h"

namespace Game {

FIELDS(StylePanelItemContext, Icon, IsSelected, IsEnabled, Text)
HANDLERS(StylePanelItemContext, OnClick)
FIELDS(StylePartsContext, PanelItems)
FIELDS(StylePartsController)

namespace {

List<std::string> PartsOf(ExternalPartType type) {
    List<std::string> ids;
    for (auto& part : GlobalData::Configurations->ExternalParts)
        if (part->typeId == EnumToText(type)) ids.push_back(part->id);
    return ids;
}

}  // namespace

void StylePartsController::Initialize(const ScreenData& data) {
    parts = ContextOf<StylePartsContext>(Object());
    StylingScreen::Initialize(data);
    CreatePanelItems();
}

void StylePartsController::CreatePanelItems() {
    using enum ExternalPartType;
    parts->PanelItems.Clear();
    for (ExternalPartType type : {bumperF, bumperR, exhaust}) {
        if (type != exhaust && PartsOf(type).empty()) continue;
        auto item = New<StylePanelItemContext>();
        item->Source = static_cast<int>(type);
        item->Text = LocalizationManager::Get("part_" + ToLower(EnumToText(type)));
        item->Icon = ResourcesManager::Load<Sprite>("Sprites/{0}", "i_add_circle");
        item->IsEnabled = type != exhaust;  // no car has another one yet
        item->click = [this](StylePanelItemContext& clicked) { PanelItemHander(clicked); };
        parts->PanelItems.Add(item);
    }
    if (parts->PanelItems.Count() > 1) PanelItemHander(*parts->PanelItems[0]);
}

void StylePartsController::PanelItemHander(StylePanelItemContext& item) {
    if (!item.IsEnabled || item.IsSelected) return;
    for (auto& each : parts->PanelItems) each->IsSelected = each.Get() == &item;
    auto type = static_cast<ExternalPartType>(item.Source);
    List<Choice> choices;
    for (auto& id : PartsOf(type)) choices.push_back({id, std::to_string(choices.Count() + 1)});
    const ExternalPartData* part = FindPart(type);
    bool isStock = !part || part->PartId.empty();  // a new car has the maker's own, which is the first
    ShowChoices(item.Source, choices, isStock && !choices.empty() ? choices[0].id : part ? part->PartId : "");
    OrbitCamera::Current()->RotateToTypeId(EnumToText(type));
}

void StylePartsController::Apply(const std::string& id) {
    CarLook::FitBumper(*carData, static_cast<ExternalPartType>(context->ActiveItemIndex.Get()), id);
    TellCarChanged();
}

}  // namespace Game
