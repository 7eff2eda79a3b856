#pragma once

#include "game/styling/StylingScreen.h"
#include "game/styling/VinylSlotItemContext.h"

namespace Game {

class StageView;
class VinylTool;

class StyleVinilsContext : public StylingContext {
public:
    Collection<VinylSlotItemContext> CurrentVinyls, CategoriesVinyls, NewVinyls;
    Property<std::string> NoVinyls;   // says so; else empty
    Property<bool> IsTargetTypeBody;  // of the selected sticker; false: it lies on the windows
    // One of them at a time.
    Property<bool> IsActiveViewCurrentVinyls, IsActiveViewCategoriesNewVinyl, IsActiveEditVinyl, IsActiveSelectColor;
    TYPE_OF(StyleVinilsContext, StylingContext)
};

// The vinyl editor: the stickers of one car, one by one, and whole packs. Every change is seen on the car and stands in
// its record at once.
class StyleVinilsController : public StylingScreen {
public:
    Ref<VinylTool> tool;

    void Initialize(const ScreenData& data) override;
    void Close() override;
    void OnClickAddVinyl();
    void OnClickReturn();
    void OnClickColor();
    void OnClickFlipVinylHandler();
    void OnClickBodyOrGlass();
    void OnClickRemove();
    void OnClickRemoveAll();
    void OnClickBySide();
    void OnClickStage();  // a sticker on the car

    bool CanReorder(const VinylSlotItemContext& entry) const;
    bool IsFirst(const VinylSlotItemContext& entry) const { return IndexOf(entry) == 0; }
    void MoveEntry(const VinylSlotItemContext& entry, const VinylSlotItemContext& after);
    void MoveEntry(const VinylSlotItemContext& entry, int places);
    void ApplyNewVinylsOrder();
    TYPE_OF(StyleVinilsController, StylingScreen)

protected:
    void Apply(const std::string& id) override;  // a colour
    void OnLeaving() override;

private:
    void Show(const Property<bool>& view);
    void ShowCurrentVinyls();
    void Edit(const Ptr<VinylItem>& vinyl);
    void OnSelectCategoryVinylClick(VinylSlotItemContext& category);
    void OnSelectNewVinylClick(const VinylSlotItemContext& entry);
    void OnSelectPackVinylsClick(VinylSlotItemContext& pack);
    void Refresh();  // the whole car wears other stickers
    int IndexOf(const VinylSlotItemContext& entry) const;

    Ptr<StyleVinilsContext> view;
    List<Ptr<VinylItem>> currentCarVinyls;  // the player's own pack, as of the last look at the list
};

}  // namespace Game
