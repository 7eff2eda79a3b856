#include "game/presentation/CarVinyl.h"

#include <algorithm>

#include "game/data/Config.h"
#include "game/frame/ResourcesManager.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"

namespace Game {

CarVinyl::CarVinyl(const Ptr<VinylItem>& vinyl) : Vinyl(vinyl) { ReloadTexture(); }

void CarVinyl::ReloadTexture() {
    auto config = ConfigurationsExtensions::GetConfiguration(*Vinyl);
    if (!config) return;
    texture = ResourcesManager::Load<Engine::Texture>(Config::VINYL_TEXTURES_URI, config->textureName);
    if (!texture) return;
    texture->wrap = WrapOf(*config);
    texture->Apply();
}

Wrap CarVinyl::WrapOf(const VinylConfig& config) {
    for (const EnumValue& mode : EnumNames<Wrap>::List())
        if (mode.name == config.wrap) return static_cast<Wrap>(mode.value);
    return Wrap::Clamp;
}

Color CarVinyl::Colour() const { return ConfigurationsUtils::GetColorByPaintId(Vinyl->ColorId); }

Matrix4 CarVinyl::GetMatrix() const {
    constexpr float Smallest = 0.01f;  // a sticker without a size would have no place
    if (!texture) return Matrix4(1);   // nor has one that nobody knows
    float side = Vinyl->TargetType == VinylTargetType::Body ? 1024 : 512;
    float scale = std::max(Vinyl->Scale, Smallest);
    Vector2 size = scale * Vector2(texture->Width(), texture->Height());
    Vector2 tiling = Vector2(side) / size;
    Vector2 corner = Vector2(Vinyl->X, Vinyl->Y) + (Vector2(side) - size) / 2.f;
    Vector2 offset = -corner / side * tiling;

    const Vector3 middle(0.5f, 0.5f, 0);
    Matrix4 onto = Transform({offset, 0}, NoRotation, {tiling, 1});
    Matrix4 mirror = Transform(middle, NoRotation, {Vinyl->Flip ? -1 : 1, 1, 1});
    // It turns in its own shape, or long ones would be squeezed.
    const Vector3 shape(size, 1);
    Matrix4 turn = Transform(Vector3(0), NoRotation, 1.f / shape) *
                   Transform(Vector3(0), AngleAxis(Vinyl->Angle + 90, Forward), shape);
    return mirror * turn * Transform(-middle, NoRotation, Vector3(1)) * onto;
}

}  // namespace Game
