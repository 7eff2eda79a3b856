#pragma once

#include <map>
#include <string>
#include <unordered_set>

#include "engine/core/List.h"
#include "game/Game.h"

namespace Game {

// Makes names that sound like its samples: every run of letters in them stands in some sample, too. No name comes
// twice, until all of them were used.
class MarkovNameGenerator {
public:
    static const List<std::string> NameSamples;

    // Samples may hold several names parted by commas. Order: how many letters decide the next one.
    MarkovNameGenerator(const List<std::string>& samples, int order, int minLength);
    static MarkovNameGenerator CreateDefault();

    std::string GetNextName();
    char GetLetter(const std::string& token) const;  // what may follow these letters; '?' when nothing does
    void Reset() { m_used.clear(); }

private:
    std::string Compose() const;

    List<std::string> m_samples;                  // upper case
    std::map<std::string, std::string> m_chains;  // letters that follow, as often as they do
    std::unordered_set<std::string> m_used;
    size_t m_order, m_minLength;
};

}  // namespace Game
