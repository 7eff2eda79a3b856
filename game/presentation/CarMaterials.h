#pragma once

#include "game/presentation/CarMaterial.h"

// What the parts of a car are made of, one class for each.
namespace Game {

class CarMaterialBody : public CarMaterialWithVinyl {
public:
    static constexpr Vector2 MAIN_TEX_SIZE{1024, 1024};  // where its stickers are placed
    Color BgColor() const override { return firstColor; }
    void Init() override { data = FindData(MaterialType::body); }
    void UpdateTextures() override;
    void UpdateParams() override;
    void Apply() override;

protected:
    std::string ShaderName() const override;  // by the finish of its paint

private:
    Ptr<MaterialData> data;
    Color firstColor{1, 1, 1}, secondColor{1, 1, 1};
    Ptr<Texture> detail, cube;
};

class CarMaterialGlass : public CarMaterialWithVinyl {
public:
    static constexpr Vector2 MAIN_TEX_SIZE{512, 512};
    Color BgColor() const override { return color; }
    void UpdateParams() override;
    void Apply() override;

private:
    Color color{1, 1, 1};
    float alpha = 1;
};

class CarMaterialBrakes : public CarMaterial {
public:
    void UpdateTextures() override;
    void UpdateParams() override;
    void Apply() override;

private:
    Color color{1, 1, 1};
};

// Everything plain: trim, grilles, seats.
class CarMaterialDecor : public CarMaterial {
public:
    void UpdateTextures() override;
    void Apply() override;
};

class CarMaterialLights : public CarMaterial {
public:
    bool IsGlow = false;  // the parking lights; call Apply after a change
    void UpdateTextures() override;
    void Apply() override { Material->Set("_IsGlow", static_cast<int>(IsGlow)); }
};
class CarMaterialLightsGlass : public CarMaterial {};

// One picture that the shader draws.
class CarMaterialShadow : public CarMaterial {
public:
    void UpdateTextures() override;
};
class CarMaterialShadowAO : public CarMaterial {
public:
    void UpdateTextures() override;
};
class CarMaterialShadowCaster : public CarMaterial {};

class CarMaterialRim : public CarMaterial {
public:
    void UpdateTextures() override;
    void UpdateParams() override;
    void Apply() override;

private:
    Color firstColor{1, 1, 1}, secondColor{1, 1, 1};
};

// Rims of wheels that turn fast are a blurred picture instead of spokes.
class CarMaterialRimSpin : public CarMaterialRim {
public:
    void UpdateTextures() override;
    void SetAngle(float degrees) { Material->Set("_RotationAngle", degrees); }
    void SetStage(int stage) { Material->Set("_Stage", stage); }  // a CarWheelSpinStageType
};

class CarMaterialTyre : public CarMaterial {
public:
    void UpdateTextures() override;

protected:
    void LoadTyre(const char* picture);
};
class CarMaterialTyreSpin : public CarMaterialTyre {
public:
    void UpdateTextures() override { LoadTyre("SPIN"); }
    void SetDist(float distance) { Material->Set("_MoveDist", distance); }  // share of a turn
    void SetStage(int stage) { Material->Set("_Stage", stage); }
};

// For parts of their own; no car of today has any, the Workbench shows them. A wing is painted as the body is.
class CarMaterialExhaust : public CarMaterial {};
class CarMaterialInterior : public CarMaterial {
public:
    void UpdateParams() override;
    void Apply() override { Material->Set("_Color", color); }

private:
    Color color{1, 1, 1};
};
class CarMaterialWing : public CarMaterialBody {};
class CarMaterialWingDecor : public CarMaterialDecor {};

// All of a ghost: the further it is from the player's car, the better it shows.
class CarMaterialGhost : public CarMaterial {
public:
    void SetLerp(float weight) { lerp = weight; }         // 0 unseen, 1 as clear as it gets
    void Dim(float share) { color.a *= Clamp01(share); }  // until its parameters are updated again
    void UpdateParams() override;
    void Apply() override { Material->Set("_Color", color); }

private:
    static constexpr float minAlpha = 0, maxAlpha = 0.8f;
    Color color{1, 1, 1};
    float lerp = 0.5f;
};

}  // namespace Game
