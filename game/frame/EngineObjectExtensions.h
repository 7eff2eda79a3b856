#pragma once

#include "engine/core/AnimationCurve.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace Game::EngineObjectExtensions {

// At the end of the frame. None may be given, too.
inline void SafeDestroy(const Ref<SceneObject>& object) {
    if (object) object->Destroy();
}
inline void SafeDestroy(const Ref<Component>& component) {
    if (component) Destroy(*component);
}
inline void DestroyChildren(SceneObject& object) { object.DestroyChildren(); }
inline void DestroyImmediateChildren(SceneObject& object) { object.DestroyChildrenNow(); }
inline float GetMaxTime(const AnimationCurve& curve) { return curve.Duration(); }

}  // namespace Game::EngineObjectExtensions
