#pragma once

#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

class RacePhaseChangedEvent;

// Comes closer when the car begins, then only turns after it, leans from side to side, and trembles while it gets
// faster.
class DonutsCamera : public Component {
public:
    bool isVibro = false;
    void Init(SceneObject& target);

    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(DonutsCamera, Component)

private:
    struct Pose {
        Vector3 offset, lookAtOffset;  // from its place, and of the car
    };
    void OnPhaseChanged(const RacePhaseChangedEvent& event);
    void Look(Vector3 at, Quaternion extra);
    Task<> Follow();
    Ref<SceneObject> target;
    Vector3 place{0};  // that it was authored at
};

}  // namespace Game
