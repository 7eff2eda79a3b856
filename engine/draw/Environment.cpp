#include "engine/draw/Environment.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/files/Resources.h"

namespace Engine {

FIELDS(LightPreset, SunDirection, SunColor, AmbientAbove, AmbientBelow, Horizon, Fog, Exposure)
FIELDS(Environment, light, sky, reflection)

namespace {
std::vector<Environment*> all;

void ShowReflection() {
    Ptr<Texture> cube = all.empty() ? Ptr<Texture>() : all.back()->reflection;
    for (const char* property : {"_SceneCube", "_Cube"}) Material::SetGlobal(property, cube);
}
}  // namespace

Ptr<LightPreset> LightPreset::Load(const std::string& name) {
    auto file = Resources::Find(ResourceKind::Data, "Lights/" + name);
    if (!file) {
        Log::Warning("there is no light \"" + name + "\"");
        return nullptr;
    }
    auto preset = New<LightPreset>();
    try {
        FromJson(Resources::Read(*file), *preset);
    } catch (const std::exception& error) {
        Log::Error(file->shown + ": " + error.what());
    }
    preset->name = name;
    return preset;
}

const Environment* Environment::Current() { return all.empty() ? nullptr : all.back(); }
void Environment::SetReflection(Ptr<Texture> cube) {
    reflection = std::move(cube);
    ShowReflection();
}
void Environment::OnEnabled() {
    all.push_back(this);
    ShowReflection();
}
void Environment::OnDisabled() {
    std::erase(all, this);
    ShowReflection();
}

}  // namespace Engine
