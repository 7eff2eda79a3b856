#include "game/data/Rarity.h"

namespace Game::RarityUtils {

namespace {
struct Entry {
    const char* name;
    int index;
    int red, green, blue;
};
constexpr Entry table[] = {{"money", 0, 150, 186, 26},
                           {COMMON, 1, 163, 171, 185},
                           {RARE, 2, 0, 169, 251},
                           {EPIC, 3, 188, 132, 228},
                           {LEGEND, 4, 243, 180, 11}};
}  // namespace

int GetRaritySortingIndex(const std::string& rarity) {
    for (const Entry& entry : table)
        if (rarity == entry.name) return entry.index;
    return 0;
}

std::string GetRarityBySortingIndex(int index) {
    for (const Entry& entry : table)
        if (index > 0 && index == entry.index) return entry.name;
    return COMMON;
}

Engine::Color GetRarityColor(const std::string& rarity) {
    for (const Entry& entry : table)
        if (rarity == entry.name) return Engine::Color::FromBytes(entry.red, entry.green, entry.blue);
    return {1, 1, 1};
}

Engine::Color GetBlueprintRarityColor(const std::string& rarity) { return GetRarityColor(rarity); }

}  // namespace Game::RarityUtils
