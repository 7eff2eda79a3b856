#include "game/ui/InfiniteScrollerController.h"

#include <cmath>

#include "engine/core/Log.h"

namespace Game {

ENUM_VALUES(ScrollerDirection, Vertical, Horizontal)
FIELDS(InfiniteScrollerController, isInitializeUponStarting, isInitializeInCoroutine, scrollDirection, isLoop,
       itemPrefab, countVirtualItems, spacing, height, width)

namespace {
int Wrapped(int index, int count) { return (index % count + count) % count; }
}  // namespace

void InfiniteScrollerController::OnCreated() { scroller = Find<ScrollView>(); }

void InfiniteScrollerController::OnStart() {
    if (isInitializeUponStarting && !isInit && !creation) Initialize(0);
}

bool InfiniteScrollerController::Verify() {
    if (isVerified) return true;
    isVerified = itemPrefab && scroller && scroller->Content();
    if (isVerified)
        scroller->changed.Add(this, &InfiniteScrollerController::OnScroll);
    else
        Log::Warning("[InfiniteScroller] Verification failed. The initialization will not be performed.");
    return isVerified;
}

void InfiniteScrollerController::Initialize(int first) {
    if (!Verify()) return;
    ClearItems();
    PrepareContent();
    if (isInitializeInCoroutine)
        creation = StartTask(Create(first));
    else
        RunImmediately(Create(first));
}

void InfiniteScrollerController::PrepareContent() {
    scroller->StopMovement();
    scroller->vertical = IsVertical();
    scroller->horizontal = !IsVertical();
    if (isLoop)
        scroller->movement = ScrollMovement::Unrestricted;
    else if (scroller->movement == ScrollMovement::Unrestricted)
        scroller->movement = ScrollMovement::Elastic;
    RectTransform& content = *scroller->Content();
    content.SetPivot({0, 1});
    content.SetAnchorMin({0, IsVertical() ? 1 : 0});
    content.SetAnchorMax({IsVertical() ? 1 : 0, 1});
}

Task<> InfiniteScrollerController::Create(int first) {
    CreateItem(0);  // shows how large rows are
    float length = std::max(Step() * static_cast<float>(countVirtualItems) - spacing, 0.f);
    scroller->Content()->SetSizeDelta(IsVertical() ? Vector2(0, length) : Vector2(length, 0));
    while (rows.Count() < RowsNeeded()) {
        co_await NextFrame();
        CreateItem(rows.Count());
    }
    ScrollToElement(first, countVirtualItems);
    isInit = true;
    OnScroll();
}

// The seen ones, with parts of a row at both ends, and one before them.
int InfiniteScrollerController::RowsNeeded() const {
    Vector2 view = scroller->Viewport().Size();
    return static_cast<int>(std::ceil((IsVertical() ? view.y : view.x) / Step())) + 2;
}

void InfiniteScrollerController::CreateItem(int index) {
    SceneObject& object = Instantiate(itemPrefab, &scroller->Content()->Object());
    RectTransform& rect = RectTransform::Of(object);
    // A template may stretch across the list; only its size along it counts then.
    if (Vector2 size = rect.SizeDelta(); size.x >= 1) width = static_cast<int>(size.x);
    if (Vector2 size = rect.SizeDelta(); size.y >= 1) height = static_cast<int>(size.y);
    rect.SetPivot({IsVertical() ? 0.5f : 0, 1});
    rect.SetAnchorMin({0, IsVertical() ? 1 : 0});
    rect.SetAnchorMax({IsVertical() ? 1 : 0, 1});
    rect.SetSizeDelta(IsVertical() ? Vector2(0, height) : Vector2(width, 0));
    auto* item = object.Find<InfiniteScrollerItem>();
    rows.push_back({item ? item : &object.Add<InfiniteScrollerItem>(), index});
    Place(rows.Count() - 1, index);
}

void InfiniteScrollerController::Place(int slot, int index) {
    Row& row = rows[slot];
    row.index = index;
    if (!row.item) return;
    SceneObject& object = row.item->Object();
    object.name = std::to_string(index);
    RectTransform::Of(object).SetAnchoredPosition(GetPositionElement(index));
    bool isShown = countVirtualItems > 0 && (isLoop || (index >= 0 && index < countVirtualItems));
    object.SetActive(isShown);
    if (isShown) row.item->CallOnChanged(Wrapped(index, countVirtualItems));
}

void InfiniteScrollerController::OnScroll() {
    if (!isInit) return;
    Vector2 at = scroller->Content()->AnchoredPosition();
    indexFirst = static_cast<int>(std::floor((IsVertical() ? at.y : -at.x) / Step()));
    for (int index = indexFirst - 1; index < indexFirst - 1 + rows.Count(); ++index)
        if (int slot = Wrapped(index, rows.Count()); rows[slot].index != index) Place(slot, index);
}

void InfiniteScrollerController::UpdateAllItemsPosition() {
    for (int slot = 0; slot < rows.Count(); ++slot) Place(slot, rows[slot].index);
}

// The window may have grown.
void InfiniteScrollerController::OnFrame() {
    if (isInit && rows.Count() < RowsNeeded()) Reinitialize();
}

void InfiniteScrollerController::Reinitialize() {
    Log::Warning("[InfiniteScroller] Start re-initialization. First index: " + std::to_string(indexFirst));
    Initialize(indexFirst);
}

void InfiniteScrollerController::ClearItems() {
    creation.Stop();
    isInit = false;
    for (Row& row : rows)
        if (row.item) row.item->Object().DestroyNow();
    rows.clear();
    if (isVerified) scroller->Content()->SetSizeDelta({});  // and no bar is left for them
}

Vector2 InfiniteScrollerController::GetPositionElement(int index) const {
    float way = Step() * static_cast<float>(index);
    return IsVertical() ? Vector2(0, -way) : Vector2(way, 0);
}

void InfiniteScrollerController::ScrollToElement(int elementIndex, int totalCount) {
    ScrollToPosition(totalCount > 0 ? static_cast<float>(elementIndex) / static_cast<float>(totalCount) : 0);
}

void InfiniteScrollerController::ScrollToPosition(float part) {
    RectTransform& content = *scroller->Content();
    Vector2 at = content.AnchoredPosition(), way = content.Size() * part;
    content.SetAnchoredPosition(IsVertical() ? Vector2(at.x, way.y) : Vector2(-way.x, at.y));
}

}  // namespace Game
