#include "game/car/Car.h"

#include <algorithm>

#include "engine/core/TextTools.h"
#include "engine/draw/Model.h"
#include "engine/physics/Collider.h"
#include "game/car/CarShell.h"
#include "game/data/Config.h"
#include "game/data/GlobalData.h"
#include "game/frame/CacheManager.h"
#include "game/frame/Console.h"
#include "game/frame/GeometryUtils.h"
#include "game/frame/Layers.h"
#include "game/frame/ResourcesManager.h"
#include "game/presentation/CarVinyl.h"
#include "game/presentation/VinylTextureUtils.h"
#include "game/rules/ConfigurationsExtensions.h"

namespace Game {

namespace {

Ptr<Model> GetFromCache(const std::string& path) {
    const bool isKnown = CacheManager::ContainsKey(path);
    Ptr<Model> model = ResourcesManager::LoadCache<Model>(path);
    if (!model && !isKnown) Console::Error("<color=#CC2222>File \"<b>" + path + "</b>\" not found.</color>");
    return model;
}
Ptr<Model> CarModel(const CarData& car) {
    return GetFromCache(ResourcesManager::ToPath(Config::CAR_MODEL_PARTS_URI, car.Model, car.Model));
}

using CarShell::Meshes;
void AddMeshes(const Ptr<Model>& model, Meshes& meshes) {
    if (!model) return;
    for (const Model::Node& node : model->nodes)
        if (node.parent < 0 && !node.parts.empty()) meshes.emplace(node.name, node.parts.front().mesh);
}
void AddCommon(const char* folder, const std::string& part, Meshes& meshes) {
    AddMeshes(GetFromCache(ResourcesManager::ToPath(Config::CAR_COMMON_MODEL_PARTS_URI, folder, part)), meshes);
}

bool IsOnePiece(CarElementType type) {
    using enum CarElementType;
    return type <= exterior || type == interior || type == lights || type == lights_glass || type == glass;
}
bool Fits(const std::string& node, const std::string& marker) {
    return node == marker || node.starts_with(marker + "_lod") || node.starts_with(marker + ".");
}

Ptr<ExternalPartData> Part(const CarData& car, ExternalPartType type) {
    return First(car.ExternalParts, [&](auto& part) { return part.PartType == type; });
}

}  // namespace

Car::Car(Ptr<CarData> carData, CarVisualSettings settings)
    : carData(std::move(carData)), carDefaultSettings(std::move(settings)) {}

CarElement* Car::FindElement(CarElementType type) const {
    auto found = std::ranges::find_if(elements, [&](auto& element) { return element->ElementType() == type; });
    return found == elements.end() ? nullptr : found->Get();
}

Vector3 Car::Size() const {
    const CarElement* body = FindElement(CarElementType::body_frame);
    if (!body) return Vector3(0);
    Bounds bounds = body->MeshBounds();
    return {bounds.Size().x, bounds.max.y, bounds.Size().z};
}

Ptr<StanceConfig> Car::Stance() const {
    auto stance = ConfigurationsExtensions::GetStance(carData->Model, carData->StanceId);
    return stance ? stance : New<StanceConfig>();
}

void Car::Build(int lod, int layer, bool useVinylCache) {
    CreateMaterials();
    CreateElementStructure();
    CreateBodyGeometry(lod);
    CreateWheelsGeometry();
    SetMaterials();
    CreateVinyls();
    ApplyVinyls(useVinylCache);
    ApplyLayers(layer);
    CreateColliders();
    ApplyClearance();
}

void Car::CreateMaterials() {
    materials.clear();
    for (const CarMaterialInfo& info : CarVisualPresets::CarMaterialPatterns())
        materials[info.type] = CarMaterial::Create(carData, info);
}

void Car::CreateElementStructure() {
    elements.clear();
    Ptr<Model> model = CarModel(*carData);
    for (const CarElementInfo& info : CarVisualPresets::CarElementPatterns()) {
        if (info.IsDefaultPosition()) {
            elements.push_back(New<CarElement>(info));
            continue;
        }
        if (!model) continue;
        for (const Model::Node& node : model->nodes) {
            if (node.parent >= 0 || !Fits(node.name, info.elementPositionName)) continue;
            elements.push_back(New<CarElement>(info, TransformStruct{node.position, node.rotation, node.scale}));
            if (IsOnePiece(info.elementType)) break;
        }
    }
}

void Car::CreateBodyGeometry(int currentLod) {
    Meshes meshes;
    AddMeshes(CarModel(*carData), meshes);
    AddCommon("Brakes", "breaksFront", meshes);
    AddCommon("Brakes", "breaksRear", meshes);
    AddCommon("Numbers", "numbers", meshes);

    sceneObject = SceneObject::Make(carData->Model);
    for (auto& element : elements) {
        CarElementType parent = element->ElementInfo().parent;
        element->CreateGeometry(
            parent == CarElementType::undefined ? sceneObject.Get() : FindElement(parent)->sceneObject.Get(), 0);
    }
    for (auto& element : elements) {
        if (!element->ElementInfo().HasMesh()) continue;
        std::string name = element->ElementInfo().elementMeshName;
        auto found = meshes.end();
        for (int lod = currentLod; lod >= 0 && found == meshes.end(); --lod)
            found = meshes.find(name + "_lod" + std::to_string(lod));
        if (found == meshes.end()) found = meshes.find(name);
        if (found != meshes.end()) element->ApplyMesh(found->second);
    }
    FitBumpers(currentLod);
}

void Car::FitBumpers(int currentLod) {
    Meshes meshes;
    AddMeshes(CarModel(*carData), meshes);
    for (CarElementType type : {CarElementType::body_frame, CarElementType::exterior}) {
        CarElement* element = FindElement(type);
        Ptr<Mesh> mesh;
        for (int lod = currentLod; element && !mesh && lod >= 0; --lod)
            mesh = CarShell::Find(*carData, meshes, element->ElementInfo().elementMeshName, lod);
        if (mesh) element->ApplyMesh(mesh);
    }
}

void Car::CreateWheelsGeometry() {
    using ConfigurationsExtensions::GetConstantFloat;
    Ptr<ExternalPartData> disk = Part(*carData, ExternalPartType::disk), tyre = Part(*carData, ExternalPartType::tyre);
    Meshes meshes;
    for (auto& part : {disk, tyre}) AddCommon("Wheels", part->PartId, meshes);

    float rimSize = ParseFloatOr(ExternalPartDataExtensions::GetAdditionalParameter(
                                     *disk, ExternalPartAddParamType::rimSize, GetConstantFloat("wheelRadiusDefault")),
                                 0);
    Ptr<CarConfig> config = ConfigurationsExtensions::GetStockConfiguration(*carData);
    auto stance =
        First(GlobalData::Configurations->Stance, [this](auto& entry) { return entry.id == carData->StanceId; });
    float radius = config->wheelRadiusMultipler, width = GetConstantFloat("wheelWidthDefault");
    Vector3 front(radius, radius, width * config->wheelWidthMultiplerF * (stance ? stance->wheelWidthF : 1));
    Vector3 rear(radius, radius, width * config->wheelWidthMultiplerR * (stance ? stance->wheelWidthR : 2));

    Meshes made;  // both wheels of an axle share theirs
    for (const CarWheelsInterpolateInfo& info : CarVisualPresets::InterpolateInfo()) {
        CarElement* element = FindElement(info.type);
        if (!element) continue;
        std::string part = (element->PartType() == ExternalPartType::tyre ? tyre : disk)->PartId;
        Ptr<Mesh>& mesh = made[part + (info.isForward ? "f" : "r") + info.meshName];
        if (!mesh) {
            auto least = meshes.find(part + info.meshName + "_min"), most = meshes.find(part + info.meshName + "_max");
            if (least == meshes.end() || most == meshes.end()) continue;
            mesh = GeometryUtils::InterpolateMesh(least->second, most->second, rimSize, info.isForward ? front : rear);
        }
        if (mesh) element->ApplyMesh(mesh);
    }
}

void Car::SetMaterials() {
    for (auto& element : elements)
        if (element->ElementInfo().WithMaterial())
            element->SetMaterials(materials.at(element->ElementInfo().materialType)->Material);
    for (auto& [type, material] : materials) {
        material->UpdateParams();
        material->Apply();
    }
}

// ------------------------------------------------------------------------------------------------------------- vinyls

void Car::CreateVinyls() {
    vinyls.clear();
    for (auto& vinyl : carData->Vinyls) vinyls.push_back(New<CarVinyl>(vinyl));
}

std::vector<Ptr<CarVinyl>> Car::VinylsOn(VinylTargetType target) const {
    std::vector<Ptr<CarVinyl>> found;
    std::ranges::copy_if(vinyls, std::back_inserter(found),
                         [&](auto& vinyl) { return vinyl->Vinyl->TargetType == target; });
    return found;
}

Ptr<CarMaterialWithVinyl> Car::GetVinylMaterial(VinylTargetType target) const {
    return Cast<CarMaterialWithVinyl>(
        materials.at(target == VinylTargetType::Body ? CarMaterialType::body : CarMaterialType::glass));
}

Ptr<Texture> Car::CreateVinylTexture(VinylTargetType target) const {
    return VinylTextureUtils::MergeAllVinyls(VinylsOn(target), GetVinylMaterial(target)->BgColor(),
                                             carDefaultSettings.vinylTextureScale);
}

// The files go by the model, so a rival's car must not leave any.
bool Car::IsPlayersOwn() const {
    return GlobalData::UserProfile &&
           std::ranges::any_of(User().Cars, [&](auto& own) { return own->Id == carData->Id; });
}

void Car::ApplyVinyls(bool useCache) {
    if (!carDefaultSettings.generateVinyls) return;
    useCache = useCache && IsPlayersOwn();
    for (VinylTargetType target : {VinylTargetType::Glass, VinylTargetType::Body}) {
        bool isCached = useCache && !VinylsOn(target).empty();
        Ptr<Texture> texture = isCached ? VinylTextureUtils::GetCachedTexture(*carData, target) : nullptr;
        if (!texture) {
            texture = CreateVinylTexture(target);
            // A race bakes a smaller one, which hub and garage must not find.
            if (isCached && carDefaultSettings.vinylTextureScale == 1)
                VinylTextureUtils::CacheTexture(*carData, target, *texture);
        }
        Ptr<CarMaterialWithVinyl> material = GetVinylMaterial(target);
        material->mainTex = texture;
        material->ApplyMainTex();
    }
}

void Car::CacheVinylTextures() {
    for (VinylTargetType target : {VinylTargetType::Glass, VinylTargetType::Body})
        if (VinylsOn(target).empty())
            VinylTextureUtils::ClearCachedTexture(*carData, target);
        else
            VinylTextureUtils::CacheTexture(*carData, target, *CreateVinylTexture(target));
}

void Car::ApplyLayers(int mainLayer) {
    sceneObject->layer = mainLayer;
    for (auto& element : elements)
        element->sceneObject->layer =
            element->ElementType() == CarElementType::shadowCaster ? int(Layers::SHADOW_CASTER) : mainLayer;
}

void Car::CreateColliders() {
    using enum CarElementType;
    if (!FindElement(collider)) Console::Warning("Car element \"collider\" not found!");
    for (CarElementType type : {collider, collider_lightF, collider_lightR}) {
        CarElement* element = FindElement(type);
        if (!element || !element->GetMesh()) continue;
        auto& form = element->sceneObject->Add<MeshCollider>();
        form.mesh = element->GetMesh();
        form.convex = form.isTrigger = type == collider;
        if (type != collider) element->sceneObject->layer = Layers::DEFAULT;  // a car touches things with one body
    }
}

void Car::ApplyClearance() { ApplyClearance(Stance()->clearance); }
void Car::ApplyClearance(float centimetres) {
    constexpr float Centimetre = 0.01f;
    float clearance = centimetres * Centimetre;
    for (auto& element : elements)
        if (element->ElementInfo().withClearance)
            element->sceneObject->SetLocalPosition(element->ElementTransform().position + Up * clearance);
}

void Car::ApplyGeometryOffset() {
    Vector3 offset = FindElement(CarElementType::rotationPoint)->sceneObject->Position();
    for (auto& element : elements)
        if (element->ElementInfo().withOffset)
            element->sceneObject->SetLocalPosition(element->sceneObject->LocalPosition() - offset);
}

void Car::Destroy() {
    if (sceneObject) {
        sceneObject->SetActive(false);
        sceneObject->Destroy();
    }
    elements.clear();
    materials.clear();
    vinyls.clear();
}

}  // namespace Game
