#include "game/frame/MarkovNameGenerator.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "engine/core/TextTools.h"

namespace Game {

namespace {

constexpr int MostTries = 2000;

char Upper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; }

// "ANNA  MARIA" becomes "Anna Maria".
std::string Capitalised(const std::string& text) {
    std::string result;
    for (const std::string& word : Split(ToLower(text), ' ')) {
        if (word.empty()) continue;
        if (!result.empty()) result += ' ';
        result += Upper(word[0]) + word.substr(1);
    }
    return result;
}

}  // namespace

// As unlike as can be, or what is made of them begins and ends alike.
const List<std::string> MarkovNameGenerator::NameSamples = {
    "Amadeo",  "Aramis",   "Corina",  "Corsair", "Cosima",  "Denis",   "Dimitri", "Domino", "Elodie",  "Emanuel",
    "Emilio",  "Fernando", "Gerard",  "Hadrian", "Ibrahim", "Jovana",  "Kenai",   "Laika",  "Lavinia", "Lorenzo",
    "Malik",   "Matilda",  "Mikael",  "Miriam",  "Moritz",  "Nicole",  "Nikolai", "Oliver", "Ottokar", "Paloma",
    "Pamela",  "Pilot",    "Pirate",  "Renata",  "Roderic", "Rosalie", "Selene",  "Teresa", "Tiberio", "Tornado",
    "Umberto", "Valerie",  "Velimir", "Viola",   "Vivien",  "Yvette",  "Zenith"};

MarkovNameGenerator::MarkovNameGenerator(const List<std::string>& samples, int order, int minLength)
    : m_order(static_cast<size_t>(std::max(order, 1))), m_minLength(static_cast<size_t>(std::max(minLength, 1))) {
    for (const std::string& text : samples)
        for (const std::string& piece : Split(text, ',')) {
            std::string name(Trim(piece));
            std::transform(name.begin(), name.end(), name.begin(), Upper);
            if (name.size() <= m_order) continue;
            for (size_t i = 0; i + m_order < name.size(); ++i) m_chains[name.substr(i, m_order)] += name[i + m_order];
            m_samples.push_back(std::move(name));
        }
}

MarkovNameGenerator MarkovNameGenerator::CreateDefault() { return {NameSamples, 2, 4}; }

char MarkovNameGenerator::GetLetter(const std::string& token) const {
    auto found = m_chains.find(token);
    if (found == m_chains.end()) return '?';
    return found->second[static_cast<size_t>(Random::Aside(0, static_cast<int>(found->second.size())))];
}

std::string MarkovNameGenerator::Compose() const {
    const std::string& sample = m_samples[static_cast<size_t>(Random::Aside(0, m_samples.Count()))];
    int starts = static_cast<int>(sample.size() - m_order);
    std::string name = sample.substr(static_cast<size_t>(Random::Aside(0, starts)), m_order);
    while (name.size() < sample.size()) {
        std::string token = name.substr(name.size() - m_order);
        if (!m_chains.contains(token)) break;
        name += GetLetter(token);
    }
    return Capitalised(name);
}

std::string MarkovNameGenerator::GetNextName() {
    for (int tries = 1;; ++tries) {
        std::string name = Compose();
        if (tries == MostTries) Reset();  // all are used: they may come again
        if (name.size() >= m_minLength && m_used.insert(name).second) return name;
        if (tries == 2 * MostTries) return name;  // the samples give none that is long enough
    }
}

}  // namespace Game
