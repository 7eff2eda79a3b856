#include "tools/common/ModelFile.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace Tools {

using Json = nlohmann::ordered_json;
using namespace Engine;

int Mesh::AddVertex(Vector3 position, Vector3 normal, Vector2 uv, Vector4 color) {
    positions.push_back(position);
    normals.push_back(normal);
    uvs.push_back(uv);
    colors.push_back(color);
    return static_cast<int>(positions.size()) - 1;
}

void Mesh::Append(const Mesh& other) {
    auto first = static_cast<uint32_t>(positions.size());
    auto join = [](auto& to, const auto& from) { to.insert(to.end(), from.begin(), from.end()); };
    join(positions, other.positions);
    join(normals, other.normals);
    join(uvs, other.uvs);
    join(uvs2, other.uvs2);
    join(colors, other.colors);
    for (uint32_t index : other.indices) indices.push_back(first + index);
}

int Model::Add(Node node, Mesh mesh) {
    node.mesh = static_cast<int>(meshes.size());
    meshes.push_back(std::move(mesh));
    return Add(std::move(node));
}

int Model::Add(Node node) {
    nodes.push_back(std::move(node));
    return static_cast<int>(nodes.size()) - 1;
}

namespace {

class Buffer {
public:
    explicit Buffer(Json& file) : file(file) {}

    template <class T>
    int Add(const std::vector<T>& values, const char* type, int componentType, int target, bool normalized = false) {
        while (bytes.size() % 4) bytes.push_back(0);
        file["bufferViews"].push_back({{"buffer", 0},
                                       {"byteOffset", bytes.size()},
                                       {"byteLength", values.size() * sizeof(T)},
                                       {"target", target}});
        auto* start = reinterpret_cast<const char*>(values.data());
        bytes.insert(bytes.end(), start, start + values.size() * sizeof(T));
        Json accessor = {{"bufferView", file["bufferViews"].size() - 1},
                         {"componentType", componentType},
                         {"count", values.size()},
                         {"type", type}};
        if (normalized) accessor["normalized"] = true;
        file["accessors"].push_back(accessor);
        return static_cast<int>(file["accessors"].size()) - 1;
    }
    std::vector<char> bytes;

private:
    Json& file;
};

constexpr int Float = 5126, Byte = 5121, Short = 5123, Int = 5125, Vertices = 34962, Indices = 34963;

Json Primitive(const Mesh& mesh, Json& file, Buffer& buffer) {
    Json attributes;
    auto mirrored = [](std::vector<Vector3> values) {
        for (auto& v : values) v.x = -v.x;
        return values;
    };
    auto flipped = [](std::vector<Vector2> values) {
        for (auto& v : values) v.y = 1 - v.y;
        return values;
    };
    auto positions = mirrored(mesh.positions);
    int accessor = buffer.Add(positions, "VEC3", Float, Vertices);
    Vector3 low(1e30f), high(-1e30f);
    for (auto& p : positions) low = glm::min(low, p), high = glm::max(high, p);
    file["accessors"][accessor]["min"] = {low.x, low.y, low.z};
    file["accessors"][accessor]["max"] = {high.x, high.y, high.z};
    attributes["POSITION"] = accessor;
    auto complete = [&](const auto& values) { return !values.empty() && values.size() == mesh.positions.size(); };
    if (complete(mesh.normals)) attributes["NORMAL"] = buffer.Add(mirrored(mesh.normals), "VEC3", Float, Vertices);
    if (complete(mesh.uvs)) attributes["TEXCOORD_0"] = buffer.Add(flipped(mesh.uvs), "VEC2", Float, Vertices);
    if (complete(mesh.uvs2)) attributes["TEXCOORD_1"] = buffer.Add(flipped(mesh.uvs2), "VEC2", Float, Vertices);
    if (complete(mesh.colors)) {
        std::vector<uint32_t> colors;
        for (auto& color : mesh.colors) {
            uint8_t four[4];
            for (int i = 0; i < 4; ++i)
                four[i] = static_cast<uint8_t>(std::lround(std::clamp(color[i], 0.f, 1.f) * 255));
            uint32_t packed;
            std::memcpy(&packed, four, 4);
            colors.push_back(packed);
        }
        attributes["COLOR_0"] = buffer.Add(colors, "VEC4", Byte, Vertices, true);
    }
    std::vector<uint32_t> indices = mesh.indices;
    for (size_t i = 0; i + 2 < indices.size(); i += 3) std::swap(indices[i + 1], indices[i + 2]);
    int order = mesh.positions.size() < 65536
                    ? buffer.Add(std::vector<uint16_t>(indices.begin(), indices.end()), "SCALAR", Short, Indices)
                    : buffer.Add(indices, "SCALAR", Int, Indices);
    return {{"attributes", attributes}, {"indices", order}};
}

}  // namespace

void Model::Save(const std::string& path) const {
    Json file = {{"asset", {{"version", "2.0"}}}, {"scene", 0}, {"scenes", Json::array({{{"nodes", Json::array()}}})}};
    Buffer buffer(file);
    std::map<std::string, int> materials;
    std::map<std::pair<int, std::string>, int> shown;
    for (size_t i = 0; i < nodes.size(); ++i) {
        const Node& node = nodes[i];
        Json entry = {{"name", node.name}};
        if (node.position != Vector3(0)) entry["translation"] = {-node.position.x, node.position.y, node.position.z};
        if (node.rotation != NoRotation)
            entry["rotation"] = {node.rotation.x, -node.rotation.y, -node.rotation.z, node.rotation.w};
        if (node.scale != Vector3(1)) entry["scale"] = {node.scale.x, node.scale.y, node.scale.z};
        if (node.mesh >= 0) {
            auto [place, fresh] =
                shown.try_emplace({node.mesh, node.material}, static_cast<int>(file["meshes"].size()));
            if (fresh) {
                Json primitive = Primitive(meshes.at(node.mesh), file, buffer);
                if (!node.material.empty()) {
                    auto [material, made] = materials.try_emplace(node.material, static_cast<int>(materials.size()));
                    if (made) file["materials"].push_back({{"name", node.material}});
                    primitive["material"] = material->second;
                }
                file["meshes"].push_back({{"name", node.name}, {"primitives", Json::array({primitive})}});
            }
            entry["mesh"] = place->second;
        }
        for (size_t child = 0; child < nodes.size(); ++child)
            if (nodes[child].parent == static_cast<int>(i)) entry["children"].push_back(child);
        if (node.parent < 0) file["scenes"][0]["nodes"].push_back(i);
        file["nodes"].push_back(entry);
    }
    if (!buffer.bytes.empty()) file["buffers"].push_back({{"byteLength", buffer.bytes.size()}});

    std::string json = file.dump();
    json.resize((json.size() + 3) / 4 * 4, ' ');
    buffer.bytes.resize((buffer.bytes.size() + 3) / 4 * 4);
    std::ofstream out(path, std::ios::binary);
    auto number = [&](uint32_t value) { out.write(reinterpret_cast<const char*>(&value), 4); };
    uint32_t binary = buffer.bytes.empty() ? 0 : 8 + static_cast<uint32_t>(buffer.bytes.size());
    number(0x46546C67), number(2), number(20 + static_cast<uint32_t>(json.size()) + binary);
    number(static_cast<uint32_t>(json.size())), number(0x4E4F534A);
    out.write(json.data(), static_cast<std::streamsize>(json.size()));
    if (binary) {
        number(binary - 8), number(0x004E4942);
        out.write(buffer.bytes.data(), static_cast<std::streamsize>(buffer.bytes.size()));
    }
    if (!out.flush()) throw std::runtime_error("can't write " + path);
}

}  // namespace Tools
