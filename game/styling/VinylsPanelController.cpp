#include "game/styling/VinylsPanelController.h"

#include "game/camera/OrbitCamera.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/styling/CarPlaceController.h"
#include "game/styling/VinylTool.h"

namespace Game {

FIELDS(StylePanelController)
FIELDS(VinylsPanelContext, Side, Slots, Categories, Items, Paints, PanelState, IsList, IsSlot, IsActiveForm,
       IsActiveColor, CanCopy)
FIELDS(VinylsPanelController)
HANDLERS(StylePanelController, Return)
HANDLERS(VinylsPanelController, OnClickSide, SelectVinyl, SelectColor, FlipVinyl, CopyVinyl, DeleteVinyl)

using enum VinylSlotItemContext::SlotItemTypes;

namespace {

struct SideView {
    VinylRules::Side side;
    const char* view;      // of the camera
    const char* editView;  // while one sticker is worked on
};
const SideView sides[] = {{{VinylSideType::Left}, "vinyls_left", "vinyls_left_edit"},
                          {{VinylSideType::Right}, "vinyls_right", "vinyls_right_edit"},
                          {{VinylSideType::Top}, "vinyls_top", "vinyls_top_edit"},
                          {{VinylSideType::Full, VinylTargetType::Glass}, "vinyls_glass", "vinyls_glass_edit"}};

}  // namespace

const VinylRules::Side& VinylsPanelController::Shown() const { return sides[context->Side].side; }

void VinylsPanelController::Initialize(const Ptr<CarData>& edited, VinylTool& withTool, std::function<void()> then) {
    car = edited;
    tool = withTool;
    closed = std::move(then);
    FindInChildren<PanelToMovedVinyl>(true)->tool = withTool;
    context = ContextOf<VinylsPanelContext>(Object());
    for (auto& category : VinylRules::Categories())
        context->Categories.Add(VinylSlotItemContext::Make(
            category, CATEGORY, [this](VinylSlotItemContext& tapped) { FilterItems(tapped); }));
    OnClickSide(0);
}

void VinylsPanelController::OnClickSide(int side) {
    if (side < 0 || side >= static_cast<int>(std::size(sides))) return;
    context->Side = side;
    context->CanCopy = side < 2;
    Console::Log(std::string("Vinyls panel: ") + sides[side].view);
    SetState(0);
}

void VinylsPanelController::SetState(int state) {
    context->PanelState = state;
    context->IsList = state == 0;
    context->IsSlot = state > 0;
    context->IsActiveForm = state == 2;
    context->IsActiveColor = state == 3;
    if (state > 0) return;
    tool->Select(nullptr);
    current = nullptr;
    ListSlots();
    OrbitCamera::Current()->RotateToTypeId(sides[context->Side].view);
}

void VinylsPanelController::ListSlots() {
    auto tap = [this](VinylSlotItemContext& slot) { OnSelectSlotClick(slot); };
    context->Slots.Clear();
    for (auto& vinyl : car->Vinyls)
        if (Shown().Has(*vinyl)) context->Slots.Add(VinylSlotItemContext::Make(vinyl, VINYL, tap));
    context->Slots.Add(VinylSlotItemContext::Make(Ptr<VinylItem>(), VINYL, tap));
}

void VinylsPanelController::Return() {
    if (context->PanelState > 0) return SetState(std::min(1, context->PanelState - 1));
    OrbitCamera::Current()->RotateToTypeId("vinyls_editor");
    closed();
    Object().Destroy();
}

// ------------------------------------------------------------------------------------------------------ the chosen one

void VinylsPanelController::OnSelectSlotClick(VinylSlotItemContext& slot) {
    Choose(context->Slots, slot);
    if (!slot.Vinyl) slot.Vinyl = Shown().NewVinyl();  // joins the car with its first picture
    for (auto& entry : context->Slots)
        if (entry->IsActive) current = entry;
    if (!slot.Vinyl->Id.empty()) tool->Select(slot.Vinyl);
    auto config = ConfigurationsExtensions::GetConfiguration(*slot.Vinyl);
    SetState(1);
    OrbitCamera::Current()->RotateToTypeId(sides[context->Side].editView);
    if (!config && !slot.Vinyl->Id.empty()) return;  // this version doesn't have it, and can't exchange it
    for (auto& category : context->Categories)
        if (category->Vinyl->Id == (config ? config->category : context->Categories[0]->Vinyl->Id))
            FilterItems(*category);
}

void VinylsPanelController::FilterItems(VinylSlotItemContext& category) {
    Choose(context->Categories, category);
    context->Items.Clear();
    for (auto& vinyl : GlobalData::Configurations->Vinyls) {
        if (vinyl->category != category.Vinyl->Id) continue;
        context->Items.Add(VinylSlotItemContext::Make(
            vinyl->id, VINYL, [this](VinylSlotItemContext& item) { OnSelectVinylClick(item); }));
    }
    SelectVinyl();
}

void VinylsPanelController::SelectVinyl() {
    for (auto& item : context->Items) item->IsActive = current && current->Vinyl->Id == item->Vinyl->Id;
    SetState(2);
}

void VinylsPanelController::OnSelectVinylClick(VinylSlotItemContext& item) {
    if (!current) return;
    const Ptr<VinylItem> vinyl = current->Vinyl;
    if (vinyl->Id.empty()) {
        VinylRules::SetPicture(*vinyl, item.Vinyl->Id);
        car->Vinyls.push_back(vinyl);
        CarPlaceController::Instance()->AddVinyl(vinyl);
        tool->Select(vinyl);
        TellCarChanged();
    } else if (auto before = ConfigurationsExtensions::GetConfiguration(*vinyl)) {
        tool->ExchangeVinyl(item.Vinyl->Id);
        // The colour was chosen for another kind of picture.
        if (ConfigurationsExtensions::GetConfiguration(*vinyl)->category != before->category)
            tool->PaintVinyl(GlobalData::Configurations->Paints[0]->id);
    }
    SelectVinyl();
}

void VinylsPanelController::SelectColor() {
    context->Paints.Clear();
    for (auto& paint : GlobalData::Configurations->Paints) {
        auto item = New<ColorItemContext>();
        item->ShowPaint(*paint);
        item->IsSelected = current && current->Vinyl->ColorId == paint->id;
        item->click = [this](ColorItemContext& chosen) {
            for (auto& each : context->Paints) each->IsSelected = each.Get() == &chosen;
            if (!current) return;
            current->Vinyl->ColorId = chosen.id;
            tool->PaintVinyl(chosen.id);
        };
        context->Paints.Add(item);
    }
    SetState(3);
}

void VinylsPanelController::FlipVinyl() {
    if (current && current->Vinyl->Id.empty()) current->Vinyl->Flip = !current->Vinyl->Flip;  // for its first picture
    tool->FlipVinyl();
}

void VinylsPanelController::CopyVinyl() {
    if (!current) return;
    if (Ptr<VinylItem> copy = VinylRules::CopyToOtherSide(*car, *current->Vinyl)) {
        CarPlaceController::Instance()->AddVinyl(copy);
        tool->Select(current->Vinyl);  // the copy shows among those above it
    }
    TellCarChanged();
}

void VinylsPanelController::DeleteVinyl() {
    if (!current) return;
    VinylRules::Remove(*car, *current->Vinyl);
    tool->Select(nullptr);
    Return();  // its place stays chosen, for another picture
    TellCarChanged();
}

}  // namespace Game
