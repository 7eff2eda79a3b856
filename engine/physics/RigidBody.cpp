/*
 * Pushes a loose body and reads its speed through `form`, the Solid that ContactWorld lets carry
 * it. While there is none, an impulse is dropped and the speed is zero.
 */
#include "engine/physics/RigidBody.h"

#include <cmath>

#include "engine/physics/ContactWorld.h"

namespace Engine {

FIELDS(RigidBody, isKinematic, useGravity, mass, drag, angularDrag)

void RigidBody::AddImpulse(Vector3 impulse) {
    ContactWorld::Get().Update();  // it may be new
    if (!form || !form->object || !std::isfinite(impulse.x + impulse.y + impulse.z)) return;
    // Bullet doesn't move a sleeping body, whatever its speed.
    form->Loose()->activate(true);
    form->Loose()->applyCentralImpulse({impulse.x, impulse.y, impulse.z});
}

Vector3 RigidBody::Velocity() const {
    if (!form || !form->object) return Vector3(0);
    const btVector3& speed = form->Loose()->getLinearVelocity();
    return {speed.x(), speed.y(), speed.z()};
}

}  // namespace Engine
