#include <benchmark/benchmark.h>

#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"

using namespace Engine;

namespace {

class Still : public Component {
public:
    TYPE_OF(Still, Component)
};
FIELDS(Still)

class Busy : public Component {
public:
    void OnFrame() override { ++frames; }
    int frames = 0;
    TYPE_OF(Busy, Component)
};
FIELDS(Busy)

Task<> Forever(int kind) {
    for (;;) {
        if (kind == 0)
            co_await NextFrame();
        else
            co_await Seconds(1000);
    }
}

// Reach: under 0.5 ms a frame.
void WaitingTasks(benchmark::State& state) {
    Loop::Reset();
    Still& owner = SceneObject::Make("owner").Add<Still>();
    for (int i = 0; i < 10000; ++i) owner.StartTask(Forever(static_cast<int>(state.range(0))));
    for (auto _ : state) Loop::Advance(0.001f);
    Loop::Reset();
}
BENCHMARK(WaitingTasks)->ArgName("seconds")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// Reach: under 1 ms with 500 widgets beside them.
void QuietObjects(benchmark::State& state) {
    Loop::Reset();
    for (int i = 0; i < 2000; ++i) {
        SceneObject& object = SceneObject::Make("object");
        object.Add<Still>();
        if (state.range(0)) object.Add<Busy>();
    }
    for (auto _ : state) Loop::Advance(0.001f);
    Loop::Reset();
}
BENCHMARK(QuietObjects)->ArgName("callbacks")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void StartTask(benchmark::State& state) {
    Loop::Reset();
    Still& owner = SceneObject::Make("owner").Add<Still>();
    for (auto _ : state) owner.StartTask([]() -> Task<> { co_return; });
    Loop::Reset();
}
BENCHMARK(StartTask);

}  // namespace
