#include "game/frame/LoadingProgressBarController.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "game/frame/EventManager.h"

namespace Game {

FIELDS(LoadingProgressBarController, progressBar)

void LoadingProgressBarController::OnEnabled() {
    Listen(EventManager::Instance(), LoadingProgressEvent::ID, &LoadingProgressBarController::OnProgress);
    progress = 0;
    progressDesired = 0.01f;
    progressBar->Fill(progress);
}

void LoadingProgressBarController::OnProgress(const LoadingProgressEvent& event) {
    progressDesired = static_cast<float>(event.persentDone) / 100;
    progress = std::min(progress, progressDesired);
}

void LoadingProgressBarController::OnFrame() {
    constexpr float Speed = (progressSpeedMin + progressSpeedMax) / 2;
    progress = Clamp(Clamp01(progress + Speed * Time::RealDelta()), 0.f, progressDesired);
    progressBar->Fill(progress);
}

}  // namespace Game
