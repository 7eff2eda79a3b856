/*
 * Turns boxes and meshes into Bullet shapes for ContactWorld. Switching a collider on enters it in
 * that world and gives it a Solid to own; switching it off takes the Solid out again. In between,
 * the world asks HasChanged at each update and calls MakeShape when the fields, the scale or the
 * looseness differ. A null shape means that there is nothing to touch, and the collider stays
 * entered without one.
 */
#include "engine/physics/Collider.h"

#include <cmath>

#include "engine/core/Log.h"
#include "engine/core/ValueTypes.h"
#include "engine/draw/Model.h"
#include "engine/physics/ContactWorld.h"

namespace Engine {

FIELDS(Collider, isTrigger)
FIELDS(BoxCollider, centre, size)
FIELDS(MeshCollider, model, node, convex)

Collider::Collider() = default;
Collider::~Collider() = default;

void Collider::OnEnabled() { solid = ContactWorld::Get().Add(*this); }

void Collider::OnDisabled() {
    // The world lists a bare pointer to the Solid, so it must drop it before reset frees it.
    if (solid) ContactWorld::Get().Remove(*solid);
    solid.reset();
}

RigidBody* Collider::Body() const { return Object().FindInParents<RigidBody>(); }

// Asking also takes over the present values, so a second call in a row says no.
bool BoxCollider::HasChanged() {
    bool same = centre == knownCentre && size == knownSize;
    knownCentre = centre, knownSize = size;
    return !same;
}

std::unique_ptr<btCollisionShape> BoxCollider::MakeShape(Vector3 scale, Vector3& middle) {
    middle = centre * scale;
    Vector3 half = glm::abs(size * scale) * 0.5f;
    // Asked as "not greater than 0" so that NaN fails too. A size of (2, 1, 1) at scale (-1, 1, 3)
    // gives halves of (1, 0.5, 1.5): mirroring does no harm, a flat side does.
    if (!(half.x > 0 && half.y > 0 && half.z > 0) || !std::isfinite(half.x + half.y + half.z)) return nullptr;
    return std::make_unique<btBoxShape>(btVector3(half.x, half.y, half.z));
}

void MeshCollider::OnCreated() {
    if (model.empty()) return;
    Ptr<Model> source = Model::Load(model);
    mesh = source ? source->FindMesh(node) : nullptr;
    if (source && !mesh) Log::Error("the model \"" + model + "\" has no mesh \"" + node + "\" to touch");
}

bool MeshCollider::HasChanged() {
    bool same = mesh == knownMesh && convex == knownConvex;
    knownMesh = mesh, knownConvex = convex;
    return !same;
}

namespace {

// What the form reads in place; made before it, gone after it.
struct Corners {
    // Bullet gets pointers into the two vectors, not copies, so neither may be resized afterwards.
    Corners(std::vector<Vector3> points, const std::vector<uint32_t>& indices)
        : corners(std::move(points)), triangles(indices.begin(), indices.end()) {
        btIndexedMesh part;
        part.m_numTriangles = static_cast<int>(triangles.size() / 3);
        part.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(triangles.data());
        part.m_triangleIndexStride = 3 * sizeof(int);
        part.m_numVertices = static_cast<int>(corners.size());
        part.m_vertexBase = reinterpret_cast<const unsigned char*>(corners.data());
        part.m_vertexStride = sizeof(Vector3);
        list.addIndexedMesh(part);
    }
    std::vector<Vector3> corners;
    std::vector<int> triangles;
    btTriangleIndexVertexArray list;
};
// Corners is the first base, which is what builds it before the shape and destroys it after.
struct Sheet : private Corners, public btBvhTriangleMeshShape {
    Sheet(std::vector<Vector3> points, const std::vector<uint32_t>& indices)
        : Corners(std::move(points), indices), btBvhTriangleMeshShape(&list, true) {}
};

bool IsSound(const Mesh& mesh) {
    for (Vector3 corner : mesh.vertices)
        if (!std::isfinite(corner.x + corner.y + corner.z)) return false;
    // Bullet reads corners by these numbers unchecked; one equal to the count is already past the
    // end.
    for (uint32_t index : mesh.triangles)
        if (index >= mesh.vertices.size()) return false;
    return true;
}

}  // namespace

std::unique_ptr<btCollisionShape> MeshCollider::MakeShape(Vector3 scale, Vector3& middle) {
    middle = Vector3(0);
    if (!mesh || mesh->triangles.size() < 3) return nullptr;
    if (!IsSound(*mesh)) {
        Log::Error("the mesh \"" + mesh->name + "\" has corners that are nowhere; nothing can touch it");
        return nullptr;
    }
    std::vector<Vector3> corners = mesh->vertices;
    // Scales a copy, since other colliders may share the mesh.
    for (Vector3& corner : corners) corner *= scale;
    RigidBody* body = Body();
    if (!convex && (!body || body->isKinematic)) return std::make_unique<Sheet>(std::move(corners), mesh->triangles);

    // Loose bodies are always full: a sheet would fall through others.
    Bounds bounds{corners[0], corners[0]};
    for (Vector3 corner : corners) bounds.Include(corner);
    middle = bounds.Centre();
    // Bullet takes a shape's origin as its centre of mass. Corners from x = 2 to 6 get the middle
    // 4 and then run from -2 to 2; ContactWorld adds the middle again when it places the shape.
    for (Vector3& corner : corners) corner -= middle;
    auto hull = std::make_unique<btConvexHullShape>(&corners[0].x, static_cast<int>(corners.size()),
                                                    static_cast<int>(sizeof corners[0]));
    hull->optimizeConvexHull();
    hull->setMargin(0.005f);  // it stands out by so much
    return hull;
}

}  // namespace Engine
