#include "game/race/ReflectionProbesController.h"

#include <cctype>

#include "engine/draw/Environment.h"
#include "engine/files/Resources.h"
#include "game/frame/ResourcesManager.h"
#include "game/rules/RaceData.h"

namespace Game {

FIELDS(ReflectionProbesController)
FIELDS(ReflectionProbe, cubes)

void ReflectionProbesController::Init(const RaceData& race) {
    Object().DestroyChildrenNow();
    const std::string probes =
        ResourcesManager::ToPath("Prefabs/ReflectionProbes/{0}/{1}", race.Track->Scene, race.Track->Road);
    if (Resources::Find(ResourceKind::Document, probes)) ResourcesManager::InstantiatePrefab(Object(), probes);
}

void ReflectionProbe::OnEnabled() {
    Environment* environment = Environment::Current();
    if (!environment || !environment->light || environment->light->name.empty()) return;
    std::string hour = environment->light->name;
    hour[0] = static_cast<char>(std::toupper(hour[0]));
    before = environment->reflection;
    environment->SetReflection(Texture::Load("Cubemaps/" + cubes + hour));
}

void ReflectionProbe::OnDisabled() {
    Environment* environment = Environment::Current();
    if (environment && before) environment->SetReflection(before);
    before = nullptr;
}

}  // namespace Game
