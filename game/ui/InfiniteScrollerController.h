#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/ScrollView.h"
#include "game/Game.h"
#include "game/ui/InfiniteScrollerItem.h"

namespace Game {

enum class ScrollerDirection { Vertical, Horizontal };
ENUM(ScrollerDirection)

// A list of any length that only has as many rows as its window shows: a row that leaves one end comes back at the
// other and is told its new index. It stands beside a ScrollView whose content has no layout of its own. Rows are named
// after the index that they show.
class InfiniteScrollerController : public Component {
public:
    bool isInitializeUponStarting = true;
    bool isInitializeInCoroutine = false;  // makes one row a frame
    ScrollerDirection scrollDirection = ScrollerDirection::Vertical;
    bool isLoop = false;  // has no ends; indexes wrap around
    Ptr<Template> itemPrefab;
    int countVirtualItems = 50;
    float spacing = 0;
    int height = 64, width = 64;  // of a row; taken from the template when rows are made

    void Initialize(int indexFirst);              // from this row on; also after countVirtualItems changed
    void Reinitialize();                          // where it stands
    void ClearItems();                            // until the next Initialize
    void UpdateAllItemsPosition();                // tells every row its index again, after the data changed
    Vector2 GetPositionElement(int index) const;  // below the content's upper left
    void ScrollToElement(int elementIndex, int totalCount);
    void ScrollToPosition(float part);  // 0: the first row leads, 1: the last one has just gone
    bool IsInit() const { return isInit; }

    void OnCreated() override;
    void OnStart() override;
    void OnFrame() override;
    TYPE_OF(InfiniteScrollerController, Component)

private:
    bool Verify();
    void PrepareContent();
    Task<> Create(int indexFirst);
    void CreateItem(int index);
    void Place(int slot, int index);
    void OnScroll();
    bool IsVertical() const { return scrollDirection == ScrollerDirection::Vertical; }
    float Step() const { return spacing + static_cast<float>(IsVertical() ? height : width); }
    int RowsNeeded() const;

    struct Row {
        Ref<InfiniteScrollerItem> item;
        int index;  // as it lies: below 0 and beyond the end in a loop
    };
    List<Row> rows;  // row i stands in slot i mod Count
    Ref<ScrollView> scroller;
    Started<> creation;
    int indexFirst = 0;
    bool isVerified = false, isInit = false;
};

}  // namespace Game
