#pragma once

#include "engine/scene/Component.h"

namespace Engine {

struct Solid;

// Makes one body of all colliders on its object and below. A kinematic body goes where its object goes and only reports
// what it touches. A loose one falls and is pushed; its form is that of its first solid collider. Placing the object of
// a loose body brings it to rest there.
class RigidBody : public Component {
public:
    bool isKinematic = true, useGravity = true;
    float mass = 1;                    // kg
    float drag = 0, angularDrag = 0;   // share of the speed lost, per second
    void AddImpulse(Vector3 impulse);  // kg m/s; nothing for a kinematic one
    Vector3 Velocity() const;          // m/s, of a loose one
    TYPE_OF(RigidBody, Component)

private:
    friend class ContactWorld;
    Solid* form = nullptr;  // the collider that moves it while it is loose
};

}  // namespace Engine
