#include "game/car/Thrown.h"

#include "engine/ui/Animator.h"
#include "game/car/BotCarControl.h"

namespace Game::Thrown {

void Throw(SceneObject& thing, SceneObject& by, int state, float way) {
    SceneObject& along = *thing.FindChild("Along");
    along.SetRotation(by.Rotation() * Euler(0, way, 0));
    along.FindChild("Flight")->SetRotation(thing.Rotation());
    thing.SetParent(&by, true);
    thing.Get<Animator>().SetInteger("state", state);
}

void TakeBack(SceneObject& thing, SceneObject* parent) {
    if (thing.Parent() != parent) thing.SetParent(parent, true);
    thing.Get<Animator>().SetInteger("state", 0);
}

std::optional<float> WayOffRoad(const SceneObject& by) {
    const auto* rival = by.Find<BotCarControl>();
    if (!rival) return {};
    const float right = rival->offsetRight - rival->currentTrajectoryOffset;
    const float left = rival->offsetLeft + rival->currentTrajectoryOffset;
    return right < left ? 30 : 150;
}

}  // namespace Game::Thrown
