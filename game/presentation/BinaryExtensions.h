#pragma once

#include "engine/core/Bytes.h"
#include "engine/core/ValueTypes.h"
#include "engine/draw/Mesh.h"
#include "game/Game.h"

// Places, rotations and meshes as bytes. Readers throw FormatError when there are too few.
namespace Game::BinaryExtensions {

void Write(ByteWriter& to, Vector3 value);
void Write(ByteWriter& to, Quaternion value);
void Write(ByteWriter& to, const Mesh& mesh);  // its lists as MeshSerializer packs them
Vector3 ReadVector3(ByteReader& from);
Quaternion ReadQuaternion(ByteReader& from);
Ptr<Mesh> ReadMesh(ByteReader& from);

}  // namespace Game::BinaryExtensions
