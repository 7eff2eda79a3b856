#include "game/presentation/CarMaterial.h"

#include "game/data/Config.h"
#include "game/frame/ResourcesManager.h"
#include "game/presentation/VinylTextureUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"

namespace Game {

Ptr<CarMaterial> CarMaterial::Create(const Ptr<CarData>& car, const CarMaterialInfo& info) {
    Ptr<CarMaterial> made = info.make();
    made->Car = car;
    made->Info = &info;
    made->Init();
    made->InitMaterial();
    made->UpdateTextures();
    made->UpdateParams();
    made->Apply();
    return made;
}

void CarMaterial::InitMaterial() {
    if (Material)
        Material->SetShader(ShaderName());
    else
        Material = New<Engine::Material>(ShaderName());
}

Ptr<MaterialData> CarMaterial::FindData(MaterialType type) const {
    return First(Car->Materials, [&](auto& data) { return data.Type == type; });
}

std::string CarMaterial::FindPart(ExternalPartType type) const {
    Ptr<ExternalPartData> part = First(Car->ExternalParts, [&](auto& part) { return part.PartType == type; });
    bool isKnown = part && !part->PartId.empty() && ConfigurationsExtensions::GetConfiguration(*part);
    return isKnown ? part->PartId : "";
}

std::string CarMaterial::ModelTexture(const std::string& name) const {
    return ResourcesManager::ToPath(Config::CAR_TEXTURES_URI,
                                    ConfigurationsExtensions::GetStockConfiguration(*Car)->resource, name);
}

List<Ptr<PaintConfig>> CarMaterial::Paints(const Ptr<MaterialData>& data) {
    return data ? ConfigurationsUtils::GetPaintConfigs(data->Paints) : List<Ptr<PaintConfig>>();
}

std::string CarMaterialWithVinyl::ShaderName() const {
    return Info->shaderName + std::string(VinylMode == VinylMode::Edit ? "Edit" : "");
}

void CarMaterialWithVinyl::ApplyMainTex() {
    Material->Set("_MainTex", mainTex ? mainTex : VinylTextureUtils::ClearTexture());
}

void CarMaterialWithVinyl::Apply() {
    Material->Set("_VinylColor", vinylColor);
    Material->Set("_BackTex", backTex);
    Material->Set("_FrontTex", frontTex);
    Material->Set("_IdentityMatrix", Matrix4(1));
    Material->Set("_RotateMatrix", matrix);
    Material->Set("_IsClamped", mainTex && mainTex->wrap == Engine::Wrap::Clamp ? 1.f : 0.f);
    ApplyMainTex();
}

}  // namespace Game
