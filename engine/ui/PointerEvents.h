#pragma once

#include "engine/core/Guard.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

enum class PointerButton { Left, Right, Middle };

// A finger or the mouse, in screen pixels, y up.
struct PointerEvent {
    int pointer = 0;  // the finger's number
    PointerButton button = PointerButton::Left;
    Vector2 position{0}, delta{0}, pressPosition{0};
    Vector2 scroll{0};         // of the wheel, in notches
    bool isSecond = false;     // pressed once more, right after a click on the same widget
    Ref<SceneObject> pressed;  // what took the press
    Ref<SceneObject> dragged;  // what is being dragged, while it is
    Ref<SceneObject> over;     // what lies under the pointer
};
inline constexpr int MousePointer = 0;  // the mouse is the first finger

// What a component implements to hear of pointers. An event goes to the nearest object, from the touched one upwards,
// that has such a component; entering and leaving concern every object on the way.
#define POINTER_HANDLER(Name, Function)                       \
    class Name {                                              \
    public:                                                   \
        virtual ~Name() = default;                            \
        virtual void Function(const PointerEvent& event) = 0; \
        static constexpr auto Call = &Name::Function;         \
    };
POINTER_HANDLER(PointerEnterHandler, OnPointerEnter)
POINTER_HANDLER(PointerExitHandler, OnPointerExit)
POINTER_HANDLER(PointerDownHandler, OnPointerDown)
POINTER_HANDLER(PointerUpHandler, OnPointerUp)  // to what took the press, wherever the pointer is now
POINTER_HANDLER(PointerClickHandler, OnPointerClick)
POINTER_HANDLER(PotentialDragHandler, OnPotentialDrag)  // pressed on something that can be dragged
POINTER_HANDLER(BeginDragHandler, OnBeginDrag)
POINTER_HANDLER(EndDragHandler, OnEndDrag)
POINTER_HANDLER(DropHandler, OnDrop)
POINTER_HANDLER(ScrollHandler, OnScroll)
#undef POINTER_HANDLER

class DragHandler {
public:
    virtual ~DragHandler() = default;
    virtual void OnDrag(const PointerEvent& event) = 0;
    virtual Vector2 DragWeight() const { return Vector2(1); }  // what counts of a way, across and up, to begin a drag
    static constexpr auto Call = &DragHandler::OnDrag;
};

class SubmitHandler {  // the enter key, for what was clicked last
public:
    virtual ~SubmitHandler() = default;
    virtual void OnSubmit() = 0;
};

// Calls all such handlers of one object, in component order. Returns whether it has any.
template <class Handler>
bool Tell(SceneObject& object, const PointerEvent& event) {
    bool any = false;
    auto components = object.Components();
    for (Component* component : components) {
        auto* handler = component->IsAlive() && component->IsRunning() ? dynamic_cast<Handler*>(component) : nullptr;
        if (!handler) continue;
        any = true;
        Guard([&] { (handler->*Handler::Call)(event); });
    }
    return any;
}

// Passes an event on to every such handler on every object above, nearest first: an inner widget lets the list around
// it scroll.
template <class Handler>
void PassOn(const SceneObject& from, const PointerEvent& event) {
    std::vector<Ref<SceneObject>> above;
    for (SceneObject* object = from.Parent(); object; object = object->Parent()) above.push_back(object);
    for (auto& object : above)
        if (object) Tell<Handler>(*object, event);
}

// The nearest object with such a handler, from this one upwards; none when there is none.
template <class Handler>
SceneObject* NearestWith(SceneObject* object) {
    for (; object; object = object->Parent())
        for (Component* component : object->Components())
            if (component->IsRunning() && dynamic_cast<Handler*>(component)) return object;
    return nullptr;
}

bool CatchesPointers(const Component& component);  // has any of these handlers

}  // namespace Engine
