#include "game/car/BurnSmoke.h"

#include "game/car/Car.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/SettingsManager.h"

namespace Game {

FIELDS(BurnSmoke, burnSmoke)

void BurnSmoke::AddTo(Car& car) {
    struct Place {
        const char *prefab, *name;
        CarElementType tyre;
    };
    const CarElement* middle = car.FindElement(CarElementType::rotationPoint);
    for (auto& [prefab, name, tyre] : {Place{"BurnSmokeL", "burnSmokeL", CarElementType::tyreRL_lod0},
                                       Place{"BurnSmokeR", "burnSmokeR", CarElementType::tyreRR_lod0}}) {
        const CarElement* wheel = car.FindElement(tyre);
        if (!wheel || !middle) continue;
        auto& smoke = ResourcesManager::InstantiateCachePrefab(*car.sceneObject, "Prefabs/VFX/{0}", prefab);
        smoke.name = name;
        smoke.SetLocalPosition(wheel->ElementTransform().position - middle->ElementTransform().position);
    }
}

void BurnSmoke::PlayBurnSmoke() {
    if (!isEnabled || isEmit) return;
    burnSmoke->Play();
    isEmit = true;
}
void BurnSmoke::StopBurnSmoke() {
    if (isEmit) burnSmoke->Stop();
    isEmit = false;
}
void BurnSmoke::ClearBurnSmoke() {
    burnSmoke->Clear();
    isEmit = false;
}

void BurnSmoke::ApplySettings() {
    isEnabled = GlobalData::GameSettings->SmokeEnabled;
    if (!isEnabled) StopBurnSmoke();
}
void BurnSmoke::OnCreated() {
    Listen(EventManager::Instance(), SettingsChangedEvent::ID, &BurnSmoke::ApplySettings);
    ApplySettings();
}

}  // namespace Game
