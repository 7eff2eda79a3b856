#pragma once

#include <map>
#include <optional>
#include <string>

namespace Game {

// Remembers the digest of things by name, across runs, in the file "hashm" of the data folder.
class HashManager {
public:
    static HashManager& Instance();
    void SetHash(const std::string& key, const std::string& hash);  // writes the whole file
    std::optional<std::string> GetHash(const std::string& key) const;
    bool EqualsHash(const std::string& key, const std::string& hash) const;  // false while nothing is stored

    HashManager();

private:
    void Save() const;
    std::map<std::string, std::string> hashes;
};

}  // namespace Game
