#include "tools/cars/Source.h"

#include <cmath>
#include <map>
#include <stdexcept>

#include "tools/common/Keys.h"

namespace glm {
static void from_json(const nlohmann::ordered_json& json, vec2& v) {
    v = {json.at(0).get<float>(), json.at(1).get<float>()};
}
static void from_json(const nlohmann::ordered_json& json, vec3& v) {
    v = {json.at(0).get<float>(), json.at(1).get<float>(), json.at(2).get<float>()};
}
}  // namespace glm

namespace Cars {

// A word that is not in the list is an error, not the first one.
template <class E>
void ReadWord(const nlohmann::ordered_json& json, E& to, const std::map<std::string, E>& words) {
    auto found = words.find(json.get<std::string>());
    if (found == words.end()) throw std::runtime_error("\"" + json.get<std::string>() + "\" is not known here");
    to = found->second;
}

static void from_json(const nlohmann::ordered_json& json, Face& to) {
    ReadWord<Face>(json, to, {{"front", Face::Front}, {"rear", Face::Rear}, {"side", Face::Side}, {"top", Face::Top}});
}
static void from_json(const nlohmann::ordered_json& json, PanelKind& to) {
    ReadWord<PanelKind>(json, to,
                        {{"headlamp", PanelKind::Headlamp},
                         {"taillamp", PanelKind::Taillamp},
                         {"grille", PanelKind::Grille},
                         {"vent", PanelKind::Vent},
                         {"black", PanelKind::Black}});
}
static void from_json(const nlohmann::ordered_json& json, Signature& to) {
    ReadWord<Signature>(
        json, to,
        {{"loop", Signature::Loop}, {"line", Signature::Line}, {"bars", Signature::Bars}, {"rings", Signature::Rings}});
}
static void from_json(const nlohmann::ordered_json& json, SpoilerKind& to) {
    ReadWord<SpoilerKind>(json, to,
                          {{"none", SpoilerKind::None},
                           {"lip", SpoilerKind::Lip},
                           {"wing", SpoilerKind::Wing},
                           {"roof", SpoilerKind::Roof}});
}

using Tools::Keys;

static void from_json(const nlohmann::ordered_json& json, Panel& p) {
    Keys keys(json);
    keys.Need("kind", p.kind);
    keys.Need("face", p.face);
    if (json.contains("ring")) {
        Engine::Vector3 ring;
        keys.Need("ring", ring);
        p.radius = ring.z;
        p.outline = Ring({ring.x, ring.y}, p.radius, 16);
    } else {
        keys.Need("outline", p.outline);
    }
    keys.May("round", p.round);
    keys.May("depth", p.depth);
    keys.May("bars", p.bars);
    keys.May("lean", p.lean);
    keys.May("upright", p.upright);
    keys.May("chrome", p.chrome);
    keys.May("bulbs", p.bulbs);
    keys.May("bulb", p.bulb);
    keys.RefuseOthers();
}

static void from_json(const nlohmann::ordered_json& json, Spoiler& s) {
    Keys keys(json);
    keys.Need("kind", s.kind);
    keys.May("width", s.width);
    keys.May("height", s.height);
    keys.May("depth", s.depth);
    keys.May("set", s.set);
    keys.RefuseOthers();
}

static void from_json(const nlohmann::ordered_json& json, Source& s) {
    Keys keys(json);
    keys.Need("shape", s.shape);
    keys.Need("signature", s.signature);
    keys.Need("panels", s.panels);
    keys.Need("exhausts", s.exhausts);
    keys.Need("plate", s.plate);
    keys.May("lid", s.lid);
    keys.May("blackRoof", s.blackRoof);
    keys.May("seats", s.seats);
    keys.May("pillar", s.pillar);
    keys.May("doorFront", s.doorFront);
    keys.May("doorRear", s.doorRear);
    keys.May("spoiler", s.spoiler);
    keys.May("exhaust", s.exhaust);
    keys.May("splitter", s.splitter);
    keys.May("louvres", s.louvres);
    keys.Need("bumperFront", s.bumperFront);
    keys.Need("bumperRear", s.bumperRear);
    keys.RefuseOthers();
}

std::vector<Engine::Vector2> Ring(Engine::Vector2 middle, float radius, int corners) {
    std::vector<Engine::Vector2> ring;
    for (int i = 0; i < corners; ++i) {
        float a = 2 * Engine::Pi * (i + 0.5f) / corners;
        ring.push_back(middle + radius * Engine::Vector2(std::cos(a), std::sin(a)));
    }
    return ring;
}

Source ReadSource(const std::string& file) {
    const auto json = Tools::ReadJson(file);
    try {
        return json.get<Source>();
    } catch (const std::exception& error) {
        throw std::runtime_error(file + ": " + error.what());
    }
}

}  // namespace Cars
