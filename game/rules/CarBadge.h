#pragma once

#include "engine/core/Math.h"
#include "game/Game.h"
#include "game/data/CarData.h"
#include "game/data/ConfigCars.h"

namespace Game {

// What stands beside a car wherever one is shown. Pictures are names below "Sprites/".
struct CarBadge {
    explicit CarBadge(const CarData& car);  // with the rating that it has
    CarBadge(const CarData& car, int cog);
    CarBadge(const CarConfig& car, int cog);

    std::string className, classIcon;  // of its body; the name is a text's key
    std::string rarity, rarityBackground, blueprintIcon;
    Color rarityColor;
    int cog;  // its rating, and the tech level that this reaches
    std::string levelIcon;
    Color levelColor1, levelColor2;
    float levelProgress;  // towards the next one
};

}  // namespace Game
