#include "game/debug/BenchmarkCounterController.h"

#include "engine/draw/MeshRenderer.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"

namespace Game {

FIELDS(BenchmarkCounterController)
FIELDS(BenchmarkWaterController)

void BenchmarkCounterController::OnEnabled() {
    Listen(EventManager::Instance(), BenchmarkCameraPathEvent::ID, &BenchmarkCounterController::OnPhase);
}
void BenchmarkCounterController::OnPhase(const BenchmarkCameraPathEvent& event) {
    isRun = event.Phase == CameraPathPhase::Play || event.Phase == CameraPathPhase::Resume;
}

void BenchmarkWaterController::OnEnabled() {
    if (auto* shown = FindInChildren<MeshRenderer>()) shown->SetEnabled(GlobalData::GameSettings->Water);
}

}  // namespace Game
