#include "tests/support/Looks.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Toggle.h"
#include "game/ui/SoundControllers.h"

using namespace Engine;

void Looks::Save(const std::string& name) {
    if (!std::getenv("PICTURES")) return;
    constexpr int Readable = 1280;  // pixels across; where a test only walks, the window is smaller
    std::filesystem::path file = SOURCE_FOLDER "/build/pictures/" + name + ".png";
    std::filesystem::create_directories(file.parent_path());
    const int width = Window::Width(), height = Window::Height(), scale = std::max(Readable / width, 1);
    if (scale > 1) {
        Window::Resize(scale * width, scale * height);
        Loop::Advance(0.01f);
    }
    Png::Save(*Screen::Picture()->ReadBack(), file.string());
    if (scale == 1) return;
    Window::Resize(width, height);
    Loop::Advance(0.01f);
}

namespace {

bool IsAbove(const SceneObject& above, const SceneObject* object) {
    while (object && object != &above) object = object->Parent();
    return object;
}

// Wherever a finger comes down on it, it meets this target. What is covered or scrolled away waits its turn.
void CheckReach(const Selectable& target, float unit, const std::string& name) {
    constexpr float Inside = 4;  // units from its edges
    const Rect place = RectTransform::Of(target.Object()).ScreenRect();
    if (!IsAbove(target.Object(), Canvas::AnyObjectAt(place.Centre()))) return;
    const Rect window(0, 0, static_cast<float>(Window::Width()), static_cast<float>(Window::Height()));
    const auto* list = target.FindInParents<ScrollView>();
    for (Vector2 side : {Vector2(-1, -1), {-1, 1}, {1, -1}, {1, 1}}) {
        const Vector2 corner = place.Centre() + side * (Vector2(place.width, place.height) / 2.f - Inside * unit);
        if (list && !list->Viewport().ScreenRect().Contains(corner)) continue;
        if (!window.Contains(corner)) ADD_FAILURE() << name << ": " << target.Name() << " sticks out of the screen";
        const SceneObject* met = Canvas::AnyObjectAt(corner);
        const auto* other = met ? met->FindInParents<Selectable>() : nullptr;
        if (other && !IsAbove(target.Object(), met) && !IsAbove(other->Object(), &target.Object()))
            ADD_FAILURE() << name << ": " << other->Name() << " lies over " << target.Name();
    }
}

// It has room in all rows and columns that hold it.
void CheckRoom(const Selectable& target, float unit, const std::string& name) {
    constexpr float Slack = 2;  // units
    const Rect place = RectTransform::Of(target.Object()).ScreenRect();
    for (SceneObject* above = target.Object().Parent(); above; above = above->Parent()) {
        const auto* element = above->Find<LayoutElement>();
        if (above->Find<ScrollView>() || (element && element->ignore)) return;
        if (!above->Find<LineLayout>()) continue;
        const Rect room = RectTransform::Of(*above).ScreenRect();
        if (std::max({room.x - place.x, room.y - place.y, place.Right() - room.Right(), place.Top() - room.Top()}) >
            Slack * unit)
            ADD_FAILURE() << name << ": " << target.Name() << " has no room in " << above->name;
    }
}

}  // namespace

void Looks::Check(SceneObject& object, const std::string& name) {
    float unit = Canvas::Of(object)->PixelsPerUnit();
    for (Label* label : object.FindAll<Label>())
        if (!label->plain && label->IsCut()) ADD_FAILURE() << name << ": \"" << label->GetText() << "\" doesn't fit";
    for (Selectable* target : object.FindAll<Selectable>()) {
        Rect place = RectTransform::Of(target->Object()).ScreenRect();
        if (place.width / unit < 43.9f || place.height / unit < 43.9f)
            ADD_FAILURE() << name << ": " << target->Name() << " is too small to press";
        CheckReach(*target, unit, name);
        CheckRoom(*target, unit, name);
        auto* button = target->Object().Find<Button>();
        bool isLive = button && button->IsInteractable() && !button->locked;
        if (isLive && button->click.Empty() && !target->Object().Find<DropDown>())
            ADD_FAILURE() << name << ": " << target->Name() << " does nothing";
        bool isButton = button || target->Object().Find<Toggle>();
        bool isTapAnywhere = place.width > Window::Width() / 2.f && place.height > Window::Height() / 2.f;
        if (isButton && !isTapAnywhere && !target->Object().Find<Game::ButtonSoundController>())
            ADD_FAILURE() << name << ": " << target->Name() << " is silent";
    }
}
