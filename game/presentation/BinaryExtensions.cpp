#include "game/presentation/BinaryExtensions.h"

#include "game/presentation/MeshSerializer.h"

namespace Game::BinaryExtensions {

void Write(ByteWriter& to, Vector3 value) {
    for (float part : {value.x, value.y, value.z}) to.Write(part);
}
void Write(ByteWriter& to, Quaternion value) {
    for (float part : {value.x, value.y, value.z, value.w}) to.Write(part);
}

Vector3 ReadVector3(ByteReader& from) {
    Vector3 value;
    for (int axis = 0; axis < 3; ++axis) value[axis] = from.Read<float>();
    return value;
}
Quaternion ReadQuaternion(ByteReader& from) {
    Vector3 part = ReadVector3(from);
    return Quaternion(from.Read<float>(), part.x, part.y, part.z);  // w stands last in the file
}

void Write(ByteWriter& to, const Mesh& mesh) {
    for (size_t count :
         {mesh.vertices.size(), mesh.normals.size(), mesh.uv.size(), mesh.colors.size(), mesh.triangles.size() / 3})
        to.Write(static_cast<int32_t>(count));
    MeshSerializer::WriteVector3Array16Bit(mesh.vertices, to);
    MeshSerializer::WriteVector3ArrayBytes(mesh.normals, to);
    MeshSerializer::WriteVector2Array16Bit(mesh.uv, to);
    MeshSerializer::WriteColor32Array16Bit(mesh.colors, to);
    for (uint32_t corner : mesh.triangles) to.Write(static_cast<uint16_t>(corner));
}

Ptr<Mesh> ReadMesh(ByteReader& from) {
    size_t counts[5];
    for (size_t& count : counts) {
        count = from.Read<uint32_t>();
        if (count > from.Left()) throw FormatError("Invalid mesh file!");  // each entry has a byte at least
    }
    auto mesh = New<Mesh>();
    mesh->vertices.resize(counts[0]);
    mesh->normals.resize(counts[1]);
    mesh->uv.resize(counts[2]);
    mesh->colors.resize(counts[3]);
    MeshSerializer::ReadVector3Array16Bit(mesh->vertices, from);
    MeshSerializer::ReadVector3ArrayBytes(mesh->normals, from);
    MeshSerializer::ReadVector2Array16Bit(mesh->uv, from);
    MeshSerializer::ReadColor32Array16Bit(mesh->colors, from);
    for (size_t i = 0; i < counts[4] * 3; ++i) mesh->triangles.push_back(from.Read<uint16_t>());
    mesh->Changed();
    return mesh;
}

}  // namespace Game::BinaryExtensions
