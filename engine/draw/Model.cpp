#include "engine/draw/Model.h"

#include <tiny_gltf.h>

#include <bit>
#include <cstring>
#include <unordered_map>

#include "engine/core/Caches.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/files/Resources.h"
#include "engine/scene/Template.h"

namespace Engine {

namespace {

class ModelReader {
public:
    explicit ModelReader(const tinygltf::Model& file) : file(file) {}

    void Read(Model& model) {
        const auto& scene = file.scenes.at(static_cast<size_t>(std::max(file.defaultScene, 0)));
        for (int root : scene.nodes) Node(model, root, -1, 0);
    }

private:
    void Node(Model& model, int index, int parent, int depth) {
        if (depth > 50) throw ResourceError("its nodes go round in a circle");
        const tinygltf::Node& from = file.nodes.at(static_cast<size_t>(index));
        Model::Node node{.name = from.name, .parent = parent};
        auto number = [](double value) { return static_cast<float>(value); };
        // x is mirrored: that turns a right-handed space into ours.
        if (from.translation.size() == 3)
            node.position = {-number(from.translation[0]), number(from.translation[1]), number(from.translation[2])};
        if (from.rotation.size() == 4)
            node.rotation = Quaternion(number(from.rotation[3]), number(from.rotation[0]), -number(from.rotation[1]),
                                       -number(from.rotation[2]));
        if (from.scale.size() == 3) node.scale = {number(from.scale[0]), number(from.scale[1]), number(from.scale[2])};
        if (from.mesh >= 0)
            for (auto& primitive : file.meshes.at(static_cast<size_t>(from.mesh)).primitives)
                node.parts.push_back(
                    {ReadMesh(primitive, from.name),
                     primitive.material >= 0 ? file.materials.at(static_cast<size_t>(primitive.material)).name : ""});
        int own = static_cast<int>(model.nodes.size());
        model.nodes.push_back(std::move(node));
        for (int child : from.children) Node(model, child, own, depth + 1);
    }

    // Reads an accessor as floats, whatever it holds, `places` for each entry.
    std::vector<float> Floats(int index, int places) const {
        const auto& accessor = file.accessors.at(static_cast<size_t>(index));
        const auto& view = file.bufferViews.at(static_cast<size_t>(accessor.bufferView));
        const auto& buffer = file.buffers.at(static_cast<size_t>(view.buffer)).data;
        int has = tinygltf::GetNumComponentsInType(static_cast<uint32_t>(accessor.type));
        int size = tinygltf::GetComponentSizeInBytes(static_cast<uint32_t>(accessor.componentType));
        int stride = accessor.ByteStride(view);
        size_t start = view.byteOffset + accessor.byteOffset;
        if (stride <= 0 || (accessor.count && start + (accessor.count - 1) * static_cast<size_t>(stride) +
                                                      static_cast<size_t>(has * size) >
                                                  buffer.size()))
            throw ResourceError("an accessor reaches beyond its buffer");
        std::vector<float> values(accessor.count * static_cast<size_t>(places), 1.f);
        for (size_t i = 0; i < accessor.count; ++i)
            for (int k = 0; k < std::min(has, places); ++k)
                values[i * static_cast<size_t>(places) + static_cast<size_t>(k)] =
                    Value(&buffer[start + i * static_cast<size_t>(stride) + static_cast<size_t>(k * size)],
                          accessor.componentType, accessor.normalized);
        return values;
    }
    float Value(const unsigned char* place, int type, bool normalized) const {
        auto as = [&](auto kind, float most) {
            std::memcpy(&kind, place, sizeof kind);
            return normalized ? static_cast<float>(kind) / most : static_cast<float>(kind);
        };
        switch (type) {
            case TINYGLTF_COMPONENT_TYPE_FLOAT: return as(0.f, 1);
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE: return as(uint8_t(), 255);
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT: return as(uint16_t(), 65535);
            case TINYGLTF_COMPONENT_TYPE_BYTE: return as(int8_t(), 127);
            case TINYGLTF_COMPONENT_TYPE_SHORT: return as(int16_t(), 32767);
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT: {
                uint32_t number;  // too large for a float: read as itself
                std::memcpy(&number, place, 4);
                return std::bit_cast<float>(number);
            }
            default: throw ResourceError("unknown kind of numbers");
        }
    }

    template <class V>
    std::vector<V> List(const tinygltf::Primitive& primitive, const char* name) const {
        auto found = primitive.attributes.find(name);
        if (found == primitive.attributes.end()) return {};
        auto floats = Floats(found->second, V::length());
        std::vector<V> list(floats.size() / static_cast<size_t>(V::length()));
        if (!list.empty()) std::memcpy(static_cast<void*>(list.data()), floats.data(), floats.size() * 4);
        return list;
    }

    Ptr<Mesh> ReadMesh(const tinygltf::Primitive& primitive, const std::string& name) const {
        auto mesh = New<Mesh>();
        mesh->name = name;
        mesh->vertices = List<Vector3>(primitive, "POSITION");
        mesh->normals = List<Vector3>(primitive, "NORMAL");
        mesh->tangents = List<Vector4>(primitive, "TANGENT");
        mesh->uv = List<Vector2>(primitive, "TEXCOORD_0");
        mesh->uv2 = List<Vector2>(primitive, "TEXCOORD_1");
        for (auto& vertex : mesh->vertices) vertex.x = -vertex.x;
        for (auto& normal : mesh->normals) normal.x = -normal.x;
        for (auto& tangent : mesh->tangents) tangent.x = -tangent.x, tangent.w = -tangent.w;
        for (auto* list : {&mesh->uv, &mesh->uv2})
            for (auto& uv : *list) uv.y = 1 - uv.y;
        for (Vector4 color : List<Vector4>(primitive, "COLOR_0"))
            mesh->colors.push_back(Mesh::Pack({color.x, color.y, color.z, color.w}));
        if (primitive.indices >= 0) {
            bool wide = file.accessors.at(static_cast<size_t>(primitive.indices)).componentType ==
                        TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT;
            for (float index : Floats(primitive.indices, 1))
                mesh->triangles.push_back(wide ? std::bit_cast<uint32_t>(index) : static_cast<uint32_t>(index));
        } else {
            for (uint32_t i = 0; i < mesh->vertices.size(); ++i) mesh->triangles.push_back(i);
        }
        for (uint32_t index : mesh->triangles)
            if (index >= mesh->vertices.size())
                throw ResourceError("a triangle has no corner " + std::to_string(index));
        for (size_t i = 0; i + 2 < mesh->triangles.size(); i += 3)
            std::swap(mesh->triangles[i + 1], mesh->triangles[i + 2]);
        if (mesh->normals.empty()) mesh->RecalculateNormals();
        mesh->Changed();
        return mesh;
    }

    const tinygltf::Model& file;
};

Ptr<Model> ReadModel(const std::string& name, const Resources::File& file) {
    tinygltf::TinyGLTF loader;
    tinygltf::Model read;
    std::string errors, warnings;
    // Pictures inside are not used: materials name their own.
    loader.SetImageLoader([](tinygltf::Image*, const int, std::string*, std::string*, int, int, const unsigned char*,
                             int, void*) { return true; },
                          nullptr);
    bool done = file.path.ends_with(".glb") ? loader.LoadBinaryFromFile(&read, &errors, &warnings, file.path)
                                            : loader.LoadASCIIFromFile(&read, &errors, &warnings, file.path);
    if (!done) throw ResourceError(errors);
    auto model = New<Model>();
    model->name = name;
    ModelReader(read).Read(*model);
    return model;
}

// Models are templates too: their nodes become objects, their meshes renderers with the materials they name.
const bool areTemplates = [] {
    Template::AddSource([](const std::string& name) -> Template::TreeMaker {
        if (!Resources::Find(ResourceKind::Model, name)) return nullptr;
        Ptr<Model> model = Model::Load(name);
        if (!model) return nullptr;
        return [model](SceneObject& root) { MeshRenderer::Build(*model, root); };
    });
    return true;
}();

std::unordered_map<std::string, Ptr<Model>>& LoadedModels() {
    static std::unordered_map<std::string, Ptr<Model>> loaded;
    return loaded;
}

}  // namespace

static const bool forgetsModels = Caches::OnForget(Cache::Models, [] {
    std::erase_if(LoadedModels(), [](auto& known) { return known.second.Shared().use_count() == 1; });
});

Ptr<Model> Model::Load(const std::string& name) {
    auto& loaded = LoadedModels();
    auto [place, fresh] = loaded.try_emplace(name);
    if (!fresh) return place->second;
    auto file = Resources::Find(ResourceKind::Model, name);
    if (!file) {
        Log::Warning("there is no model \"" + name + "\"");
        return nullptr;
    }
    Ptr<Model> model;
    try {
        model = ReadModel(name, *file);
    } catch (const std::exception& error) {
        Log::Error(file->shown + ": " + error.what());
    }
    return loaded[name] = model;
}

const Model::Node* Model::Find(const std::string& node) const {
    for (const Node& candidate : nodes)
        if (candidate.name == node) return &candidate;
    return nullptr;
}

Ptr<Mesh> Model::FindMesh(const std::string& node) const {
    const Node* found = Find(node);
    return found && !found->parts.empty() ? found->parts.front().mesh : Ptr<Mesh>();
}

}  // namespace Engine
