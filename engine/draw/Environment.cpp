#include "engine/draw/Environment.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/files/Resources.h"

namespace Engine {

FIELDS(LightPreset, SunDirection, SunColor, AmbientAbove, AmbientBelow, Horizon, Fog, Exposure)
FIELDS(Environment, light, sky, reflection, grade)

namespace {
std::vector<Environment*> all;

Ptr<Texture> drawn;

void ShowReflection() {
    Ptr<Texture> cube = drawn || all.empty() ? drawn : all.back()->reflection;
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

Environment* Environment::Current() { return all.empty() ? nullptr : all.back(); }
void Environment::SetReflection(Ptr<Texture> cube) {
    reflection = std::move(cube);
    ShowReflection();
}
void Environment::SetDrawnReflection(Ptr<Texture> cube) {
    drawn = std::move(cube);
    ShowReflection();
}
void Environment::OnCreated() {
    // A sky is never seen smaller than it is: smaller copies of it would only take memory.
    if (Ptr<Texture> picture = sky ? sky->GetTexture("_Sky") : nullptr) picture->filter = Filter::Bilinear;
    SetGrade(grade);
}
void Environment::SetGrade(Ptr<Texture> look) {
    grade = std::move(look);
    if (!grade) return;
    grade->wrap = Wrap::Clamp;  // its squares must not run into each other
    grade->filter = Filter::Bilinear;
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
