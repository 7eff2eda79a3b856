#pragma once

#include <string>

#include "engine/core/Type.h"

// Configuration of upgrade stages, upgrade cards and the combos of their brands.
namespace Game {

using namespace Engine;

struct CarUpgradeConfig {
    int stage = 0;
    List<float> powerOnStage;
    List<float> item1, item2, item3, item4, item5, item6;
    float GetParameter(int itemIndex, int paramIndex) const;  // item index from 0; any other is the sixth
    TYPE(CarUpgradeConfig)
};

struct CarUpgradeStagesConfig {  // without effect
    int stage = 0;
    int amount = 0;  // items of the stage, 0..6
    std::string carId;
    std::string item1, item2, item3, item4, item5, item6;
    List<std::string> GetItems() const;
    TYPE(CarUpgradeStagesConfig)
};

struct CarUpgradeCardsConfig {
    std::string id;
    std::string brand;
    std::string type;  // "engine", "nitro", "gearbox", "tyre", "steering" or "special": the slot
    std::string rarity;
    List<int> cardsPerLevel;          // entry L - 1: duplicates for the rise from level L
    List<float> multPerLevel;         // entry L - 1: factor of the contribution at level L
    List<std::string> pricePerLevel;  // entry L - 1: resource text for the rise from level L
    List<int> xpPerLevel;             // player experience for each rise
    // Contributions in percent.
    int power = 0, nitroPower = 0, weight = 0, maxSpeed = 0;
    float grip = 0, gearboxTime = 0, control = 0, maxNitroTime = 0, nitroRestoreSpeed = 0, collision = 0;
    std::string name;  // text key
    std::string imgObject, imgBrand;
    std::string imgFeature;  // without effect

    static int GetSlotIndex(const std::string& cardType);  // 0..5; 0 for an unknown word
    static std::string GetSlotType(int index);             // empty outside 0..5
    TYPE(CarUpgradeCardsConfig)
};

struct CarUpgradeComboConfig {
    std::string model;
    int stars = 0;                 // exactly; the first row of model and stars counts
    int effect = 0;                // percent
    List<std::string> parameters;  // of the car that it raises
    List<std::string> combo;       // conditions "brand:count"
    TYPE(CarUpgradeComboConfig)
};

struct BrandsConfig {
    std::string id;
    std::string imgBrand;
    int sortIndex = 0;
    TYPE(BrandsConfig)
};

}  // namespace Game
