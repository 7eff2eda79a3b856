#pragma once

#include "engine/core/Events.h"
#include "engine/scene/Component.h"
#include "engine/ui/ProgressBar.h"
#include "game/Game.h"

namespace Game {

class LoadingProgressEvent : public Event {
public:
    static constexpr const char* ID = "LoadingProgressEvent";
    explicit LoadingProgressEvent(int persentDone) : Event(ID), persentDone(persentDone) {}
    int persentDone;  // 0..100
};

// Moves the bar of the game-load overlay steadily towards the last announced share, never past it.
class LoadingProgressBarController : public Component {
public:
    static constexpr float progressSpeedMax = 1 / 3.f, progressSpeedMin = 1 / 18.f;  // shares a second
    Ref<ProgressBar> progressBar;
    float progress = 0;
    float progressDesired = 0;

    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(LoadingProgressBarController, Component)

private:
    void OnProgress(const LoadingProgressEvent& event);
};

}  // namespace Game
