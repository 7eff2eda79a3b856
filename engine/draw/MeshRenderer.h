#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"
#include "engine/scene/Component.h"

namespace Engine {

class Model;

// Chooses between forms of a thing by its distance from the camera: the children "near", "middle" and "far" of the own
// object are shown up to these distances. Beyond the last one nothing below the object is.
class DetailLevels : public Component {
public:
    float near = 130, middle = 420, far = 1500;
    TYPE_OF(DetailLevels, Component)
};

// Shows a mesh where its object stands.
class MeshRenderer : public Component {
public:
    Ptr<Mesh> mesh;
    Ptr<Material> material;       // shared; give a Copy to change one alone
    Ptr<Material> OwnMaterial();  // a copy of its own, made with the first call
    int order = 0;                // among the transparent ones of one place

    // A model's nodes below an object, with a renderer for each mesh that names a material.
    static void Build(const Model& model, SceneObject& root);

    const Matrix4& World() const;
    const Bounds& WorldBounds() const;     // of the mesh where it stands now
    bool ShownFrom(Vector3 camera) const;  // as far as its detail level goes

    static const std::vector<MeshRenderer*>& Running();
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(MeshRenderer, Component)

protected:
    bool inWorld = false;  // the mesh stands where its corners say, wherever the object is

private:
    mutable Bounds world;
    mutable unsigned knownAt = 0, knownVersion = 0;  // its object's moves, the mesh's version
    bool ownsMaterial = false;
    Ref<DetailLevels> levels;
    int level = -1;  // 0 near, 1 middle, 2 far
};

// Shows one mesh of a model: <ModelMesh model="Models/Stage/garage" node="floor" material="Scene/GarageFloor"/>.
// Without a node the whole model stands below the object.
class ModelMesh : public Component {
public:
    std::string model, node, material;
    void OnCreated() override;
    TYPE_OF(ModelMesh, Component)
};

}  // namespace Engine
