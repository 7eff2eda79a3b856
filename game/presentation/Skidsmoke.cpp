#include "game/presentation/Skidsmoke.h"

#include "engine/core/Time.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/SettingsManager.h"

namespace Game {

FIELDS(Skidsmoke, brakeSmokeEmitter, driftSmokeEmitter, accelSmokeEmitter, manualSmokeEmitter, burnSmokeEmitter)

void Skidsmoke::OnEnabled() { Listen(EventManager::Instance(), SettingsChangedEvent::ID, &Skidsmoke::ApplySettings); }

// With one in each picture a slow device would show hardly any smoke, and a fast one only balls behind the wheels.
// It may come half its time early, so that at 60 pictures a second each of them has one.
void Skidsmoke::OnFrame() {
    puffs.clear();
    for (since += Time::Delta(); since > Between / 2;) puffs.push_back(since -= Between);
}

void Skidsmoke::Emit(const Ref<ParticleSystem>& emitter, const EmitParameters& params, int count) {
    if (isEnabled) emitter->Emit(params, count);
}

void Skidsmoke::ApplySettings() {
    isEnabled = GlobalData::GameSettings->SmokeEnabled;
    if (isEnabled) return;
    for (auto& emitter :
         {brakeSmokeEmitter, driftSmokeEmitter, accelSmokeEmitter, manualSmokeEmitter, burnSmokeEmitter}) {
        emitter->Stop();
        emitter->Clear();
    }
}

}  // namespace Game
