/*
 * Reads the layers' names and their contacts on first use and answers from that table afterwards.
 * The names are read first, since the contacts refer to them. Each layer holds its partners as
 * bits of one number, so asking whether two touch is a shift and a mask.
 */
#include "engine/physics/LayerTable.h"

#include <array>
#include <map>

#include "engine/core/Errors.h"
#include "engine/files/JsonFile.h"
#include "engine/scene/Template.h"

namespace Engine {

namespace {

class Table {
public:
    Table() {
        for (auto& [name, number] : ReadJsonFile<std::map<std::string, int>>("Layers")) {
            // The range is tested first because it guards the look into `names`; a number taken
            // already is refused too.
            if (number < 0 || number >= LayerTable::Count || !names[number].empty())
                throw ResourceError("Layers.json: \"" + name + "\" needs a number of its own, 0 to 31");
            names[number] = name;
        }
        for (auto& [name, others] : ReadJsonFile<std::map<std::string, List<std::string>>>("Contacts"))
            for (auto& other : others) {
                int a = Number(name), b = Number(other);
                // Set on both sides, so the file needs to name a pair only once: for layers 2 and
                // 5, entry 2 gets bit 5 and entry 5 gets bit 2.
                contacts[a] |= 1u << b;
                contacts[b] |= 1u << a;
            }
    }

    int Number(std::string_view name) const {
        // An empty name would otherwise match the first unused number.
        for (int i = 0; i < LayerTable::Count; ++i)
            if (!name.empty() && names[i] == name) return i;
        throw RangeError("there is no layer \"" + std::string(name) + "\"");
    }

    std::array<std::string, LayerTable::Count> names;
    std::array<uint32_t, LayerTable::Count> contacts{};
};

const Table& TheTable() {
    // If reading throws, the table stays unmade and the next call tries again.
    static const Table table;
    return table;
}

// In documents: layer="Triggers", for the object and all below that has no other one of its own.
const ObjectAttribute byName("layer", [](SceneObject& object, std::string_view name) {
    int before = object.layer, now = LayerTable::Number(name);
    object.ForAll([=](SceneObject& part) { part.layer = part.layer == before ? now : part.layer; });
});

}  // namespace

int LayerTable::Number(std::string_view name) { return TheTable().Number(name); }

uint32_t LayerTable::Mask(std::string_view name) { return 1u << Number(name); }

bool LayerTable::Touch(int a, int b) {
    // Numbers outside the table touch nothing.
    return a >= 0 && a < Count && b >= 0 && b < Count && TheTable().contacts[a] >> b & 1;
}

}  // namespace Engine
