#include "game/styling/VinylsPacksController.h"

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

void VinylsPacksController::Initialize(const Ptr<CarData>& edited) {
    car = edited;
    context = ContextOf<VinylsPacksContext>(Object());
    for (auto& name : VinylRules::Packs()) {
        auto item = New<VinylsPacksItemContext>();
        item->vinyls = VinylRules::ReadPack(name);
        item->Name = LocalizationManager::Get("vinyls_" + name);
        if (!item->vinyls.empty()) item->Image = PictureOf(*item->vinyls[0]);
        item->tap = [this](VinylsPacksItemContext& pack) { OnClickPackItem(pack); };
        context->Packs.Add(item);
    }
    Console::Log("Vinyls packs: " + std::to_string(context->Packs.Count()));
    if (usingCamera) OrbitCamera::Current()->RotateToTypeId(cameraViewId, false, false, cameraTarget);
}

// The game may end while a pack is tried on, so the record isn't touched before it is kept.
void VinylsPacksController::OnClickPackItem(VinylsPacksItemContext& pack) {
    Choose(&pack);
    tried = pack.vinyls;
    CarPlaceController::Instance()->Car()->TryVinyls(tried);
}

void VinylsPacksController::Choose(const VinylsPacksItemContext* pack) {
    for (auto& each : context->Packs) each->IsSelected = each.Get() == pack;
    context->CanApply = pack != nullptr;
}

void VinylsPacksController::OnClickApply() {
    CarLook::WearVinyls(*car, tried);
    context->CanApply = false;
    TellCarChanged();
    Close(true);
}

void VinylsPacksController::OnClickCancel() {
    if (context->CanApply) CarPlaceController::Instance()->RefreshVinyls();
    Choose(nullptr);
}

void VinylsPacksController::OnClickReturn() { Close(true); }

void VinylsPacksController::Close(bool result) {
    if (IsOpened()) OnClickCancel();
    DialogController::Close(result);
}

}  // namespace Game
