#include "game/styling/VinylsPacksController.h"

#include "engine/core/Json.h"
#include "game/camera/OrbitCamera.h"
#include "game/frame/Console.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/VinylRules.h"
#include "game/styling/CarLook.h"
#include "game/styling/CarPlaceController.h"
#include "game/styling/StylingScreen.h"
#include "game/styling/VinylSlotItemContext.h"

namespace Game {

FIELDS(VinylsPacksItemContext, Image, Name, IsSelected)
HANDLERS(VinylsPacksItemContext, OnSelect)
FIELDS(VinylsPacksContext, Packs, CanApply)
FIELDS(VinylsPacksController, usingCamera, cameraTarget, cameraViewId)
HANDLERS(VinylsPacksController, OnClickApply, OnClickCancel, OnClickReturn)

void VinylsPacksController::Initialize(const Ptr<CarData>& edited, const Ptr<CarData>& before) {
    car = edited;
    original = before;
    context = ContextOf<VinylsPacksContext>(Object());
    for (auto& name : VinylRules::Packs()) {
        auto item = New<VinylsPacksItemContext>();
        item->vinyls = VinylRules::ReadPack(name);
        item->Name = LocalizationManager::Get("vinyls_" + name);
        if (!item->vinyls.empty()) item->Image = PictureOf(*item->vinyls[0]);
        item->tap = [this](VinylsPacksItemContext& pack) { OnClickPackItem(pack); };
        context->Packs.Add(item);
    }
    ShowDifference();
    Console::Log("Vinyls packs: " + std::to_string(context->Packs.Count()));
    if (usingCamera) OrbitCamera::Current()->RotateToTypeId(cameraViewId, false, false, cameraTarget);
}

void VinylsPacksController::OnClickPackItem(const VinylsPacksItemContext& pack) {
    CarLook::WearVinyls(*car, pack.vinyls);
    TellCarChanged();
    Choose(&pack);
}

void VinylsPacksController::Choose(const VinylsPacksItemContext* pack) {
    for (auto& each : context->Packs) each->IsSelected = each.Get() == pack;
    ShowDifference();
}
void VinylsPacksController::ShowDifference() { context->CanApply = ToJson(car->Vinyls) != ToJson(original->Vinyls); }

void VinylsPacksController::OnClickApply() {
    original->Vinyls = New<CarData>(*car)->Vinyls;  // two cars must not share a record
    ShowDifference();
}

void VinylsPacksController::OnClickCancel() {
    car->Vinyls = New<CarData>(*original)->Vinyls;
    CarPlaceController::Instance()->RefreshVinyls();
    TellCarChanged();
    Choose(nullptr);
}

// The menu stands in its place at once: nothing of it may fade over that.
void VinylsPacksController::OnClickReturn() {
    Object().SetActive(false);
    Close(true);
}

}  // namespace Game
