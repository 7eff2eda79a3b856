#include "game/presentation/MeshSerializer.h"

#include <gtest/gtest.h>

#include "game/presentation/BinaryExtensions.h"

using namespace Game;

namespace {

Ptr<Mesh> Triangle() {
    auto mesh = New<Mesh>();
    mesh->vertices = {{0, 0, 0}, {2, 0, 0}, {0.7f, 1, -3}};
    mesh->uv = {{0, 0}, {1, 0}, {0.5f, 1}};
    mesh->triangles = {0, 2, 1};
    return mesh;
}

std::string ReasonOf(std::string bytes) {
    try {
        MeshSerializer::ReadMesh(bytes);
    } catch (const FormatError& error) {
        return error.what();
    }
    return "";
}

}  // namespace

TEST(MeshSerializer, AMeshComesBackWithinOneStep) {
    auto mesh = Triangle();
    mesh->normals = {{0, 1, 0}, {0, -1, 0}, {1, 0, 0}};
    mesh->tangents = {{1, 0, 0, 1}, {1, 0, 0, 1}, {1, 0, 0, -1}};
    mesh->colors = {Mesh::Pack({1, 0, 0}), Mesh::Pack({0, 1, 0}), Mesh::Pack({0, 0, 1})};
    auto read = MeshSerializer::ReadMesh(MeshSerializer::WriteMesh(mesh, true));
    for (size_t i = 0; i < 3; ++i) {
        EXPECT_LT(Length(read->vertices[i] - mesh->vertices[i]), 2 * 3 / 65535.f);
        EXPECT_LT(Length(read->uv[i] - mesh->uv[i]), 2 / 65535.f);
        EXPECT_LT(Length(read->normals[i] - mesh->normals[i]), 0.02f);
    }
    EXPECT_EQ(read->colors, mesh->colors);
    EXPECT_EQ(read->triangles, mesh->triangles);
    EXPECT_EQ(read->tangents.size(), 3u);
    EXPECT_TRUE(MeshSerializer::ReadMesh(MeshSerializer::WriteMesh(mesh, false))->tangents.empty());
}

TEST(MeshSerializer, DamagedBytesAreRefused) {
    std::string good = MeshSerializer::WriteMesh(Triangle(), false);
    ASSERT_EQ(ReasonOf(good), "");
    EXPECT_EQ(good[4], 9);
    for (size_t length : {size_t{0}, size_t{4}, size_t{5}, good.size() - 1})
        EXPECT_NE(ReasonOf(good.substr(0, length)), "");
    auto changed = [&](size_t at, int byte) {
        std::string bytes = good;
        bytes[at] = static_cast<char>(byte);
        return ReasonOf(bytes);
    };
    for (int parts : {0, 2, 64}) EXPECT_EQ(changed(4, parts), "Invalid vertex format in the mesh data!");
    EXPECT_EQ(changed(1, 0xFB), "Invalid vertex count in the mesh data!");
    EXPECT_NE(changed(good.size() - 2, 3), "") << "a corner that the mesh doesn't have";
}

TEST(MeshSerializer, ASetLeavesEmptyMeshesOut) {
    auto read = MeshSerializer::ReadMeshes(MeshSerializer::WriteMeshes(
        {{"door", Triangle()}, {"nothing", New<Mesh>()}, {std::string(200, 'w'), Triangle()}}));
    EXPECT_EQ(read.size(), 2u);
    EXPECT_TRUE(read.contains("door"));
    EXPECT_TRUE(read.contains(std::string(200, 'w')));
}

TEST(BinaryExtensions, WhatWasWrittenIsRead) {
    ByteWriter to;
    BinaryExtensions::Write(to, Vector3(1, -2, 0.5f));
    BinaryExtensions::Write(to, Euler(10, 20, 30));
    BinaryExtensions::Write(to, *Triangle());
    ByteReader from(to.bytes);
    EXPECT_EQ(BinaryExtensions::ReadVector3(from), Vector3(1, -2, 0.5f));
    EXPECT_EQ(BinaryExtensions::ReadQuaternion(from), Euler(10, 20, 30));
    EXPECT_EQ(BinaryExtensions::ReadMesh(from)->triangles, Triangle()->triangles);
    EXPECT_EQ(from.Left(), 0u);
    ByteReader cut(std::string_view(to.bytes).substr(28, 40));
    EXPECT_THROW(BinaryExtensions::ReadMesh(cut), FormatError);
}
