#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/draw/Mesh.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

// Guide lines in a scene: each call leaves its lines below a parent, until somebody destroys them.
namespace Game::DrawGizmoUtils {

Vector3 RotatePointAroundPivot(Vector3 point, Vector3 pivot, Quaternion rotation);
Vector3 RotatePointAroundPivot(Vector3 point, Vector3 pivot, Vector3 degrees);

// The corners in their order: a rectangle at depth 0, turned about the origin and then moved.
List<Vector3> RectCorners(Vector3 position, Vector2 size, Vector2 offset, Quaternion rotation);
void DrawRect(SceneObject& parent, Vector3 position, Vector2 size, Vector2 offset, Quaternion rotation);
void DrawBox(SceneObject& parent, const Bounds& bounds, Vector3 position, Quaternion rotation, Color colour);
void DrawBox(SceneObject& parent, const Bounds& bounds, Vector3 position, Vector3 degrees, Color colour);

}  // namespace Game::DrawGizmoUtils
