#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Context.h"
#include "game/data/CarData.h"
#include "game/ui/DialogController.h"

namespace Game {

class VinylsPacksItemContext : public Context {
public:
    Property<Ptr<Texture>> Image;  // its first sticker
    Property<std::string> Name;
    Property<bool> IsSelected;
    List<Ptr<VinylItem>> vinyls;
    std::function<void(VinylsPacksItemContext&)> tap;
    void OnSelect() { tap(*this); }
    TYPE_OF(VinylsPacksItemContext, Context)
};

class VinylsPacksContext : public Context {
public:
    Collection<VinylsPacksItemContext> Packs;
    Property<bool> CanApply;  // one is tried on
    TYPE_OF(VinylsPacksContext, Context)
};

// Ready-made sets of stickers. A tap tries one on; whoever leaves without keeping it has his own again.
class VinylsPacksController : public DialogController {
public:
    bool usingCamera = false;
    Vector3 cameraTarget{0};
    std::string cameraViewId;

    void Initialize(const Ptr<CarData>& car);
    void OnClickApply();
    void OnClickCancel();
    void OnClickReturn();
    void Close(bool result) override;
    TYPE_OF(VinylsPacksController, DialogController)

private:
    void Choose(const VinylsPacksItemContext* pack);
    void OnClickPackItem(VinylsPacksItemContext& pack);
    Ptr<CarData> car;
    List<Ptr<VinylItem>> tried;
    Ptr<VinylsPacksContext> context;
};

}  // namespace Game
