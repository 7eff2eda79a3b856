#include "game/debug/MeshReport.h"

#include "engine/core/Format.h"
#include "engine/core/ValueTypes.h"

namespace Game::MeshReport {

std::string Counts(const Engine::Mesh& mesh) {
    return Engine::Format("vertices: {0}, uv: {1}, uv2: {2}, normals: {3}, tangents: {4}, colors: {5}, tris: {6}",
                          mesh.vertices.size(), mesh.uv.size(), mesh.uv2.size(), mesh.normals.size(),
                          mesh.tangents.size(), mesh.colors.size(), mesh.triangles.size());
}

template <class List>
static std::string Joined(const char* title, const List& list) {
    std::string text = title;
    for (size_t i = 0; i < list.size(); ++i) text += (i ? ", " : "") + Engine::ToText(Engine::Borrow(list[i]));
    return text + "\r\n";
}

std::string Values(const Engine::Mesh& mesh) {
    return Joined("Vertices - ", mesh.vertices) + Joined("Normals - ", mesh.normals) + Joined("UVs - ", mesh.uv) +
           Joined("Triangles - ", mesh.triangles);
}

}  // namespace Game::MeshReport
