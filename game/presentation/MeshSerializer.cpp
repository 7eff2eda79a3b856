#include "game/presentation/MeshSerializer.h"

#include <algorithm>

#include "engine/core/ShortLists.h"

namespace Game {

using namespace ShortLists;

namespace {

constexpr size_t Most = 64000;  // corners, and triangles
enum Parts : uint8_t { Positions = 1, Normals = 2, Tangents = 4, Uv = 8, Uv2 = 16, Colors = 32, All = 63 };

template <class Vector>
void WriteBytes(const std::vector<Vector>& list, ByteWriter& to) {
    for (const Vector& entry : list)
        for (int axis = 0; axis < Vector::length(); ++axis)
            to.Write(static_cast<uint8_t>(Clamp(entry[axis] * 127 + 128, 0.f, 255.f)));
}
template <class Vector>
void ReadBytes(std::vector<Vector>& list, ByteReader& from) {
    for (Vector& entry : list)
        for (int axis = 0; axis < Vector::length(); ++axis)
            entry[axis] = (static_cast<float>(from.Read<uint8_t>()) - 128) / 127;
}

template <class Vector>
void WriteFloats(const std::vector<Vector>& list, ByteWriter& to) {
    for (const Vector& entry : list)
        for (int axis = 0; axis < Vector::length(); ++axis) to.Write(entry[axis]);
}
template <class Vector>
void ReadFloats(std::vector<Vector>& list, ByteReader& from) {
    for (Vector& entry : list)
        for (int axis = 0; axis < Vector::length(); ++axis) entry[axis] = from.Read<float>();
}

std::vector<Vector3> ToVectors(const std::vector<Color>& colours) {
    std::vector<Vector3> list;
    for (const Color& colour : colours) list.push_back({colour.r, colour.g, colour.b});
    return list;
}
void ToColours(const std::vector<Vector3>& list, std::vector<Color>& colours) {
    std::ranges::transform(list, colours.begin(), [](const Vector3& v) { return Color{v.x, v.y, v.z, 1}; });
}

Color Unpacked(uint32_t packed) {
    return Color::FromBytes(packed & 255, packed >> 8 & 255, packed >> 16 & 255, packed >> 24);
}

void WriteText(const std::string& text, ByteWriter& to) {
    size_t length = text.size();
    for (; length >= 128; length >>= 7) to.Write(static_cast<uint8_t>(length | 128));
    to.Write(static_cast<uint8_t>(length));
    to.bytes += text;
}
std::string ReadText(ByteReader& from) {
    size_t length = 0;
    for (int shift = 0; shift < 35; shift += 7) {
        auto byte = from.Read<uint8_t>();
        length |= static_cast<size_t>(byte & 127) << shift;
        if (byte < 128) return std::string(from.Take(length));
    }
    throw FormatError("Invalid mesh file!");
}

}  // namespace

// --------------------------------------------------------------------------------------------------------------- lists

void MeshSerializer::WriteVector3Array16Bit(const Vectors3& list, ByteWriter& to) { WritePoints(list, to); }
void MeshSerializer::WriteVector3Array16Bit(const Vectors3& list, const Bounds& bounds, ByteWriter& to) {
    if (!list.empty()) WriteSteps<Vector3, 3>(list, {bounds.min, bounds.max}, to);
}
void MeshSerializer::WriteVector2Array16Bit(const Vectors2& list, ByteWriter& to) {
    if (!list.empty()) WriteSteps<Vector2, 2>(list, RangeOf(list, 0.001f), to);
}
void MeshSerializer::ReadVector3Array16Bit(Vectors3& list, ByteReader& from) { ReadSteps<Vector3, 3>(list, from); }
void MeshSerializer::ReadVector2Array16Bit(Vectors2& list, ByteReader& from) { ReadSteps<Vector2, 2>(list, from); }

void MeshSerializer::WriteVector3ArrayBytes(const Vectors3& list, ByteWriter& to) { WriteBytes(list, to); }
void MeshSerializer::WriteVector4ArrayBytes(const Vectors4& list, ByteWriter& to) { WriteBytes(list, to); }
void MeshSerializer::ReadVector3ArrayBytes(Vectors3& list, ByteReader& from) { ReadBytes(list, from); }
void MeshSerializer::ReadVector4ArrayBytes(Vectors4& list, ByteReader& from) { ReadBytes(list, from); }

void MeshSerializer::WriteVector3Array32Bit(const Vectors3& list, ByteWriter& to) { WriteFloats(list, to); }
void MeshSerializer::WriteVector2Array32Bit(const Vectors2& list, ByteWriter& to) { WriteFloats(list, to); }
void MeshSerializer::ReadVector3Array32Bit(Vectors3& list, ByteReader& from) { ReadFloats(list, from); }
void MeshSerializer::ReadVector2Array32Bit(Vectors2& list, ByteReader& from) { ReadFloats(list, from); }

void MeshSerializer::WriteColorArray16Bit(const Colours& list, ByteWriter& to) {
    WriteVector3Array16Bit(ToVectors(list), to);
}
void MeshSerializer::WriteColorArray32Bit(const Colours& list, ByteWriter& to) { WriteFloats(ToVectors(list), to); }
void MeshSerializer::ReadColorArray16Bit(Colours& list, ByteReader& from) {
    Vectors3 read(list.size());
    ReadVector3Array16Bit(read, from);
    ToColours(read, list);
}
void MeshSerializer::ReadColorArray32Bit(Colours& list, ByteReader& from) {
    Vectors3 read(list.size());
    ReadFloats(read, from);
    ToColours(read, list);
}

void MeshSerializer::WriteColor32Array16Bit(const Colours32& list, ByteWriter& to) {
    for (uint32_t packed : list)
        for (int shift : {0, 8, 16}) to.Write(static_cast<uint8_t>(packed >> shift & 255));
}
void MeshSerializer::ReadColor32Array16Bit(Colours32& list, ByteReader& from) {
    for (uint32_t& packed : list) {
        packed = 255u << 24;
        for (int shift : {0, 8, 16}) packed |= uint32_t{from.Read<uint8_t>()} << shift;
    }
}

// -------------------------------------------------------------------------------------------------------------- meshes

std::string MeshSerializer::WriteMesh(const Ptr<Mesh>& mesh, bool saveTangents) {
    if (!mesh) throw Error("No mesh given!");
    if (mesh->vertices.size() > Most || mesh->triangles.size() / 3 > Most)
        throw Error("the mesh \"" + mesh->name + "\" is too large to be stored");
    uint8_t parts = Positions;
    if (!mesh->normals.empty()) parts |= Normals;
    if (saveTangents && !mesh->tangents.empty()) parts |= Tangents;
    if (!mesh->uv.empty()) parts |= Uv;
    if (!mesh->uv2.empty()) parts |= Uv2;
    if (!mesh->colors.empty()) parts |= Colors;

    ByteWriter to;
    to.Write(static_cast<uint16_t>(mesh->vertices.size()));
    to.Write(static_cast<uint16_t>(mesh->triangles.size() / 3));
    to.Write(parts);
    WriteVector3Array16Bit(mesh->vertices, to);
    WriteVector3ArrayBytes(mesh->normals, to);
    if (parts & Tangents) WriteVector4ArrayBytes(mesh->tangents, to);
    WriteVector2Array16Bit(mesh->uv, to);
    WriteVector2Array16Bit(mesh->uv2, to);
    Colours colours;
    for (uint32_t packed : mesh->colors) colours.push_back(Unpacked(packed));
    WriteColorArray16Bit(colours, to);
    for (uint32_t corner : mesh->triangles) to.Write(static_cast<uint16_t>(corner));
    return std::move(to.bytes);
}

Ptr<Mesh> MeshSerializer::ReadMesh(std::string_view bytes) {
    auto mesh = New<Mesh>();
    ReadMesh(bytes, *mesh);
    return mesh;
}

void MeshSerializer::ReadMesh(std::string_view bytes, Mesh& mesh) {
    if (bytes.size() <= 4) throw FormatError("Invalid mesh file!");
    ByteReader from(bytes);
    size_t corners = from.Read<uint16_t>(), triangles = from.Read<uint16_t>();
    auto parts = from.Read<uint8_t>();
    if (corners > Most) throw FormatError("Invalid vertex count in the mesh data!");
    if (triangles > Most) throw FormatError("Invalid triangle count in the mesh data!");
    if (parts > All || !(parts & Positions)) throw FormatError("Invalid vertex format in the mesh data!");

    auto sized = [&](auto& list, uint8_t part) -> auto& {
        list.assign(parts & part ? corners : 0, {});
        return list;
    };
    ReadVector3Array16Bit(sized(mesh.vertices, Positions), from);
    ReadVector3ArrayBytes(sized(mesh.normals, Normals), from);
    ReadVector4ArrayBytes(sized(mesh.tangents, Tangents), from);
    ReadVector2Array16Bit(sized(mesh.uv, Uv), from);
    ReadVector2Array16Bit(sized(mesh.uv2, Uv2), from);
    Colours colours;
    ReadColorArray16Bit(sized(colours, Colors), from);
    mesh.colors.clear();
    for (const Color& colour : colours) mesh.colors.push_back(Mesh::Pack(colour));
    mesh.triangles.clear();
    for (size_t i = 0; i < triangles * 3; ++i) {
        mesh.triangles.push_back(from.Read<uint16_t>());
        if (mesh.triangles.back() >= corners) throw FormatError("a triangle of the mesh has no such corner");
    }
    mesh.Changed();
}

std::string MeshSerializer::WriteMeshes(const std::map<std::string, Ptr<Mesh>>& meshes) {
    if (meshes.empty()) throw Error("No mesh given!");
    ByteWriter entries;
    uint16_t count = 0;
    for (auto& [name, mesh] : meshes) {
        if (!mesh || mesh->vertices.empty()) continue;
        std::string block = WriteMesh(mesh, false);
        WriteText(name, entries);
        entries.Write(static_cast<int32_t>(block.size()));
        entries.bytes += block;
        ++count;
    }
    ByteWriter to;
    to.Write(count);
    return to.bytes + entries.bytes;
}

std::map<std::string, Ptr<Mesh>> MeshSerializer::ReadMeshes(std::string_view bytes) {
    if (bytes.size() <= 4) throw FormatError("Invalid mesh file!");
    ByteReader from(bytes);
    std::map<std::string, Ptr<Mesh>> meshes;
    for (int count = from.Read<uint16_t>(); count > 0; --count) {
        std::string name = ReadText(from);
        auto size = from.Read<int32_t>();
        if (size < 0) throw FormatError("Invalid mesh file!");
        if (!meshes.emplace(name, ReadMesh(from.Take(static_cast<size_t>(size)))).second)
            throw FormatError("the mesh \"" + name + "\" stands twice in the file");
    }
    return meshes;
}

}  // namespace Game
