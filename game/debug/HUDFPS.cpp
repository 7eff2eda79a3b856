#include "game/debug/HUDFPS.h"

#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "game/frame/ConsoleController.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"

namespace Game {

FIELDS(HUDFPS, rate, cost, updateColor, allowDrag, frequency, nbDecimal, keepHistory)

HUDFPS* HUDFPS::Shown() { return Scenes::FindFirst<HUDFPS>(); }

void HUDFPS::Switch() {
    if (auto* shown = Shown()) return shown->Object().Destroy();
    // The log's canvas lies above all others.
    if (auto* log = Scenes::FindFirst<ConsoleController>())
        ResourcesManager::InstantiatePrefab(*log->Object().Parent(), "Ui/Panels/FrameRate");
}

Color HUDFPS::ColourOf(float rate) { return ParseColor(rate >= 30 ? "Gain" : rate > 10 ? "Loss" : "You"); }

void HUDFPS::OnEnabled() { Listen(EventManager::Instance(), EventTypeConstants::RACE_UI_SHOW, &HUDFPS::OnRaceShown); }

void HUDFPS::OnStart() {
    InvokeRepeating(&HUDFPS::FpsGraph, 0, frequency);
    StartTask(Measure());
}

// What a frame has cost is known at its end.
Task<> HUDFPS::Measure() {
    while (true) {
        co_await EndOfFrame();
        for (auto& step : Loop::Timings())
            (step.name == "cameras" || step.name == "canvases" ? drawSeconds : gameSeconds) += step.seconds;
    }
}

void HUDFPS::OnFrame() {
    if (Time::Delta() == 0) return;
    accum += Time::Scale() / Time::Delta();
    ++frames;
}

void HUDFPS::FpsGraph() {
    if (frames == 0) return;
    float sample = accum / static_cast<float>(frames);
    if (keepHistory) fpsHistory.push_back(sample);
    std::string decimals = nbDecimal > 0 ? "." + std::string(static_cast<size_t>(std::min(nbDecimal, 10)), '0') : "";
    rate->SetText(Format("{0:0" + decimals + "} FPS", sample));
    if (updateColor) rate->SetColour(ColourOf(sample));
    auto milliseconds = [this](double seconds) { return seconds * 1000 / frames; };
    cost->SetText(
        Format("CPU: {0:0.00} ms\nGraphics: {1:0.00} ms", milliseconds(gameSeconds), milliseconds(drawSeconds)));
    accum = 0;
    frames = 0;
    gameSeconds = drawSeconds = 0;
}

void HUDFPS::OnDrag(const PointerEvent& event) {
    if (!allowDrag) return;
    auto& rect = RectTransform::Of(Object());
    rect.SetAnchoredPosition(rect.AnchoredPosition() + event.delta / Canvas::Of(Object())->PixelsPerUnit());
}

}  // namespace Game
