#include "game/presentation/CarMaterials.h"

#include "engine/core/TextTools.h"
#include "game/data/Config.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/TextureUtils.h"
#include "game/rules/ConfigurationsExtensions.h"

namespace Game {

using ConfigurationsExtensions::GetColor;
using ConfigurationsExtensions::GetSpecColor;

namespace {
template <class... Parts>
Ptr<Texture> Common(Wrap wrap, const std::string& pattern, const Parts&... parts) {
    std::string name = ResourcesManager::ToPath(pattern, parts...);
    return TextureUtils::LoadTexture(ResourcesManager::ToPath(Config::CAR_COMMON_TEXTURES_URI, name), wrap);
}
}  // namespace

// ------------------------------------------------------------------------------------------------------- body, glass

std::string CarMaterialBody::ShaderName() const {
    PaintType finish = data ? data->PaintType : PaintType::Undefined;
    const char* name = finish == PaintType::Matted ? "Matted" : finish == PaintType::Chrome ? "Chrome" : "Metallic";
    return CarMaterial::ShaderName() + name + (VinylMode == VinylMode::Edit ? "Edit" : "");
}

void CarMaterialBody::UpdateTextures() {
    if (!detail) detail = Common(Wrap::Repeat, "{0}", "detail01");
    if (!cube) cube = Texture::Load(ResourcesManager::ToPath(Config::CAR_CUBEMAPS_URI, "MateCubemap"));
}

void CarMaterialBody::UpdateParams() {
    auto paints = Paints(data);
    if (paints.empty()) return;
    firstColor = GetColor(*paints[0]);
    secondColor = GetSpecColor(*paints[0]);
}

void CarMaterialBody::Apply() {
    CarMaterialWithVinyl::Apply();
    Material->Set("_Color", firstColor);
    Material->Set("_SecondColor", secondColor);
    Material->Set("_SparkTex", detail);
    Material->Set("_Cube", cube);
}

void CarMaterialGlass::UpdateParams() {
    auto paints = Paints(FindData(MaterialType::glass));
    if (!paints.empty()) color = GetColor(*paints[0]);
    float standard = ConfigurationsExtensions::GetConstantFloat("glassAlphaDefault");
    Ptr<ExternalPartData> part =
        First(Car->ExternalParts, [](auto& part) { return part.PartType == ExternalPartType::glass; });
    alpha = part ? ParseFloatOr(ExternalPartDataExtensions::GetAdditionalParameter(
                                    *part, ExternalPartAddParamType::alpha, standard),
                                0)
                 : standard;
}

void CarMaterialGlass::Apply() {
    CarMaterialWithVinyl::Apply();
    Material->Set("_Color", color);
    Material->Set("_Alpha", alpha);
}

// --------------------------------------------------------------------------------------------- brakes, decor, lights

void CarMaterialBrakes::UpdateParams() {
    auto paints = Paints(FindData(MaterialType::brakes));
    if (!paints.empty()) color = GetColor(*paints[0]);
}

void CarMaterialBrakes::UpdateTextures() { Material->Set("_MainTex", Common(Wrap::Clamp, "{0}/{1}", "Brakes", "DIF")); }

void CarMaterialBrakes::Apply() { Material->Set("_Color", color); }

void CarMaterialDecor::UpdateTextures() {
    Material->Set("_MainTex", TextureUtils::LoadTexture(ModelTexture("decor"), Wrap::Repeat));
    Material->Set("_AuxTex", TextureUtils::LoadTexture(ModelTexture("decor_RSG"), Wrap::Repeat));
    Material->Set("_MaskTex", Common(Wrap::Repeat, "{0}", "chromeMask"));
}

void CarMaterialDecor::Apply() {
    Ptr<MaterialData> data = FindData(MaterialType::decor);
    Ptr<MaterialData> body = FindData(MaterialType::body);
    auto paints = Paints(body);
    Material->Set("_Color", paints.empty() ? Color(0, 0, 0) : GetColor(*paints[0]));
    Material->Set("_PaintType", static_cast<int>(body ? body->PaintType : PaintType::Undefined));
    Material->Set("_IsMatted", data && data->PaintType == PaintType::Matted ? 1 : 0);
}

void CarMaterialLights::UpdateTextures() {
    Material->Set("_MainTex", TextureUtils::LoadTexture(ModelTexture("lights"), Wrap::Clamp));
    Material->Set("_AuxTex", TextureUtils::LoadTexture(ModelTexture("lights_RSG"), Wrap::Clamp));
}

void CarMaterialShadow::UpdateTextures() { Material->Set("_MainTex", Common(Wrap::Clamp, "{0}", "shadow")); }
void CarMaterialShadowAO::UpdateTextures() {
    Material->Set("_MainTex", TextureUtils::LoadTexture(ModelTexture("shadow"), Wrap::Clamp));
}

// ------------------------------------------------------------------------------------------------------------ wheels

void CarMaterialRim::UpdateTextures() { Material->Set("_MaskTex", Common(Wrap::Clamp, "{0}", "colorMask")); }

void CarMaterialRim::UpdateParams() {
    auto paints = Paints(FindData(MaterialType::rim));
    if (!paints.empty()) firstColor = GetColor(*paints[0]);
    if (paints.size() > 1) secondColor = GetColor(*paints[1]);
}

void CarMaterialRim::Apply() {
    Material->Set("_FirstColor", firstColor);
    Material->Set("_SecondColor", secondColor);
}

void CarMaterialRimSpin::UpdateTextures() {
    std::string disk = FindPart(ExternalPartType::disk);
    Material->Set("_OcclusionTex", disk.empty() ? Ptr<Texture>() : Common(Wrap::Clamp, "Disk/{0}/SPIN", disk));
}

void CarMaterialTyre::UpdateTextures() { LoadTyre("DIF"); }
void CarMaterialTyre::LoadTyre(const char* picture) {
    std::string tyre = FindPart(ExternalPartType::tyre);
    Material->Set("_MainTex", tyre.empty() ? Ptr<Texture>() : Common(Wrap::Clamp, "Tyres/{0}/{1}", tyre, picture));
}

void CarMaterialInterior::UpdateParams() {
    auto paints = Paints(FindData(MaterialType::interior));
    if (!paints.empty()) color = GetColor(*paints[0]);
}

void CarMaterialGhost::UpdateParams() { color = {1, 1, 1, Lerp(minAlpha, maxAlpha, Clamp01(lerp))}; }

}  // namespace Game
