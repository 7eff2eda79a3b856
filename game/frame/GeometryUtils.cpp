#include "game/frame/GeometryUtils.h"

#include <limits>

#include "engine/core/Errors.h"
#include "engine/core/Format.h"
#include "engine/draw/MeshRenderer.h"
#include "game/frame/Console.h"

namespace Game {

void MeshObject::Destroy() {
    if (mesh) {
        mesh->vertices = mesh->normals = {};
        mesh->tangents = {};
        mesh->uv = mesh->uv2 = {};
        mesh->colors = mesh->triangles = {};
        mesh->Changed();
    }
    *this = {};
}

}  // namespace Game

namespace Game::GeometryUtils {

Ptr<Mesh> GetMesh(const SceneObject& object, bool copy) {
    auto* renderer = object.Find<MeshRenderer>();
    if (!renderer || !renderer->mesh) return nullptr;
    return copy ? renderer->mesh->Copy() : renderer->mesh;
}

std::map<std::string, MeshObject> GetAllMeshesObjects(SceneObject& object) {
    std::map<std::string, MeshObject> all;
    auto add = [&](SceneObject& part) {
        if (!all.emplace(part.name, MeshObject{GetMesh(part), part}).second)
            throw RangeError("\"" + object.name + "\" has two parts with the name \"" + part.name + "\"");
    };
    for (SceneObject* child : object.Children()) add(*child);
    if (all.empty()) add(object);
    return all;
}

std::map<std::string, Ptr<Mesh>> GetAllMeshes(SceneObject& object) {
    std::map<std::string, Ptr<Mesh>> meshes;
    for (auto& [name, part] : GetAllMeshesObjects(object)) meshes[name] = part.mesh;
    return meshes;
}

Ptr<Mesh> InterpolateMesh(const Ptr<Mesh>& mesh1, const Ptr<Mesh>& mesh2, float percent, Vector3 scale) {
    Ptr<Mesh> target;
    return InterpolateMesh(mesh1, mesh2, target, percent, scale) ? target : nullptr;
}

bool InterpolateMesh(const Ptr<Mesh>& mesh1, const Ptr<Mesh>& mesh2, Ptr<Mesh>& target, float percent, Vector3 scale) {
    if (!mesh1 || !mesh2) {
        Console::Error("<color=#eeeeee><b>Mesh1 or Mesh2 is null!</b></color>");
        return false;
    }
    size_t count = mesh1->vertices.size();
    if (mesh2->vertices.size() != count) {
        Console::Error(Format(
            "<color=#eeeeee>A different number of vertices.</color> <color=orange>Mesh1 [{0}]: {2}, Mesh2: [{1}] "
            "{3}</color>",
            mesh1->name, mesh2->name, static_cast<int>(count), static_cast<int>(mesh2->vertices.size())));
        return false;
    }
    // The target may be one of the two.
    std::vector<Vector3> vertices(count), normals(std::min(mesh1->normals.size(), mesh2->normals.size()));
    for (size_t i = 0; i < count; ++i) vertices[i] = Lerp(mesh1->vertices[i], mesh2->vertices[i], percent) * scale;
    for (size_t i = 0; i < normals.size(); ++i) normals[i] = Lerp(mesh1->normals[i], mesh2->normals[i], percent);
    if (!target) target = New<Mesh>();
    target->vertices = std::move(vertices);
    target->normals = std::move(normals);
    target->uv = mesh1->uv;
    target->uv2 = mesh1->uv2;
    target->colors = mesh1->colors;
    target->triangles = mesh1->triangles;
    target->Changed();
    return true;
}

Vector3 NearestVertexTo(const SceneObject& object, Vector3 point) {
    Vector3 local = object.ToLocal(point), nearest{0};
    float least = std::numeric_limits<float>::infinity();
    if (Ptr<Mesh> mesh = GetMesh(object))
        for (Vector3 vertex : mesh->vertices)
            if (float distance = Dot(vertex - local, vertex - local); distance <= least) {
                least = distance;
                nearest = vertex;
            }
    return object.ToWorld(nearest);
}

}  // namespace Game::GeometryUtils
