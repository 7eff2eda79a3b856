#include "game/styling/GarageEditCar.h"

#include <algorithm>
#include <cmath>

#include "game/car/CarShadow.h"
#include "game/car/GarageCarWheelsController.h"
#include "game/frame/Layers.h"
#include "game/presentation/CarMaterial.h"
#include "game/presentation/CarVinyl.h"
#include "game/presentation/VinylTextureUtils.h"

namespace Game {

void GarageEditCar::Compile() {
    Build(0, Layers::CARS, false);
    auto& wheels = sceneObject->Add<GarageCarWheelsController>();
    carWheelsController = wheels;
    wheels.Init(Self());
    CarShadow::AddTo(Self());
}

void GarageEditCar::UpdateExternalPart(ExternalPartType part) {
    if (part == ExternalPartType::bumperF || part == ExternalPartType::bumperR) return FitBumpers(0);
    if (part != ExternalPartType::disk && part != ExternalPartType::tyre) return;
    CreateWheelsGeometry();
    for (CarMaterialType type : {CarMaterialType::rim, CarMaterialType::rim_spin, CarMaterialType::tyre}) {
        materials.at(type)->UpdateTextures();
        UpdateMaterial(type);
    }
    ApplyClearance();
    carWheelsController->Init(Self());
}

void GarageEditCar::UpdateMaterial(CarMaterialType type) {
    auto found = materials.find(type);
    if (found == materials.end()) return;
    found->second->UpdateParams();
    found->second->Apply();
}

void GarageEditCar::UpdateFinish(CarMaterialType type) {
    materials.at(type)->InitMaterial();
    materials.at(type)->UpdateTextures();
    UpdateMaterial(type);
}

// ------------------------------------------------------------------------------------------------------------- vinyls

CarVinyl* GarageEditCar::Of(const VinylItem& vinyl) const {
    auto found = std::ranges::find_if(vinyls, [&](auto& worn) { return worn->Vinyl.Get() == &vinyl; });
    return found == vinyls.end() ? nullptr : found->Get();
}

void GarageEditCar::SetVinylMode(Game::VinylMode mode, const Ptr<VinylItem>& vinyl, VinylTargetType target) {
    Ptr<CarMaterialWithVinyl> material = GetVinylMaterial(target);
    material->VinylMode = mode;
    material->InitMaterial();
    if (mode == VinylMode::Edit) {
        auto all = VinylsOn(target);
        auto edited = std::ranges::find_if(all, [&](auto& worn) { return worn->Vinyl == vinyl; });
        if (edited == all.end()) return material->Apply();
        auto merge = [&](auto from, auto to) {
            return VinylTextureUtils::MergeAllVinyls({from, to}, material->BgColor(),
                                                     carDefaultSettings.vinylTextureScale);
        };
        material->backTex = merge(all.begin(), edited);
        material->frontTex = merge(edited + 1, all.end());
        material->mainTex = (*edited)->Texture();
        material->vinylColor = (*edited)->Colour();
        material->matrix = (*edited)->GetMatrix();
    } else {
        CreateVinyls();  // in the order that the record has now
        material->vinylColor = {1, 1, 1, 1};
        material->backTex = material->frontTex = nullptr;
        material->mainTex = CreateVinylTexture(target);
    }
    material->Apply();
}

void GarageEditCar::UpdateEditVinylColor(const VinylItem& vinyl) {
    CarVinyl* edited = Of(vinyl);
    if (!edited) return;
    Ptr<CarMaterialWithVinyl> material = GetVinylMaterial(vinyl.TargetType);
    material->vinylColor = edited->Colour();
    material->Apply();
}

void GarageEditCar::UpdateEditVinylTexture(const VinylItem& vinyl) {
    CarVinyl* edited = Of(vinyl);
    if (!edited) return;
    edited->ReloadTexture();
    GetVinylMaterial(vinyl.TargetType)->mainTex = edited->Texture();
    UpdateEditVinylMatrix(vinyl);  // pictures differ in shape
}

void GarageEditCar::UpdateEditVinylMatrix(const VinylItem& vinyl) {
    CarVinyl* edited = Of(vinyl);
    if (!edited) return;
    Ptr<CarMaterialWithVinyl> material = GetVinylMaterial(vinyl.TargetType);
    material->matrix = edited->GetMatrix();
    material->Apply();
}

// ------------------------------------------------------------------------------------------------------------- touch

namespace {

// Where a ray meets a triangle: its distance, and the shares of the second and third corner.
std::optional<Vector3> Meet(Vector3 from, Vector3 direction, Vector3 a, Vector3 b, Vector3 c) {
    Vector3 ab = b - a, ac = c - a, across = Cross(direction, ac);
    float size = Dot(ab, across);
    if (std::abs(size) < 1e-9f) return std::nullopt;
    Vector3 way = from - a, up = Cross(way, ab);
    float second = Dot(way, across) / size, third = Dot(direction, up) / size, distance = Dot(ac, up) / size;
    if (second < 0 || third < 0 || second + third > 1 || distance < 0) return std::nullopt;
    return Vector3(distance, second, third);
}

}  // namespace

std::optional<GarageEditCar::Touched> GarageEditCar::Find(Vector3 from, Vector3 direction) const {
    std::optional<Touched> found;
    float nearest = 1e6f;
    for (auto& element : elements) {
        const Ptr<Mesh>& mesh = element->GetMesh();
        if (!mesh || !element->ElementInfo().WithMaterial() || mesh->uv.empty()) continue;
        CarMaterialType material = element->ElementInfo().materialType;
        bool isBody = material == CarMaterialType::body;
        if (!isBody && material != CarMaterialType::glass) continue;
        Vector3 start = element->sceneObject->ToLocal(from);
        Vector3 way = element->sceneObject->ToLocal(from + direction) - start;
        for (size_t i = 0; i + 2 < mesh->triangles.size(); i += 3) {
            const uint32_t* corner = &mesh->triangles[i];
            auto at = [&](int k) { return mesh->vertices[corner[k]]; };
            auto met = Meet(start, way, at(0), at(1), at(2));
            if (!met || met->x >= nearest) continue;
            nearest = met->x;
            Vector2 place = mesh->uv[corner[0]] * (1 - met->y - met->z) + mesh->uv[corner[1]] * met->y +
                            mesh->uv[corner[2]] * met->z;
            found = Touched{isBody ? VinylTargetType::Body : VinylTargetType::Glass, place};
        }
    }
    return found;
}

bool GarageEditCar::Covers(const VinylItem& vinyl, const Touched& touched) const {
    const CarVinyl* worn = Of(vinyl);
    if (!worn || !worn->Texture() || vinyl.TargetType != touched.target) return false;
    Vector4 own = worn->GetMatrix() * Vector4(touched.place, 0, 1);
    return own.x > 0 && own.x < 1 && own.y > 0 && own.y < 1;
}

}  // namespace Game
