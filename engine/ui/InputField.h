#pragma once

#include "engine/scene/Action.h"
#include "engine/ui/Selectable.h"

namespace Engine {

enum class EditKey { Left, Right, Home, End, Backspace, Delete, Enter, Escape, MarkAll };

// What the keyboard writes into: the widget that was clicked last.
class TextHandler {
public:
    virtual ~TextHandler() = default;
    virtual bool TakesText() const = 0;
    virtual void OnText(std::string_view utf8) = 0;
    virtual void OnEditKey(EditKey key) = 0;
    virtual void OnFocus(bool focused) = 0;
};

// One line of text that a player writes.
class InputField : public Selectable, public PointerClickHandler, public TextHandler {
public:
    std::string text;
    int longest = 200;       // letters
    bool digits = false;     // takes nothing else
    Ref<Label> label, hint;  // the hint shows while the field is empty
    Ref<SceneObject> caret;
    Ref<SceneObject> mark;   // behind the letters, while all of them are marked; begins where they do
    Ref<SceneObject> frame;  // shown while the field has the keyboard
    Action changed;          // takes the text; on every letter
    Action ended;            // takes the text; when the player is done

    void SetText(const std::string& value);  // tells `changed`, on a real change
    void SetTextQuietly(const std::string& value);

    bool TakesText() const override { return IsInteractable(); }
    void OnText(std::string_view utf8) override;
    void OnEditKey(EditKey key) override;
    void OnFocus(bool focused) override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnEnabled() override;
    void OnDisabled() override;  // gives the keyboard back
    void OnLateFrame() override;
    TYPE_OF(InputField, Selectable)

private:
    void Edit(std::u32string to, size_t newCursor);
    void ShowText();
    size_t cursor = 0;  // letters before it
    bool focused = false;
    bool isMarked = false;  // what is written next takes the place of all
    std::string before;     // what Escape brings back
};

}  // namespace Engine
