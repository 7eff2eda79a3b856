#pragma once

#include "game/presentation/CarMaterial.h"

namespace Game {

// The number plate: the car's nickname, drawn once when it is built.
class CarMaterialNumber : public CarMaterial {
public:
    void UpdateTextures() override;
    void Apply() override;

private:
    Ptr<Texture> mainTex, numberTex;
    std::string currentNickname;
};

// Texts as pictures, from the letters that the UI uses too.
namespace TextToTexture {
// White on clear, with a tight height; as wide as the text. Letters that the font lacks are left out.
Ptr<Texture> GetTextureWithText(const std::string& text, int size);
}  // namespace TextToTexture

}  // namespace Game
