#pragma once

#include <memory>
#include <string>

#include "engine/draw/Mesh.h"
#include "engine/scene/Component.h"

class btCollisionShape;

namespace Engine {

class Collider;
class RigidBody;
struct Solid;

// Two colliders that touch, as one side sees it. Told after each fixed step to the components on the collider's own
// object and on its body's object. There is no exit when one of them is switched off or destroyed.
struct Contact {
    Collider& own;
    Collider& other;
};

// A form that touches others whose layer meets its own (LayerTable), as long as one of the two has a RigidBody on its
// object or above. It follows its object; its fields can change at any time.
class Collider : public Component {
public:
    bool isTrigger = false;   // loose bodies pass through it
    RigidBody* Body() const;  // that it belongs to; none when it has none

    Collider();
    ~Collider() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(Collider, Component)

protected:
    friend class ContactWorld;
    // The form at this scale and where its middle lies, in the object's directions; none when there is nothing to
    // touch.
    virtual std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale, Vector3& middle) = 0;
    virtual bool HasChanged() = 0;  // since the last call

private:
    std::unique_ptr<Solid> solid;
};

class BoxCollider : public Collider {
public:
    Vector3 centre{0}, size{1};
    TYPE_OF(BoxCollider, Collider)

private:
    std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale, Vector3& middle) override;
    bool HasChanged() override;
    Vector3 knownCentre{0}, knownSize{0};
};

// Any mesh, as the thin sheet of its triangles, or as the convex body around its corners. Two sheets never touch each
// other. In documents: <MeshCollider model="Models/Roads/highfell_1" node="highfell_1_colliderL"/>.
class MeshCollider : public Collider {
public:
    std::string model, node;  // where the mesh comes from, unless code gives one
    Ptr<Mesh> mesh;
    bool convex = false;
    void OnCreated() override;
    TYPE_OF(MeshCollider, Collider)

private:
    std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale, Vector3& middle) override;
    bool HasChanged() override;
    Ptr<Mesh> knownMesh;
    bool knownConvex = false;
};

}  // namespace Engine
