#include "game/presentation/Skidmarks.h"

#include <gtest/gtest.h>

#include "engine/draw/Window.h"
#include "engine/scene/Loop.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/SettingsManager.h"

using namespace Game;

namespace {

TEST(SkidmarksTest, TyreMarksGoOnFromTheirLastSection) {
    Loop::Reset();
    Window::EnsureOpen();
    GlobalData::GameSettings = New<GameSettings>();
    ResourcesManager::InstantiatePrefab(SceneObject::Make("road"), "Prefabs/VFX/Tyres");
    Loop::Advance(0.1f);
    Skidmarks& marks = *Skidmarks::Instance();
    auto add = [&](float metres, int last) { return marks.AddSkidMark({metres, 0, 0}, Up, 0.5f, last); };
    int first = add(0, Skidmarks::None);
    EXPECT_EQ(add(0.2f, first), first) << "too near to add anything";
    int second = add(0.3f, first);
    EXPECT_EQ(second, first + 1);
    EXPECT_EQ(marks.AddSkidMark({1, 0, 0}, Up, -0.1f, second), Skidmarks::None);
    int last = second;
    for (int i = 0; i < 600; ++i) last = add(1 + static_cast<float>(i), last);  // over the oldest ones
    EXPECT_GE(last, 0);
    EXPECT_LT(last, 512);

    GlobalData::GameSettings->SkidmarksEnabled = false;
    EventManager::DispatchEvent(SettingsChangedEvent());
    EXPECT_EQ(add(0, last), Skidmarks::None);
    GlobalData::GameSettings = nullptr;
    Loop::Reset();
}

}  // namespace
