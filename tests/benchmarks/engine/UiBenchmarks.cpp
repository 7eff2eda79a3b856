#include <benchmark/benchmark.h>

#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/files/Resources.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"

using namespace Engine;

namespace {

// A full screen: 125 list rows, each with about four pictures and texts, among 2,000 objects.
struct Crowd {
    Crowd() {
        Resources::SetRoots({SOURCE_FOLDER "/content", ASSETS_FOLDER});
        Loop::Reset();
        SceneObject& root = SceneObject::Make("Root");
        canvas = &root.Add<Canvas>();
        list = &SceneObject::Make("List", &root);
        RectTransform::Of(*list);
        list->Add<GridLayout>().cell = {190, 44};
        auto row = Template::Load("Ui/Elements/ListRow");
        for (int i = 0; i < 125; ++i)
            RectTransform::Of(Instantiate(row, list))
                .Object()
                .FindInChildren<Label>()
                ->SetText("Row " + std::to_string(i));
        int objects = 0;
        root.ForAll([&](SceneObject&) { ++objects; });
        for (; objects < 2000; ++objects) SceneObject::Make("Object");
        Loop::Advance(0.02f, 20);
        canvas->Refresh();
    }
    ~Crowd() { Loop::Reset(); }
    Canvas* canvas;
    SceneObject* list;
};

// Reach: under 1 ms a frame, without the drawing itself.
void StillWidgets(benchmark::State& state) {
    Crowd crowd;
    for (auto _ : state) {
        Loop::Advance(0.01f);
        crowd.canvas->Refresh();
    }
    state.counters["triangles"] = static_cast<double>(crowd.canvas->Corners().size()) / 3;
}
BENCHMARK(StillWidgets)->Unit(benchmark::kMillisecond);

void OneTextChanges(benchmark::State& state) {
    Crowd crowd;
    auto* label = crowd.list->FindInChildren<Label>();
    int count = 0;
    for (auto _ : state) {
        label->SetText(std::to_string(++count));
        Loop::Advance(0.01f);
        crowd.canvas->Refresh();
    }
}
BENCHMARK(OneTextChanges)->Unit(benchmark::kMillisecond);

void AllWidgetsScroll(benchmark::State& state) {
    Crowd crowd;
    auto& rect = RectTransform::Of(*crowd.list);
    for (auto _ : state) {
        rect.SetAnchoredPosition(rect.AnchoredPosition() + Vector2(0, 0.1f));
        Loop::Advance(0.01f);
        crowd.canvas->Refresh();
    }
}
BENCHMARK(AllWidgetsScroll)->Unit(benchmark::kMillisecond);

void AddARowAndReadTheHeight(benchmark::State& state) {
    Crowd crowd;
    auto row = Template::Load("Ui/Elements/ListRow");
    for (auto _ : state) {
        Instantiate(row, crowd.list);
        benchmark::DoNotOptimize(RectTransform::Of(*crowd.list).Height());
        state.PauseTiming();
        crowd.list->Child(0).DestroyNow();
        state.ResumeTiming();
    }
}
BENCHMARK(AddARowAndReadTheHeight)->Unit(benchmark::kMillisecond)->Iterations(500);

// A whole frame with the drawing, on one core without a graphics card.
void FrameWithWidgets(benchmark::State& state) {
    Crowd crowd;
    Window::EnsureOpen();
    Screen::Picture()->GetPixel(0, 0);  // what earlier benchmarks left to draw
    for (auto _ : state) {
        Loop::Advance(0.01f);
        Screen::Picture()->GetPixel(0, 0);  // waits until it is drawn
    }
}
BENCHMARK(FrameWithWidgets)->Unit(benchmark::kMillisecond);

}  // namespace
