#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/ValueTypes.h"
#include "engine/draw/Mesh.h"
#include "game/Game.h"

namespace Game {

// Triangle meshes in few bytes: places and texture places in 16 bits between their lowest and highest value, directions
// in a byte for each part, corners in 16 bits. What is read lies at most one such step below what was written. A mesh
// has at most 64000 corners and as many triangles.
class MeshSerializer {
public:
    static std::string WriteMesh(const Ptr<Mesh>& mesh, bool saveTangents);
    static Ptr<Mesh> ReadMesh(std::string_view bytes);  // throws FormatError, like all that read
    static void ReadMesh(std::string_view bytes, Mesh& mesh);
    static std::string WriteMeshes(const std::map<std::string, Ptr<Mesh>>& meshes);  // without the empty ones
    static std::map<std::string, Ptr<Mesh>> ReadMeshes(std::string_view bytes);

    // Lists, as the blocks above hold them. Readers fill the list that they are given.
    using Vectors2 = std::vector<Vector2>;
    using Vectors3 = std::vector<Vector3>;
    using Vectors4 = std::vector<Vector4>;
    using Colours = std::vector<Color>;
    using Colours32 = std::vector<uint32_t>;  // as Mesh::colors
    static void WriteVector3Array16Bit(const Vectors3& list, ByteWriter& to);
    static void WriteVector3Array16Bit(const Vectors3& list, const Bounds& bounds, ByteWriter& to);
    static void WriteVector2Array16Bit(const Vectors2& list, ByteWriter& to);
    static void WriteVector3ArrayBytes(const Vectors3& list, ByteWriter& to);
    static void WriteVector4ArrayBytes(const Vectors4& list, ByteWriter& to);
    static void WriteColorArray16Bit(const Colours& list, ByteWriter& to);  // without alpha, like all colours
    static void WriteColor32Array16Bit(const Colours32& list, ByteWriter& to);
    static void WriteVector3Array32Bit(const Vectors3& list, ByteWriter& to);
    static void WriteVector2Array32Bit(const Vectors2& list, ByteWriter& to);
    static void WriteColorArray32Bit(const Colours& list, ByteWriter& to);

    static void ReadVector3Array16Bit(Vectors3& list, ByteReader& from);
    static void ReadVector2Array16Bit(Vectors2& list, ByteReader& from);
    static void ReadVector3ArrayBytes(Vectors3& list, ByteReader& from);
    static void ReadVector4ArrayBytes(Vectors4& list, ByteReader& from);
    static void ReadColorArray16Bit(Colours& list, ByteReader& from);
    static void ReadColor32Array16Bit(Colours32& list, ByteReader& from);
    static void ReadVector3Array32Bit(Vectors3& list, ByteReader& from);
    static void ReadVector2Array32Bit(Vectors2& list, ByteReader& from);
    static void ReadColorArray32Bit(Colours& list, ByteReader& from);
};

}  // namespace Game
