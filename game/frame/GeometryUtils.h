#pragma once

#include <map>
#include <string>

#include "engine/draw/Mesh.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace Game {

struct MeshObject {
    Ptr<Mesh> mesh;
    Ref<SceneObject> transform;  // where it stands
    void Destroy();              // empties the mesh for all who show it, and lets go of both
};

}  // namespace Game

// The meshes of a model's parts, and one form between two others.
namespace Game::GeometryUtils {

Ptr<Mesh> GetMesh(const SceneObject& object, bool copy = false);  // none when it has none

// By name: those of the direct children, none where a child has no mesh; without children the object's own. Throws
// when two children have the same name.
std::map<std::string, Ptr<Mesh>> GetAllMeshes(SceneObject& object);
std::map<std::string, MeshObject> GetAllMeshesObjects(SceneObject& object);

// The form that lies a share of the way (0..1) from the first to the second, scaled. Both need the same number of
// vertices; otherwise there is none and the log says so.
Ptr<Mesh> InterpolateMesh(const Ptr<Mesh>& mesh1, const Ptr<Mesh>& mesh2, float percent, Vector3 scale = Vector3(1));
bool InterpolateMesh(const Ptr<Mesh>& mesh1, const Ptr<Mesh>& mesh2, Ptr<Mesh>& target, float percent,
                     Vector3 scale = Vector3(1));

Vector3 NearestVertexTo(const SceneObject& object, Vector3 point);  // both in the world

}  // namespace Game::GeometryUtils
