#pragma once

#include <map>

#include "engine/ui/PointerEvents.h"

namespace Engine {

enum class EditKey;

// Brings fingers and mouse to the UI: finds what lies under them, tells presses, clicks and drags apart. A drag begins
// when the pointer left the place where it came down; a widget that is not itself dragged then loses its click. A click
// counts only while its widget is still what a finger there would meet, and so do keys. The second one of a double
// click is for the same widget or for none. Careful buttons want more: `engine/ui/HastyTaps.h`.
class PointerRouter {
public:
    static void Press(int pointer, Vector2 pixel, PointerButton button = PointerButton::Left);
    static void Move(int pointer, Vector2 pixel);
    static void Release(int pointer, Vector2 pixel, PointerButton button = PointerButton::Left);
    static void Cancel(int pointer);        // the system took it: no click, the drag ends
    static void Leave(int pointer);         // a finger that is gone is over nothing; the mouse stays where it is
    static void TakePress(int pointer);     // it was for something else: no click, but it may still drag
    static void Hold(SceneObject& object);  // by the fingers on it that hold nothing, or only another HeldButton
    static bool Scroll(Vector2 pixel, Vector2 notches);  // whether a widget took it
    static void Submit();                                // the enter key, for what was clicked last
    static void Submit(SceneObject& object);             // a key that stands for a click on it
    static void Type(std::string_view utf8);             // what the keyboard writes
    static void Edit(EditKey key);
    static bool WantsText();  // whether keys belong to a text field now

    static bool StartedOverUi(int pointer = MousePointer);  // where it came down
    static SceneObject* StartedOver(int pointer);           // what lay there
    static SceneObject* Selected();                         // what was clicked last
    static void Select(SceneObject* object);
    static void ForgetClick();  // the next one is meant for what is there, however soon it comes
    static void Reset();

private:
    struct Track;
    static std::map<int, Track>& Tracks();
    static Track& Of(int pointer);
    static void Hover(Track& track, SceneObject* over);
    static void Drag(Track& track);
    static void EndDrag(Track& track);
};

}  // namespace Engine
