#pragma once

#include "engine/draw/MeshRenderer.h"
#include "game/data/DataEnums.h"
#include "game/presentation/CarElementInfo.h"

namespace Game {

// A local pose, as the markers of a car model give it.
struct TransformStruct {
    Vector3 position{0};
    Quaternion rotation = NoRotation;
    Vector3 scale{1};
};

// One piece of a built car: a part of its body, a wheel, a shadow, a place for a light.
class CarElement {
public:
    explicit CarElement(const CarElementInfo& info, TransformStruct pose = {});

    const CarElementInfo& ElementInfo() const { return info; }
    CarElementType ElementType() const { return info.elementType; }
    ExternalPartType PartType() const { return info.partType; }
    const TransformStruct& ElementTransform() const { return pose; }
    const Bounds& MeshBounds() const { return meshBounds; }

    Ref<SceneObject> sceneObject;  // none before its geometry is created
    void CreateGeometry(SceneObject* parent, int layer);
    void ApplyMesh(const Ptr<Mesh>& mesh);  // nothing before there is an object
    void SetMaterials(const Ptr<Material>& material);
    const Ptr<Mesh>& GetMesh() const { return mesh; }
    void Hide();  // the object stays

private:
    const CarElementInfo& info;
    TransformStruct pose;
    Ptr<Mesh> mesh;
    Bounds meshBounds;
    Ref<MeshRenderer> renderer;
};

}  // namespace Game
