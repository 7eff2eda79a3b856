#pragma once

#include <string>
#include <variant>
#include <vector>

#include "engine/draw/Shader.h"
#include "engine/draw/Texture.h"

namespace Engine {

// A shader with values for its properties. What no material sets comes from the scene (SetGlobal), then from the
// shader's defaults; an unset texture is white.
class Material {
public:
    using Value = std::variant<float, int, Vector4, Matrix4, Ptr<Texture>>;

    // "Materials/<name>.json", cached and shared: change a Copy. None with a warning when there is no such file; a
    // broken one tells its file and is magenta.
    static Ptr<Material> Load(const std::string& name);
    explicit Material(const std::string& shader);
    Ptr<Material> Copy() const;

    std::string name;
    bool SetShader(const std::string& shader);  // keeps the values; false and no change for an unknown one
    const Ptr<Shader>& GetShader() const { return shader; }

    void Set(PropertyId property, float value) { Put(property, value); }
    void Set(PropertyId property, int value) { Put(property, value); }
    void Set(PropertyId property, Vector4 value) { Put(property, value); }
    void Set(PropertyId property, Color value) { Put(property, Vector4(value)); }
    void Set(PropertyId property, const Matrix4& value) { Put(property, value); }
    void Set(PropertyId property, Ptr<Texture> value) { Put(property, std::move(value)); }
    const Value* Get(PropertyId property) const;  // none when it has no own value
    Color GetColor(PropertyId property) const;
    Ptr<Texture> GetTexture(PropertyId property) const;

    static void SetGlobal(PropertyId property, Value value);
    static const Value* GetGlobal(PropertyId property);

    void Use(const Shader::Pass& pass) const;  // brings all values to the program in use

private:
    void Put(PropertyId property, Value value);
    Ptr<Shader> shader;
    std::vector<std::pair<PropertyId, Value>> values;
};

}  // namespace Engine
