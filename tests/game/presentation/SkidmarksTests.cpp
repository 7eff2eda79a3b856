#include "game/presentation/Skidmarks.h"

#include <gtest/gtest.h>

#include "engine/core/Time.h"
#include "engine/draw/Window.h"
#include "engine/scene/Loop.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/SettingsManager.h"
#include "game/presentation/Skidsmoke.h"

using namespace Game;

namespace {

class TyresTest : public testing::Test {
protected:
    TyresTest() {
        Loop::Reset();
        Window::EnsureOpen();
        GlobalData::GameSettings = New<GameSettings>();
        ResourcesManager::InstantiatePrefab(SceneObject::Make("road"), "Prefabs/VFX/Tyres");
        Loop::Advance(0.1f);
    }
    ~TyresTest() override {
        GlobalData::GameSettings = nullptr;
        Loop::Reset();
    }
};

TEST_F(TyresTest, LeaveMarksThatGoOnFromTheirLastSection) {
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
}

// Where two puffs are nearer than others, and the next one further away, a trail of smoke flickers.
TEST_F(TyresTest, SmokeEvenlyWhateverPicturesTake) {
    const Skidsmoke& smoke = *Skidsmoke::Instance();
    for (int pictures : {12, 45, 60, 144}) {  // a second
        std::vector<double> times;
        for (int i = 0; i < pictures; ++i) {
            Loop::Advance(1 / static_cast<float>(pictures));
            for (float ago : smoke.Puffs()) times.push_back(Time::Game() - ago);
        }
        EXPECT_NEAR(times.size(), 60, 1) << pictures;
        for (size_t i = 1; i < times.size(); ++i)
            EXPECT_NEAR(times[i] - times[i - 1], Skidsmoke::Between, 0.0001) << pictures;
    }
}

}  // namespace
