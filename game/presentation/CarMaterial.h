#pragma once

#include "engine/draw/Material.h"
#include "game/data/CarData.h"
#include "game/data/ConfigStyling.h"
#include "game/presentation/CarVisualPresets.h"

namespace Game {

// What one kind of part of one car is made of. Reads the car's record and the configuration, and hands the shader its
// colours and pictures. All parts of the car of that kind share it.
class CarMaterial {
public:
    static Ptr<CarMaterial> Create(const Ptr<CarData>& car, const CarMaterialInfo& info);
    virtual ~CarMaterial() = default;

    Ptr<CarData> Car;
    const CarMaterialInfo* Info = nullptr;
    Ptr<Engine::Material> Material;

    // In this order when it is made. After a change of the record run those that it concerns, then Apply.
    virtual void Init() {}
    virtual void InitMaterial();  // also takes another shader, and keeps the rest
    virtual void UpdateTextures() {}
    virtual void UpdateParams() {}  // colours and figures
    virtual void Apply() {}

protected:
    virtual std::string ShaderName() const { return Info->shaderName; }
    Ptr<MaterialData> FindData(MaterialType type) const;                  // none when the record has none
    std::string FindPart(ExternalPartType type) const;                    // its id, empty when nobody knows such a part
    std::string ModelTexture(const std::string& name) const;              // in the folder of the car's model
    static List<Ptr<PaintConfig>> Paints(const Ptr<MaterialData>& data);  // those that it has
};

enum class VinylMode { Default, Edit };  // Edit: one sticker is being moved, between two baked layers

// One that can carry stickers, baked into one picture.
class CarMaterialWithVinyl : public CarMaterial {
public:
    virtual Color BgColor() const { return {1, 1, 1, 0}; }  // what stickers lie on
    Game::VinylMode VinylMode = Game::VinylMode::Default;   // choose the shader anew with InitMaterial
    Color vinylColor{1, 1, 1, 1};
    Ptr<Texture> backTex, mainTex, frontTex;
    Matrix4 matrix{1};
    void ApplyMainTex();
    void Apply() override;

protected:
    std::string ShaderName() const override;
};

}  // namespace Game
