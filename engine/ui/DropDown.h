#pragma once

#include "engine/scene/Action.h"
#include "engine/scene/Template.h"
#include "engine/ui/Button.h"

namespace Engine {

// One entry of a drop-down. Derive from it to carry a value of any type.
class DropDownOption {
public:
    DropDownOption(std::string text, Ptr<Sprite> image = nullptr) : text(std::move(text)), image(std::move(image)) {}
    virtual ~DropDownOption() = default;
    std::string text;
    Ptr<Sprite> image;
};
template <class T>
class ValueOption : public DropDownOption {
public:
    ValueOption(std::string text, T value) : DropDownOption(std::move(text)), value(std::move(value)) {}
    T value;
};

// Shows the chosen option; a press opens the list of all of them over everything else.
class DropDown : public Button {
public:
    Ref<Label> caption;
    Ref<Image> picture;
    Ptr<Template> list;  // the open list: a DropDownList somewhere in it
    Action changed;      // takes the index

    const List<Ptr<DropDownOption>>& Options() const { return options; }
    void Add(Ptr<DropDownOption> option);
    void Add(const std::string& text) { Add(New<DropDownOption>(text)); }
    void Clear();
    int Index() const { return index; }  // -1 without options
    void Select(int index);              // held within what there is; tells `changed` when it is another one
    void SelectQuietly(int index);
    void Refresh();  // after an option changed
    DropDownOption* Chosen() const { return index < 0 ? nullptr : options[index].Get(); }
    template <class T>
    const T& Value() const {  // throws when the chosen option carries another type
        return Cast<ValueOption<T>>(options[index])->value;
    }

    void Press() override;
    void Close();
    bool IsOpen() const { return static_cast<bool>(open); }
    void OnDisabled() override;
    TYPE_OF(DropDown, Button)

private:
    List<Ptr<DropDownOption>> options;
    int index = -1;
    Ref<SceneObject> open;
};

// The open list: makes a row for each option and stands below the drop-down, or above it where there is more room.
class DropDownList : public Component {
public:
    Ref<RectTransform> panel, rows;
    Ptr<Template> row;  // its first label shows the option; an object "Chosen" in it stands for the chosen one
    float highest = 300;
    void Open(DropDown& from);
    void Close();
    TYPE_OF(DropDownList, Component)

private:
    Ref<RectTransform> AddRows();  // the chosen one
    void Place();
    Ref<DropDown> owner;
};

}  // namespace Engine
