#pragma once

#include "engine/core/Task.h"
#include "engine/core/ValueTypes.h"
#include "engine/ui/Label.h"
#include "engine/ui/PointerEvents.h"
#include "game/Game.h"

namespace Game {

// A small window with the frame rate, and below it what a frame costs: the game's own work, and drawing. It can be
// dragged anywhere.
class HUDFPS : public Component, public DragHandler {
public:
    Ref<Label> rate, cost;
    bool updateColor = true;  // green from 30 on, red above 10, yellow below
    bool allowDrag = true;
    float frequency = 0.5f;  // game seconds from one sample to the next
    int nbDecimal = 1;       // up to 10
    bool keepHistory = false;
    List<float> fpsHistory;  // of the last race

    static HUDFPS* Shown();  // none while it is off
    static void Switch();
    static Color ColourOf(float rate);

    void FpsGraph();  // takes a sample
    void OnDrag(const PointerEvent& event) override;
    void OnStart() override;
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(HUDFPS, Component)

private:
    void OnRaceShown() { fpsHistory.clear(); }
    Task<> Measure();
    float accum = 0;
    int frames = 0;  // since the last sample
    double gameSeconds = 0, drawSeconds = 0;
};

}  // namespace Game
