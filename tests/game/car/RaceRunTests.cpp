#include <gmock/gmock.h>

#include <functional>

#include "engine/core/Errors.h"
#include "engine/scene/Loop.h"
#include "game/frame/EventManager.h"
#include "tests/game/car/FakeRun.h"

using namespace Game;
using enum RacePhase;
using testing::ElementsAre;

namespace {

// Two who listen: the first one may answer a phase, the second one only hears.
class RaceRunTest : public testing::Test {
protected:
    RaceRunTest() {
        Loop::Reset();
        EventManager::AddEventListener(RacePhaseChangedEvent::RACE_PHASE_CHANGED, {this, &RaceRunTest::Answer});
        EventManager::AddEventListener(RacePhaseChangedEvent::RACE_PHASE_CHANGED, {this, &RaceRunTest::Hear});
    }
    ~RaceRunTest() override {
        EventManager::RemoveEventListener(RacePhaseChangedEvent::RACE_PHASE_CHANGED, {this, &RaceRunTest::Answer});
        EventManager::RemoveEventListener(RacePhaseChangedEvent::RACE_PHASE_CHANGED, {this, &RaceRunTest::Hear});
        Loop::Reset();
    }
    static FakeRun& Make() { return SceneObject::Make("race").Add<FakeRun>(); }
    void Answer(const RacePhaseChangedEvent& event) { answer(event.Phase); }
    void Hear(const RacePhaseChangedEvent& event) {
        heard.push_back(event.Phase);
        if (auto* run = RaceRun::Current()) {
            EXPECT_EQ(run->Phase(), event.Phase);
        }
    }
    std::function<void(RacePhase)> answer = [](RacePhase) {};
    std::vector<RacePhase> heard;
};

TEST_F(RaceRunTest, EverybodyHearsAPhaseBeforeTheOneThatFollowsFromIt) {
    FakeRun& run = Make();
    answer = [&](RacePhase phase) {
        if (phase != StartAnimation) return;
        run.SetPhase(Ready);
        run.SetPhase(Ready);
        run.SetPhase(Steady);
    };
    run.SetPhase(StartAnimation);
    run.SetPhase(Steady);
    EXPECT_THAT(heard, ElementsAre(StartAnimation, Ready, Steady));
}

TEST_F(RaceRunTest, GoesOnAfterAListenersFault) {
    FakeRun& run = Make();
    answer = [&](RacePhase phase) {
        if (phase != StartAnimation) return;
        run.SetPhase(Ready);
        throw RangeError("a listener's fault");
    };
    EXPECT_THROW(run.SetPhase(StartAnimation), RangeError);
    run.SetPhase(Go);
    EXPECT_THAT(heard, ElementsAre(Go));
}

TEST_F(RaceRunTest, TellsNothingMoreOnceAListenerHasEndedTheRace) {
    FakeRun& run = Make();
    answer = [&](RacePhase) {
        run.Object().DestroyNow();
        run.SetPhase(Ready);
    };
    run.SetPhase(StartAnimation);
    EXPECT_THAT(heard, ElementsAre(StartAnimation));
    EXPECT_EQ(RaceRun::Current(), nullptr);
}

TEST_F(RaceRunTest, TheOneEnabledLastCounts) {
    FakeRun &menu = Make(), &race = Make();
    EXPECT_EQ(RaceRun::Current(), &race);
    race.Object().SetActive(false);
    EXPECT_EQ(RaceRun::Current(), &menu);
    race.Object().SetActive(true);
    menu.Object().SetActive(false);
    EXPECT_EQ(RaceRun::Current(), &race);
    race.SetEnabled(false);
    EXPECT_EQ(RaceRun::Current(), nullptr);
}

}  // namespace
