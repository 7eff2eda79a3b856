#include "game/styling/VinylSlotItemContext.h"

#include "engine/core/Time.h"
#include "engine/core/ValueTypes.h"
#include "engine/ui/ScrollView.h"
#include "game/data/Config.h"
#include "game/data/GlobalData.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/TextureUtils.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/CarVinyl.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/styling/StyleVinilsController.h"

namespace Game {

FIELDS(VinylSlotItemContext, IsEmpty, IsCategoryPackVinyls, IsCategory, IsPackVinyls, IsVinyl, IsActive, IsHolded,
       VinylTexture, VinylTexture2, VinylTexture3, VinylTexture4, VinylColor, VinylColor2, VinylColor3, VinylColor4,
       VinylSprite)
HANDLERS(VinylSlotItemContext, OnSelect)
FIELDS(VinylSlotItemController)

Ptr<VinylSlotItemContext> VinylSlotItemContext::Make(const Ptr<VinylItem>& vinyl, SlotItemTypes type, Tap tap) {
    auto made = New<VinylSlotItemContext>();
    made->itemType = type;
    made->tap = std::move(tap);
    made->IsCategoryPackVinyls = type == SlotItemTypes::CATEGORY_PACK;
    made->IsCategory = type == SlotItemTypes::CATEGORY;
    made->IsPackVinyls = type == SlotItemTypes::PACK_VINYL;
    made->Update(vinyl);
    return made;
}

Ptr<VinylSlotItemContext> VinylSlotItemContext::Make(const std::string& id, SlotItemTypes type, Tap tap) {
    auto vinyl = New<VinylItem>();
    vinyl->Id = id;
    return Make(vinyl, type, std::move(tap));
}

Ptr<VinylSlotItemContext> VinylSlotItemContext::Make(const List<Ptr<VinylItem>>& pack, Tap tap) {
    auto made = Make(New<VinylItem>(), SlotItemTypes::PACK_VINYL, std::move(tap));
    made->packVinyls = pack;
    made->Update(made->Vinyl);
    return made;
}

void VinylSlotItemContext::Update(const Ptr<VinylItem>& vinyl) {
    Vinyl = vinyl;
    IsEmpty = !vinyl;
    IsVinyl = vinyl && itemType == SlotItemTypes::VINYL;
    VinylTexture = nullptr;
    if (!vinyl) return;
    if (itemType == SlotItemTypes::CATEGORY) {
        VinylSprite = ResourcesManager::Load<Sprite>("Sprites/VinylCategory/{0}", vinyl->Id);
    } else if (itemType == SlotItemTypes::VINYL) {
        ShowPicture(0, *vinyl);
    } else if (itemType == SlotItemTypes::PACK_VINYL) {
        for (auto* color : {&VinylColor, &VinylColor2, &VinylColor3, &VinylColor4}) *color = Color{0, 0, 0, 0};
        for (int i = 0; i < std::min(4, packVinyls.Count()); ++i) ShowPicture(i, *packVinyls[i]);
    }
}

Ptr<Texture> PictureOf(const VinylItem& vinyl) {
    auto config = ConfigurationsExtensions::GetConfiguration(vinyl);
    if (!config) return nullptr;
    return TextureUtils::LoadTexture(ResourcesManager::ToPath(Config::VINYL_TEXTURES_URI, config->textureName),
                                     CarVinyl::WrapOf(*config));  // the car wears the same picture
}

void VinylSlotItemContext::ShowPicture(int index, const VinylItem& vinyl) {
    Property<Ptr<Texture>>* pictures[] = {&VinylTexture, &VinylTexture2, &VinylTexture3, &VinylTexture4};
    Property<Color>* colors[] = {&VinylColor, &VinylColor2, &VinylColor3, &VinylColor4};
    *pictures[index] = PictureOf(vinyl);
    if (!pictures[index]->Get()) return;
    auto paint = First(GlobalData::Configurations->Paints, [&](auto& entry) { return entry.id == vinyl.ColorId; });
    if (paint) *colors[index] = ConfigurationsExtensions::GetColor(*paint);
}

void VinylSlotItemContext::OnSelect() {
    if (!IsHolded && tap) tap(*this);
}

void Choose(const Collection<VinylSlotItemContext>& list, const VinylSlotItemContext& chosen) {
    for (auto& entry : list) entry->IsActive = entry.Get() == &chosen;
}

// ----------------------------------------------------------------------------------------------------------- dragging

Ptr<VinylSlotItemContext> VinylSlotItemController::Own() const { return ContextOf<VinylSlotItemContext>(Object()); }

bool VinylSlotItemController::Take(Vector2 pointer) {
    finger = pointer;
    auto* editor = FindInParents<StyleVinilsController>();
    if (!editor || !editor->CanReorder(*Own())) return false;
    AudioController::Instance()->StartPlay(true, "UI/2911");
    Own()->IsHolded = true;
    entered = nullptr;
    wasFirst = editor->IsFirst(*Own());
    return true;
}

void VinylSlotItemController::Carry(const PointerEvent& event) {
    finger = event.position;
    auto* under = event.over ? event.over->FindInParents<VinylSlotItemController>() : nullptr;
    auto* editor = FindInParents<StyleVinilsController>();
    if (!editor || under == this) return;
    if (under)
        editor->MoveEntry(*Own(), *under->Own());
    else if (!wasFirst && entered && editor->IsFirst(*entered->Own()))  // slipped off that one
        editor->MoveEntry(*Own(), -1);
    entered = under;
}

void VinylSlotItemController::OnFrame() {
    HoldToDrag::OnFrame();
    if (IsDragging()) GoOnAtTheEnd();
}

// A finger that rests at an end of the strip moves the entry on, place by place, and the strip with it.
void VinylSlotItemController::GoOnAtTheEnd() {
    constexpr float StepTime = 0.2f, Frame = 6;  // around the held one
    auto* editor = FindInParents<StyleVinilsController>();
    auto* strip = FindInParents<ScrollView>();
    if (!editor || !strip) return;
    const RectTransform& own = RectTransform::Of(Object());
    strip->Reveal(own, Frame);
    Rect seen = strip->Viewport().ScreenRect();
    float margin = own.ScreenRect().width / 2;
    int way = finger.x < seen.x + margin ? -1 : finger.x > seen.Right() - margin ? 1 : 0;
    atTheEnd = way == 0 ? 0 : atTheEnd + Time::Delta();
    if (atTheEnd < StepTime) return;
    atTheEnd = 0;
    editor->MoveEntry(*Own(), way);
}

void VinylSlotItemController::Drop() {
    Own()->IsHolded = false;
    auto* editor = FindInParents<StyleVinilsController>();
    if (!editor) return;
    AudioController::Instance()->StartPlay(true, "UI/2911");
    editor->ApplyNewVinylsOrder();
}

}  // namespace Game
