#include "engine/draw/MeshRenderer.h"

#include "engine/draw/Model.h"
#include "engine/scene/Template.h"

namespace Engine {

FIELDS(DetailLevels, near, middle, far)
FIELDS(MeshRenderer, material, order)
FIELDS(ModelMesh, model, node, material)

namespace {
std::vector<MeshRenderer*> shown;
}

const std::vector<MeshRenderer*>& MeshRenderer::Running() { return shown; }

void MeshRenderer::OnEnabled() {
    shown.push_back(this);
    levels = nullptr;  // it may have stood elsewhere
    level = -1;
    SceneObject* below = &Object();
    for (SceneObject* above = below->Parent(); above; below = above, above = above->Parent()) {
        auto* found = above->Find<DetailLevels>();
        if (!found) continue;
        levels = found;
        level = below->name == "near" ? 0 : below->name == "middle" ? 1 : below->name == "far" ? 2 : -1;
        break;
    }
}

void MeshRenderer::OnDisabled() { std::erase(shown, this); }

bool MeshRenderer::ShownFrom(Vector3 camera) const {
    if (!levels) return true;
    Vector3 place = levels->Object().Position();
    float distance = Distance(Vector2(place.x, place.z), Vector2(camera.x, camera.z));
    if (distance > levels->far) return false;
    int now = distance < levels->near ? 0 : distance < levels->middle ? 1 : 2;
    return level < 0 || level == now;
}

Ptr<Material> MeshRenderer::OwnMaterial() {
    if (!ownsMaterial && material) material = material->Copy();
    ownsMaterial = true;
    return material;
}

const Matrix4& MeshRenderer::World() const {
    static const Matrix4 Same(1);
    return inWorld ? Same : Object().ToWorld();
}

const Bounds& MeshRenderer::WorldBounds() const {
    if (knownAt == Object().Moves() && knownVersion == mesh->Version()) return world;
    knownAt = Object().Moves(), knownVersion = mesh->Version();
    const Matrix4& matrix = World();
    for (int corner = 0; corner < 8; ++corner) {
        Vector3 point = TransformPoint(matrix, {corner & 1 ? mesh->bounds.max.x : mesh->bounds.min.x,
                                                corner & 2 ? mesh->bounds.max.y : mesh->bounds.min.y,
                                                corner & 4 ? mesh->bounds.max.z : mesh->bounds.min.z});
        if (corner == 0) world = {point, point};
        world.Include(point);
    }
    return world;
}

void MeshRenderer::Build(const Model& model, SceneObject& root) {
    std::vector<SceneObject*> objects;
    for (const Model::Node& node : model.nodes) {
        SceneObject& object =
            TreeBuilder::Begin(node.name, node.parent < 0 ? &root : objects[static_cast<size_t>(node.parent)]);
        TreeBuilder::Finish({&object});  // it waits for the root
        objects.push_back(&object);
        object.SetLocalPosition(node.position);
        object.SetLocalRotation(node.rotation);
        object.SetLocalScale(node.scale);
        if (node.name.starts_with("piece_")) {
            auto& levels = object.Add<DetailLevels>();
            levels.near = 110, levels.middle = 260;
        }
        for (auto& part : node.parts) {
            if (part.material.empty()) continue;
            auto& renderer = object.Add<MeshRenderer>();
            renderer.mesh = part.mesh;
            renderer.material = Material::Load(part.material);
        }
    }
}

void ModelMesh::OnCreated() {
    Ptr<Model> source = Model::Load(model);
    if (!source) return;
    if (node.empty()) {
        Instantiate(Template::Load(model), &Object());
        return;
    }
    auto& renderer = Object().Add<MeshRenderer>();
    renderer.mesh = source->FindMesh(node);
    renderer.material = Material::Load(material);
}

}  // namespace Engine
