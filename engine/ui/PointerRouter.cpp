#include "engine/ui/PointerRouter.h"

#include <algorithm>
#include <unordered_map>

#include "engine/core/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/HastyTaps.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

namespace {
constexpr float DragThreshold = 8;  // canvas units; a finger never stays quite still
}

struct PointerRouter::Track {
    PointerEvent event;
    Ref<SceneObject> down, click, drag;  // who was pressed, who could be clicked, who could be dragged
    Ref<SceneObject> startedOver;
    std::vector<Ref<SceneObject>> entered;
    bool isDown = false, isDragging = false, startedOverUi = false;
    bool isTaken = false;  // its press was for something else
};

namespace {
Ref<SceneObject> selected;

// Who clicks twice means the same widget both times. When the first click has closed a dialog, or opened the next one,
// the second one isn't for what lies there now.
Tap lastClick;

bool IsSecond(Vector2 pixel) {
    constexpr double Quick = 0.3;  // real seconds
    return lastClick.Age() < Quick && lastClick.IsNear(pixel);
}

// Whether a finger there still meets it: a dialog or a cover may have come up since it was pressed. A held button is
// a little smaller, so a finger at its very edge counts as further inside.
bool IsReachable(SceneObject& object, Vector2 pixel) {
    constexpr float Inwards = 0.05f;
    return IsOver(pixel, object) ||
           IsOver(Lerp(pixel, RectTransform::Of(object).ScreenRect().Centre(), Inwards), object);
}

// Whether a press there is for what lies there now, and not for what was there before.
bool IsMeant(const PointerEvent& press, SceneObject* widget) {
    if (HastyTaps::Refuses(widget ? widget->Find<Button>() : nullptr, press.position)) return false;
    return !press.isSecond || (widget && lastClick.widget == widget);
}

// What one of its handlers doesn't follow, another may: a list within another one passes drags on.
float DraggedFar(const PointerEvent& event, const SceneObject& dragged) {
    Vector2 weight{0};
    for (Component* component : dragged.Components())
        if (auto* handler = dynamic_cast<DragHandler*>(component)) weight = glm::max(weight, handler->DragWeight());
    return Length((event.position - event.pressPosition) * weight);
}

// What keys go to: never what no finger could press.
SceneObject* Reachable() {
    if (!selected || !selected->IsActive() || !selected->Find<RectTransform>()) return nullptr;
    return IsOver(RectTransform::Of(*selected).ScreenRect().Centre(), *selected) ? selected.Get() : nullptr;
}

TextHandler* WriterOf(SceneObject* object) {
    auto* writer = object && object->IsActive() ? object->Find<TextHandler>() : nullptr;
    return writer && writer->TakesText() ? writer : nullptr;
}
}  // namespace

std::map<int, PointerRouter::Track>& PointerRouter::Tracks() {
    static std::map<int, Track> tracks;
    return tracks;
}

bool CatchesPointers(const Component& component) {
    static std::unordered_map<const Record*, bool> known;  // by class: the answer never changes
    auto [place, fresh] = known.try_emplace(&component.GetRecord(), false);
    if (fresh) {
        auto is = [&]<class... Handler>(Handler*...) { return (dynamic_cast<const Handler*>(&component) || ...); };
        place->second = is(static_cast<PointerEnterHandler*>(nullptr), static_cast<PointerExitHandler*>(nullptr),
                           static_cast<PointerDownHandler*>(nullptr), static_cast<PointerUpHandler*>(nullptr),
                           static_cast<PointerClickHandler*>(nullptr), static_cast<PotentialDragHandler*>(nullptr),
                           static_cast<BeginDragHandler*>(nullptr), static_cast<DragHandler*>(nullptr),
                           static_cast<EndDragHandler*>(nullptr), static_cast<DropHandler*>(nullptr),
                           static_cast<ScrollHandler*>(nullptr));
    }
    return place->second;
}

PointerRouter::Track& PointerRouter::Of(int pointer) {
    Track& track = Tracks()[pointer];
    track.event.pointer = pointer;
    return track;
}

// Objects are left from the inside out and entered from the outside in.
void PointerRouter::Hover(Track& track, SceneObject* over) {
    track.event.over = over;
    std::vector<Ref<SceneObject>> now;
    for (SceneObject* object = over; object; object = object->Parent()) now.push_back(object);
    auto has = [](auto& list, auto& object) { return std::find(list.begin(), list.end(), object) != list.end(); };
    auto before = std::exchange(track.entered, now);
    for (auto& object : before)
        if (object && !has(now, object)) Tell<PointerExitHandler>(*object, track.event);
    for (auto object = now.rbegin(); object != now.rend(); ++object)
        if (*object && !has(before, *object)) Tell<PointerEnterHandler>(**object, track.event);
}

void PointerRouter::Press(int pointer, Vector2 pixel, PointerButton button) {
    Track& track = Of(pointer);
    if (track.isDown) return;  // a second button while the first is held
    track.event.delta = Vector2(0);
    track.event.position = track.event.pressPosition = pixel;
    track.event.button = button;
    SceneObject* over = Canvas::AnyObjectAt(pixel);
    Hover(track, over);
    over = track.event.over.Get();
    track.isDown = true;
    track.isDragging = track.isTaken = false;
    track.startedOver = over;
    track.startedOverUi = over;
    track.down = NearestWith<PointerDownHandler>(over);
    track.click = NearestWith<PointerClickHandler>(over);
    track.drag = NearestWith<DragHandler>(over);
    track.event.isSecond = IsSecond(pixel);
    if (!IsMeant(track.event, track.click.Get())) track.down = track.click = track.drag = nullptr;
    // One finger, one click: a second one on the same widget would open its dialog twice.
    for (auto& [other, held] : Tracks())
        if (other != pointer && held.isDown && held.click == track.click) track.click = nullptr;
    track.event.pressed = track.down ? track.down : track.click;
    track.event.dragged = nullptr;
    if (!(selected == track.click)) Select(nullptr);
    if (track.down) Tell<PointerDownHandler>(*track.down, track.event);
    if (track.drag) Tell<PotentialDragHandler>(*track.drag, track.event);
}

void PointerRouter::Drag(Track& track) {
    if (!track.drag) return;
    if (!track.isDragging) {
        const Canvas* canvas = Canvas::Of(*track.drag);
        float threshold = DragThreshold * (canvas ? canvas->PixelsPerUnit() : 1);
        if (DraggedFar(track.event, *track.drag) < threshold) return;
        track.isDragging = true;
        HastyTaps::Forget();
        track.event.dragged = track.drag;
        if (track.down && !(track.down == track.drag)) Tell<PointerUpHandler>(*track.down, track.event);
        if (!(track.click == track.drag)) track.click = nullptr;
        if (!(track.down == track.drag)) track.down = nullptr;
        Tell<BeginDragHandler>(*track.drag, track.event);
    }
    if (track.drag) Tell<DragHandler>(*track.drag, track.event);
}

void PointerRouter::Move(int pointer, Vector2 pixel) {
    Track& track = Of(pointer);
    track.event.delta = pixel - track.event.position;
    track.event.position = pixel;
    Hover(track, Canvas::AnyObjectAt(pixel));
    if (!track.isDown) HastyTaps::Hover(pixel);
    if (track.isDown && track.event.delta != Vector2(0)) Drag(track);
}

void PointerRouter::EndDrag(Track& track) {
    if (track.isDragging && track.drag) Tell<EndDragHandler>(*track.drag, track.event);
    track.isDown = track.isDragging = false;
    track.event.dragged = track.event.pressed = nullptr;
    track.down = track.click = track.drag = nullptr;
}

void PointerRouter::Release(int pointer, Vector2 pixel, PointerButton button) {
    Track& track = Of(pointer);
    if (!track.isDown || track.event.button != button) return;
    if (pixel != track.event.position) Move(pointer, pixel);
    if (track.down) Tell<PointerUpHandler>(*track.down, track.event);
    const Tap tap{track.click, pixel, Time::Real()};
    const bool wasThere = track.startedOver && IsOver(track.event.pressPosition, *track.startedOver);
    if (!track.isDragging) HastyTaps::Add(tap, wasThere);
    SceneObject* over = track.event.over.Get();
    SceneObject* click = NearestWith<PointerClickHandler>(over);
    if (click && track.click.Get() == click && IsReachable(*click, pixel)) {
        Select(click);
        lastClick = tap;
        Tell<PointerClickHandler>(*click, track.event);
    }
    if (track.isDragging)
        if (SceneObject* target = NearestWith<DropHandler>(track.event.over.Get()))
            Tell<DropHandler>(*target, track.event);
    EndDrag(track);
}

void PointerRouter::Cancel(int pointer) {
    Track& track = Of(pointer);
    if (track.down) Tell<PointerUpHandler>(*track.down, track.event);
    EndDrag(track);
}

void PointerRouter::Leave(int pointer) { Hover(Of(pointer), nullptr); }

void PointerRouter::TakePress(int pointer) {
    Track& track = Of(pointer);
    if (track.down) Tell<PointerUpHandler>(*track.down, track.event);
    track.event.pressed = track.down = track.click = nullptr;
    track.isTaken = true;
}

void PointerRouter::Hold(SceneObject& object) {
    for (auto& [pointer, track] : Tracks()) {
        const SceneObject* held = track.down && track.down->IsActive() ? track.down.Get() : nullptr;
        const bool isFree = !held || (held != &object && held->Find<HeldButton>());
        const bool isHeard = track.isDown && !track.isDragging && !track.event.isSecond;
        // A thumb that stays where it pressed a button holds nothing below that.
        const bool rests = track.isTaken && Tap{.pixel = track.event.pressPosition}.IsNear(track.event.position);
        if (!isFree || !isHeard || rests || !IsOver(track.event.position, object)) continue;
        if (track.down) Tell<PointerUpHandler>(*track.down, track.event);
        track.event.pressed = track.down = object;
        track.click = nullptr;
        track.drag = NearestWith<DragHandler>(&object);
        Tell<PointerDownHandler>(object, track.event);
    }
}

bool PointerRouter::Scroll(Vector2 pixel, Vector2 notches) {
    PointerEvent event;
    event.pointer = MousePointer;
    event.position = pixel;
    event.scroll = notches;
    SceneObject* target = NearestWith<ScrollHandler>(Canvas::AnyObjectAt(pixel));
    return target && Tell<ScrollHandler>(*target, event);
}

void PointerRouter::Submit() {
    if (SceneObject* object = Reachable()) Submit(*object);
}
void PointerRouter::Submit(SceneObject& object) {
    auto components = object.Components();
    for (Component* component : components)
        if (auto* handler = component->IsRunning() ? dynamic_cast<SubmitHandler*>(component) : nullptr)
            Guard([&] { handler->OnSubmit(); });
}

bool PointerRouter::StartedOverUi(int pointer) { return Of(pointer).startedOverUi; }
SceneObject* PointerRouter::StartedOver(int pointer) { return Of(pointer).startedOver.Get(); }
SceneObject* PointerRouter::Selected() { return selected.Get(); }
void PointerRouter::ForgetClick() { lastClick = {}, HastyTaps::Forget(); }
void PointerRouter::Reset() { Tracks().clear(), selected = nullptr, ForgetClick(); }
void PointerRouter::Select(SceneObject* object) {
    if (selected.Get() == object) return;
    auto* before = selected ? selected->Find<TextHandler>() : nullptr;  // also one that takes no text any more
    selected = object;
    if (before) Guard([&] { before->OnFocus(false); });
    if (TextHandler* now = WriterOf(object)) Guard([&] { now->OnFocus(true); });
}

void PointerRouter::Type(std::string_view utf8) {
    if (TextHandler* writer = WriterOf(Reachable())) Guard([&] { writer->OnText(utf8); });
}
void PointerRouter::Edit(EditKey key) {
    if (TextHandler* writer = WriterOf(Reachable())) Guard([&] { writer->OnEditKey(key); });
}
bool PointerRouter::WantsText() { return WriterOf(Reachable()); }

}  // namespace Engine
