#include "engine/draw/Material.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <glm/gtc/type_ptr.hpp>
#include <nlohmann/json.hpp>
#include <unordered_map>

#include "engine/core/Caches.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/Resources.h"

namespace Engine {

namespace {

using Values = std::vector<std::pair<PropertyId, Material::Value>>;
Values& Globals() {
    static Values values;
    return values;
}

std::unordered_map<std::string, Ptr<Material>>& LoadedMaterials() {
    static std::unordered_map<std::string, Ptr<Material>> loaded;
    return loaded;
}

template <class List>
auto FindProperty(List& values, PropertyId property) {
    return std::find_if(values.begin(), values.end(), [&](auto& entry) { return entry.first == property; });
}

Ptr<Material> ReadMaterial(const std::string& name, const Resources::File& file) {
    auto json = nlohmann::json::parse(Resources::Read(file), nullptr, true, true);
    auto material = New<Material>(json.value("shader", ""));
    if (!material->GetShader()) throw ResourceError("there is no shader \"" + json.value("shader", "") + "\"");
    material->name = name;
    const auto none = nlohmann::json::object();
    const auto properties = json.value("properties", none), textures = json.value("textures", none);
    for (auto& [key, value] : properties.items()) {
        if (value.is_array()) {
            Vector4 vector{0, 0, 0, 1};
            for (size_t i = 0; i < value.size() && i < 4; ++i) vector[static_cast<int>(i)] = value[i].get<float>();
            material->Set(key, vector);
        } else
            material->Set(key, value.get<float>());
    }
    for (auto& [key, value] : textures.items()) material->Set(key, Texture::Load(value.get<std::string>()));
    return material;
}

class Setter {
public:
    Setter(const Shader::Uniform& uniform, int unit) : uniform(uniform), unit(unit) {}
    bool operator()(float value) const { return Number(Vector4(value)); }
    bool operator()(int value) const { return Number(Vector4(static_cast<float>(value))); }
    bool operator()(const Vector4& value) const { return Number(value); }
    bool operator()(const Matrix4& value) const {
        glUniformMatrix4fv(uniform.location, 1, GL_FALSE, glm::value_ptr(value));
        return false;
    }
    bool operator()(const Ptr<Texture>& value) const {  // true: the unit is taken
        bool wantsCube = uniform.type == GL_SAMPLER_CUBE;
        if (!value || value->IsCube() != wantsCube) {
            if (wantsCube)
                glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit)), glBindTexture(GL_TEXTURE_CUBE_MAP, 0);
            else
                Texture::White()->Bind(unit);
        } else
            value->Bind(unit);
        glUniform1i(uniform.location, unit);
        return true;
    }

private:
    bool Number(const Vector4& value) const {  // in the form that the shader declares
        switch (uniform.type) {
            case GL_FLOAT: glUniform1f(uniform.location, value.x); break;
            case GL_FLOAT_VEC2: glUniform2f(uniform.location, value.x, value.y); break;
            case GL_FLOAT_VEC3: glUniform3f(uniform.location, value.x, value.y, value.z); break;
            case GL_FLOAT_VEC4: glUniform4f(uniform.location, value.x, value.y, value.z, value.w); break;
            case GL_INT:
            case GL_BOOL: glUniform1i(uniform.location, static_cast<int>(value.x)); break;
            default: break;
        }
        return false;
    }
    const Shader::Uniform& uniform;
    int unit;
};

bool IsSampler(unsigned type) { return type == GL_SAMPLER_2D || type == GL_SAMPLER_CUBE; }

}  // namespace

static const bool forgetsMaterials = Caches::OnForget(Cache::Materials, [] {
    std::erase_if(LoadedMaterials(), [](auto& known) { return known.second.Shared().use_count() == 1; });
});

Ptr<Material> Material::Load(const std::string& name) {
    auto& loaded = LoadedMaterials();
    auto [place, fresh] = loaded.try_emplace(name);
    if (!fresh) return place->second;
    auto file = Resources::Find(ResourceKind::Material, name);
    if (!file) {
        Log::Warning("there is no material \"" + name + "\"");
        return nullptr;
    }
    Ptr<Material> material;
    try {
        material = ReadMaterial(name, *file);
    } catch (const std::exception& error) {
        Log::Error(file->shown + ": " + error.what());
        material = New<Material>("Hidden/Broken");
    }
    return loaded[name] = material;
}

Material::Material(const std::string& shader) : shader(Shader::Find(shader)) {}

Ptr<Material> Material::Copy() const { return New<Material>(*this); }

bool Material::SetShader(const std::string& to) {
    Ptr<Shader> found = Shader::Find(to);
    if (found) shader = found;
    return static_cast<bool>(found);
}

void Material::Put(PropertyId property, Value value) {
    auto found = FindProperty(values, property);
    if (found == values.end())
        values.push_back({property, std::move(value)});
    else
        found->second = std::move(value);
}

const Material::Value* Material::Get(PropertyId property) const {
    auto found = FindProperty(values, property);
    return found == values.end() ? nullptr : &found->second;
}

Color Material::GetColor(PropertyId property) const {
    const Value* value = Get(property);
    const Vector4* vector = value ? std::get_if<Vector4>(value) : nullptr;
    if (!vector && shader) vector = shader->DefaultOf(property);
    return vector ? Color(vector->x, vector->y, vector->z, vector->w) : Color(1, 1, 1);
}

Ptr<Texture> Material::GetTexture(PropertyId property) const {
    const Value* value = Get(property);
    const auto* texture = value ? std::get_if<Ptr<Texture>>(value) : nullptr;
    return texture ? *texture : Ptr<Texture>();
}

void Material::SetGlobal(PropertyId property, Value value) {
    auto found = FindProperty(Globals(), property);
    if (found == Globals().end())
        Globals().push_back({property, std::move(value)});
    else
        found->second = std::move(value);
}

const Material::Value* Material::GetGlobal(PropertyId property) {
    auto found = FindProperty(Globals(), property);
    return found == Globals().end() ? nullptr : &found->second;
}

void Material::Use(const Shader::Pass& pass) const {
    int unit = 0;
    for (const Shader::Uniform& uniform : pass.uniforms) {
        const Value* value = Get(uniform.property);
        if (!value) value = GetGlobal(uniform.property);
        Setter set(uniform, unit);
        if (value)
            unit += std::visit(set, *value);
        else if (IsSampler(uniform.type))
            unit += set(Ptr<Texture>());
        else if (uniform.type == GL_FLOAT_MAT4)
            set(Matrix4(0));
        else if (const Vector4* standard = shader->DefaultOf(uniform.property))
            set(*standard);
        else
            set(Vector4(0));
    }
}

}  // namespace Engine
