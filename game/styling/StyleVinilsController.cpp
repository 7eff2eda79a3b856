#include "game/styling/StyleVinilsController.h"

#include "game/camera/OrbitCamera.h"
#include "game/camera/StageView.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/VinylRules.h"
#include "game/styling/CarPlaceController.h"
#include "game/styling/VinylTool.h"
#include "game/styling/VinylsPanelController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(StyleVinilsContext, CurrentVinyls, CategoriesVinyls, NewVinyls, NoVinyls, IsTargetTypeBody,
       IsActiveViewCurrentVinyls, IsActiveViewCategoriesNewVinyl, IsActiveEditVinyl, IsActiveSelectColor)
FIELDS(StyleVinilsController, tool)
HANDLERS(StyleVinilsController, OnClickAddVinyl, OnClickReturn, OnClickColor, OnClickFlipVinylHandler,
         OnClickBodyOrGlass, OnClickRemove, OnClickRemoveAll, OnClickBySide, OnClickStage)

using enum VinylSlotItemContext::SlotItemTypes;

void StyleVinilsController::Initialize(const ScreenData& data) {
    view = ContextOf<StyleVinilsContext>(Object());
    StylingScreen::Initialize(data);
    ShowCurrentVinyls();
    OrbitCamera::Current()->RotateToTypeId("vinyls_editor");
}

void StyleVinilsController::OnLeaving() {
    view->IsActiveViewCurrentVinyls = false;  // what a finger still carries there lands while the car is there, too
    tool->Select(nullptr);
}

void StyleVinilsController::Close() {
    OnLeaving();
    StylingScreen::Close();
}

// --------------------------------------------------------------------------------------------------------------- views

void StyleVinilsController::Show(const Property<bool>& shown) {
    for (auto* each : {&view->IsActiveViewCurrentVinyls, &view->IsActiveViewCategoriesNewVinyl,
                       &view->IsActiveEditVinyl, &view->IsActiveSelectColor})
        *each = each == &shown;
}

void StyleVinilsController::ShowCurrentVinyls() {
    tool->Select(nullptr);
    view->CurrentVinyls.Clear();
    currentCarVinyls = carData->Vinyls;
    for (auto& vinyl : carData->Vinyls)
        view->CurrentVinyls.Add(
            VinylSlotItemContext::Make(vinyl, VINYL, [this](VinylSlotItemContext& entry) { Edit(entry.Vinyl); }));
    view->NoVinyls = view->CurrentVinyls.Count() > 0 ? "" : LocalizationManager::Get("vinyl_none_yet");
    Show(view->IsActiveViewCurrentVinyls);
}

void StyleVinilsController::Edit(const Ptr<VinylItem>& vinyl) {
    if (vinyl->Id.empty()) return;
    view->IsTargetTypeBody = vinyl->TargetType == VinylTargetType::Body;
    Show(view->IsActiveEditVinyl);  // first: what another finger carries in the list lands now, and bakes all of them
    tool->Select(vinyl);
}

void StyleVinilsController::OnClickStage() {
    if (!view->IsActiveViewCurrentVinyls && !view->IsActiveEditVinyl) return;
    if (Ptr<VinylItem> touched = tool->At(tool->stage->TapPosition())) Edit(touched);
}

void StyleVinilsController::OnClickReturn() {
    if (view->IsActiveViewCurrentVinyls) return Close();
    if (view->IsActiveSelectColor) return Show(view->IsActiveEditVinyl);
    ShowCurrentVinyls();
}

// ------------------------------------------------------------------------------------------------------------ new ones

void StyleVinilsController::OnClickAddVinyl() {
    auto tap = [this](VinylSlotItemContext& entry) { OnSelectCategoryVinylClick(entry); };
    view->CategoriesVinyls.Clear();
    view->CategoriesVinyls.Add(VinylSlotItemContext::Make("", CATEGORY_PACK, tap));
    for (auto& category : VinylRules::Categories())
        view->CategoriesVinyls.Add(VinylSlotItemContext::Make(category, CATEGORY, tap));
    Show(view->IsActiveViewCategoriesNewVinyl);
    OnSelectCategoryVinylClick(*view->CategoriesVinyls[1 % view->CategoriesVinyls.Count()]);
}

void StyleVinilsController::OnSelectCategoryVinylClick(VinylSlotItemContext& category) {
    Choose(view->CategoriesVinyls, category);
    view->NewVinyls.Clear();
    if (category.itemType == CATEGORY_PACK) {
        auto tap = [this](VinylSlotItemContext& pack) { OnSelectPackVinylsClick(pack); };
        view->NewVinyls.Add(VinylSlotItemContext::Make(currentCarVinyls, tap));  // the way back to his own
        for (auto& pack : VinylRules::Packs())
            view->NewVinyls.Add(VinylSlotItemContext::Make(VinylRules::ReadPack(pack), tap));
        return OnSelectPackVinylsClick(*view->NewVinyls[0]);
    }
    for (auto& vinyl : GlobalData::Configurations->Vinyls) {
        if (vinyl->category != category.Vinyl->Id) continue;
        auto shown = New<VinylItem>();
        shown->Id = vinyl->id;
        shown->ColorId = VinylRules::NewColour;
        view->NewVinyls.Add(VinylSlotItemContext::Make(
            shown, VINYL, [this](VinylSlotItemContext& entry) { OnSelectNewVinylClick(entry); }));
    }
}

void StyleVinilsController::OnSelectNewVinylClick(const VinylSlotItemContext& entry) {
    Ptr<VinylItem> vinyl = VinylRules::Add(*carData, entry.Vinyl->Id);
    CarPlaceController::Instance()->AddVinyl(vinyl);
    Edit(vinyl);
    TellCarChanged();
}

void StyleVinilsController::OnSelectPackVinylsClick(VinylSlotItemContext& pack) {
    Choose(view->NewVinyls, pack);
    VinylRules::Wear(*carData, pack.packVinyls);
    Refresh();
}

void StyleVinilsController::Refresh() {
    CarPlaceController::Instance()->RefreshVinyls();
    TellCarChanged();
}

// ------------------------------------------------------------------------------------------------------ the chosen one

void StyleVinilsController::OnClickColor() {
    if (!tool->Selected()) return;
    ShowChoices(1, PaintsWith(&PaintConfig::type_add), tool->Selected()->ColorId);
    Show(view->IsActiveSelectColor);
}
void StyleVinilsController::Apply(const std::string& id) { tool->PaintVinyl(id); }

void StyleVinilsController::OnClickFlipVinylHandler() { tool->FlipVinyl(); }

void StyleVinilsController::OnClickBodyOrGlass() {
    if (!tool->Selected()) return;
    tool->SwitchTarget();
    view->IsTargetTypeBody = tool->Selected()->TargetType == VinylTargetType::Body;
}

void StyleVinilsController::OnClickRemove() {
    const Ptr<VinylItem> vinyl = tool->Selected();
    if (!vinyl) return;
    VinylRules::Remove(*carData, *vinyl);
    ShowCurrentVinyls();
    TellCarChanged();
}

void StyleVinilsController::OnClickRemoveAll() {
    carData->Vinyls.clear();
    Refresh();
    ShowCurrentVinyls();
}

void StyleVinilsController::OnClickBySide() {
    view->IsActiveViewCurrentVinyls = false;
    auto panel = UiController::Instance()->LoadPanel<VinylsPanelController>("VinylsPanel", Object());
    panel->Initialize(carData, *tool, [this] { ShowCurrentVinyls(); });
}

// --------------------------------------------------------------------------------------------------------------- order

int StyleVinilsController::IndexOf(const VinylSlotItemContext& entry) const {
    for (int i = 0; i < view->CurrentVinyls.Count(); ++i)
        if (view->CurrentVinyls[i].Get() == &entry) return i;
    return -1;
}

bool StyleVinilsController::CanReorder(const VinylSlotItemContext& entry) const {
    return view->IsActiveViewCurrentVinyls && IndexOf(entry) >= 0;
}

void StyleVinilsController::MoveEntry(const VinylSlotItemContext& entry, const VinylSlotItemContext& after) {
    int from = IndexOf(entry), before = IndexOf(after), to = from < before ? before : before + 1;
    if (from >= 0 && before >= 0 && from != to) view->CurrentVinyls.Move(from, to);
}

void StyleVinilsController::MoveEntry(const VinylSlotItemContext& entry, int places) {
    int from = IndexOf(entry), to = from + places;
    if (from >= 0 && to >= 0 && to < view->CurrentVinyls.Count()) view->CurrentVinyls.Move(from, to);
}

void StyleVinilsController::ApplyNewVinylsOrder() {
    List<Ptr<VinylItem>> order;
    for (auto& entry : view->CurrentVinyls) order.push_back(entry->Vinyl);
    if (order == carData->Vinyls || order.Count() != carData->Vinyls.Count()) return;
    carData->Vinyls = currentCarVinyls = order;
    Refresh();
}

}  // namespace Game
