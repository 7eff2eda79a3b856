#pragma once

#include <btBulletDynamicsCommon.h>

#include <map>
#include <optional>
#include <vector>

#include "engine/core/SteppedPose.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"

// Behind Collider, RigidBody and Physics; only their sources include it.
namespace Engine {

// A collider as the contact world knows it.
struct Solid {
    Collider& collider;
    unsigned number;  // in order of creation: contacts are told in this order
    Ref<RigidBody> body;
    std::unique_ptr<btCollisionShape> shape;
    std::unique_ptr<btCollisionObject> object;  // none while there is no shape
    bool known = false, trigger = false, loose = false;
    int layer = 0;
    unsigned moves = 0;
    Vector3 scale{1}, middle{0};
    Vector3 bodyPosition{0};  // of the body's object, as the shape sees it
    Quaternion bodyRotation = NoRotation;
    SteppedPose stepBegin, stepEnd;  // of a loose body's object, in the last step
    btRigidBody* Loose() const { return loose ? static_cast<btRigidBody*>(object.get()) : nullptr; }
};

class ContactWorld {
public:
    static ContactWorld& Get();
    std::unique_ptr<Solid> Add(Collider& collider);
    void Remove(Solid& solid);
    void Update();  // takes over what was moved or changed
    void Step(float seconds);
    void ShowBetweenSteps();
    std::optional<RayHit> Cast(Vector3 from, Vector3 direction, float length, uint32_t layers);

private:
    struct Filter : btOverlapFilterCallback {
        bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override;
    };
    struct Touch {
        Hold<Collider> a, b;
    };
    using Touches = std::map<std::pair<unsigned, unsigned>, Touch>;

    ContactWorld();
    void Update(Solid& solid, bool treeChanged);
    void Build(Solid& solid);
    void Place(Solid& solid);
    void Leave(Solid& solid);
    void Carry(Solid& solid);  // the object goes where its loose body went
    static void Show(Solid& solid, const SteppedPose& pose);
    Touches Find() const;
    void Tell(Touches now);

    // Room for so many contacts at once; more are taken one by one. The usual room takes 4 MB.
    struct Room : btDefaultCollisionConstructionInfo {
        Room() { m_defaultMaxPersistentManifoldPoolSize = m_defaultMaxCollisionAlgorithmPoolSize = 256; }
    };

    btDefaultCollisionConfiguration configuration{Room()};
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &solver, &configuration};
    Filter filter;
    std::vector<Solid*> solids;
    Touches touching;
    unsigned created = 0, knownTree = 0;
};

}  // namespace Engine
