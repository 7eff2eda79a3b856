#pragma once

#include <fstream>
#include <nlohmann/json.hpp>
#include <set>
#include <stdexcept>
#include <string>

namespace Tools {

// Comments are allowed. Throws with the file's name.
inline nlohmann::ordered_json ReadJson(const std::string& file) {
    std::ifstream in(file);
    if (!in) throw std::runtime_error("can't read " + file);
    try {
        return nlohmann::ordered_json::parse(in, nullptr, true, true);
    } catch (const nlohmann::json::parse_error& error) {
        throw std::runtime_error(file + ": " + error.what());
    }
}

// Reads an object of a JSON file that people edit: every fault names its key, and a key that nobody knows is a typing
// mistake, which must not pass in silence.
class Keys {
public:
    explicit Keys(const nlohmann::ordered_json& json) : json(json) {}

    template <class T>
    void Need(const std::string& key, T& to) {
        if (!json.contains(key)) throw std::runtime_error("\"" + key + "\" is missing");
        May(key, to);
    }
    template <class T>
    void May(const std::string& key, T& to) {
        if (!json.contains(key)) return;
        known.insert(key);
        try {
            json.at(key).get_to(to);
        } catch (const std::exception& fault) {
            throw std::runtime_error(key + ": " + fault.what());
        }
    }
    void RefuseOthers() const {
        for (auto& [key, value] : json.items())
            if (!known.contains(key)) throw std::runtime_error("unknown key \"" + key + "\"");
    }

private:
    const nlohmann::ordered_json& json;
    std::set<std::string> known;
};

// How a struct is read whose keys are called as its fields are. Stands in the namespace of the struct.
#define READ_NEEDED_KEYS(Type, ...) READ_KEYS(Type, NEED_KEY, __VA_ARGS__)
#define READ_OPTIONAL_KEYS(Type, ...) READ_KEYS(Type, MAY_KEY, __VA_ARGS__)
#define READ_KEYS(Type, Read, ...)                                        \
    inline void from_json(const nlohmann::ordered_json& json, Type& to) { \
        Tools::Keys keys(json);                                           \
        NLOHMANN_JSON_EXPAND(NLOHMANN_JSON_PASTE(Read, __VA_ARGS__))      \
        keys.RefuseOthers();                                              \
    }
#define NEED_KEY(field) keys.Need(#field, to.field);
#define MAY_KEY(field) keys.May(#field, to.field);

}  // namespace Tools
