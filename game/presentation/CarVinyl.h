#pragma once

#include "engine/core/Math.h"
#include "engine/draw/Texture.h"
#include "game/Game.h"
#include "game/data/CarData.h"
#include "game/data/ConfigStyling.h"

namespace Game {

// One sticker of a built car, where it lies on the picture of its body or its windows.
class CarVinyl {
public:
    explicit CarVinyl(const Ptr<VinylItem>& vinyl);
    Ptr<VinylItem> Vinyl;
    Color Colour() const;
    void ReloadTexture();                                            // after its record got another id
    const Ptr<Engine::Texture>& Texture() const { return texture; }  // none for one that nobody knows
    Matrix4 GetMatrix() const;                                       // from there to the sticker's own picture
    static Wrap WrapOf(const VinylConfig& config);  // of its picture, which lists of stickers show, too

private:
    Ptr<Engine::Texture> texture;
};

}  // namespace Game
