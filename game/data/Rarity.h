#pragma once

#include <string>

#include "engine/core/Math.h"

namespace Game {

namespace RarityConstants {
inline constexpr const char* BASIC = "basic";
inline constexpr const char* COMMON = "common";
inline constexpr const char* SPECIAL = "special";
inline constexpr const char* RARE = "rare";
inline constexpr const char* ELITE = "elite";
inline constexpr const char* EPIC = "epic";
inline constexpr const char* LEGENDARY = "legendary";
inline constexpr const char* LEGEND = "legend";
}  // namespace RarityConstants

// The four rarities that cards and blueprints have.
namespace RarityUtils {
inline constexpr const char* COMMON = "common";
inline constexpr const char* RARE = "rare";
inline constexpr const char* EPIC = "epic";
inline constexpr const char* LEGEND = "legend";

int GetRaritySortingIndex(const std::string& rarity);  // 1 common .. 4 legend, 0 for any other word
std::string GetRarityBySortingIndex(int index);        // "common" for any other index
Engine::Color GetRarityColor(const std::string& rarity);
Engine::Color GetBlueprintRarityColor(const std::string& rarity);
}  // namespace RarityUtils

}  // namespace Game
