#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/draw/Material.h"
#include "engine/scene/Component.h"

namespace Engine {

// How a place is lit; "Lights/<name>" below content/. Colours are light, not screen colours.
struct LightPreset {
    Vector3 SunDirection{-0.55f, 0.75f, 0.45f};  // towards the sun
    Vector3 SunColor{2.6f, 2.45f, 2.2f};
    Vector3 AmbientAbove{0.62f, 0.78f, 1.05f};
    Vector3 AmbientBelow{0.26f, 0.25f, 0.23f};
    Vector3 Horizon{0.8f, 0.9f, 1};
    Vector4 Fog{0.66f, 0.78f, 0.92f, 0};  // colour of the haze, density a metre
    Vector2 Exposure{0.62f, 1.12f};       // exposure, saturation
    static Ptr<LightPreset> Load(const std::string& name);
    std::string name;
    TYPE(LightPreset)
};

// Light, sky and reflections of a scene. The last one enabled counts.
class Environment : public Component {
public:
    Ptr<LightPreset> light;
    Ptr<Material> sky;
    Ptr<Texture> reflection;  // cube that shining things show: "Cubemaps/<name>"
    Ptr<Texture> grade;       // colours of its look: a strip of 32 squares, "Textures/Grades/<name>"; none: as drawn
    void SetGrade(Ptr<Texture> look);
    void SetReflection(Ptr<Texture> cube);
    static Environment* Current();  // none: plain daylight
    // What is drawn around a moving thing, in place of any scene's cube; none: the cube again.
    static void SetDrawnReflection(Ptr<Texture> cube);
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(Environment, Component)
};

}  // namespace Engine
