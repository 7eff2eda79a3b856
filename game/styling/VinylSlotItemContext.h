#pragma once

#include <functional>

#include "engine/draw/Texture.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/data/CarData.h"
#include "game/ui/HoldToDrag.h"

namespace Game {

// One entry of a list of stickers: a group of them, a pack that is seen by its first four, or a single one.
class VinylSlotItemContext : public Context {
public:
    enum class SlotItemTypes { CATEGORY_PACK = 1, CATEGORY, PACK_VINYL, VINYL };
    using Tap = std::function<void(VinylSlotItemContext&)>;

    Property<bool> IsEmpty, IsCategoryPackVinyls, IsCategory, IsPackVinyls, IsVinyl;
    Property<bool> IsActive;  // the chosen one of its list
    Property<bool> IsHolded;  // goes with the finger
    Property<Ptr<Texture>> VinylTexture, VinylTexture2, VinylTexture3, VinylTexture4;
    Property<Color> VinylColor{Color{1, 1, 1}}, VinylColor2{Color{1, 1, 1}}, VinylColor3{Color{1, 1, 1}},
        VinylColor4{Color{1, 1, 1}};
    Property<Ptr<Sprite>> VinylSprite;

    Ptr<VinylItem> Vinyl;  // of a category: its name as the id
    List<Ptr<VinylItem>> packVinyls;
    SlotItemTypes itemType = SlotItemTypes::VINYL;
    VinylSideType Side = VinylSideType::Full;

    static Ptr<VinylSlotItemContext> Make(const Ptr<VinylItem>& vinyl, SlotItemTypes type, Tap tap);
    static Ptr<VinylSlotItemContext> Make(const std::string& id, SlotItemTypes type, Tap tap);  // no car wears it
    static Ptr<VinylSlotItemContext> Make(const List<Ptr<VinylItem>>& pack, Tap tap);
    void Update(const Ptr<VinylItem>& vinyl);  // none: a free place
    void OnSelect();
    TYPE_OF(VinylSlotItemContext, Context)

private:
    Tap tap;
    void ShowPicture(int index, const VinylItem& vinyl);
};

Ptr<Texture> PictureOf(const VinylItem& vinyl);  // none for one that the game doesn't know

// Makes one entry the chosen one of its list.
void Choose(const Collection<VinylSlotItemContext>& list, const VinylSlotItemContext& chosen);

// An entry of the car's own stickers that is held and moved along the list changes their order on the car.
class VinylSlotItemController : public HoldToDrag {
public:
    void OnFrame() override;
    TYPE_OF(VinylSlotItemController, HoldToDrag)

protected:
    bool Take(Vector2 pointer) override;
    void Carry(const PointerEvent& event) override;
    void Drop() override;

private:
    void GoOnAtTheEnd();
    Vector2 finger{0};
    Ref<VinylSlotItemController> entered;  // under the finger
    bool wasFirst = false;                 // before it was carried
    float atTheEnd = 0;                    // seconds
    Ptr<VinylSlotItemContext> Own() const;
};

}  // namespace Game
