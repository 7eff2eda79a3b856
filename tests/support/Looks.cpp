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
#include "engine/ui/RectTransform.h"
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

void Looks::Check(SceneObject& object, const std::string& name) {
    float unit = Canvas::Of(object)->PixelsPerUnit();
    for (Label* label : object.FindAll<Label>())
        if (!label->plain && label->IsCut()) ADD_FAILURE() << name << ": \"" << label->GetText() << "\" doesn't fit";
    for (Selectable* target : object.FindAll<Selectable>()) {
        Rect place = RectTransform::Of(target->Object()).ScreenRect();
        if (place.width / unit < 43.9f || place.height / unit < 43.9f)
            ADD_FAILURE() << name << ": " << target->Name() << " is too small to press";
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
