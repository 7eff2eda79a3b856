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
    Property<bool> CanApply;  // the car wears others than it came with
    TYPE_OF(VinylsPacksContext, Context)
};

// Ready-made sets of stickers. A tap puts one on the car for good; until it is kept, a button brings back those that
// the car wore when styling began.
class VinylsPacksController : public DialogController {
public:
    bool usingCamera = false;
    Vector3 cameraTarget{0};
    std::string cameraViewId;

    void Initialize(const Ptr<CarData>& car, const Ptr<CarData>& original);
    void OnClickApply();
    void OnClickCancel();
    void OnClickReturn();
    TYPE_OF(VinylsPacksController, DialogController)

private:
    void OnClickPackItem(const VinylsPacksItemContext& pack);
    void Choose(const VinylsPacksItemContext* pack);
    void ShowDifference();
    Ptr<CarData> car, original;
    Ptr<VinylsPacksContext> context;
};

}  // namespace Game
