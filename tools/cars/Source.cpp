#include "tools/cars/Source.h"

#include <cmath>
#include <fstream>
#include <map>
#include <stdexcept>

namespace glm {
static void from_json(const nlohmann::json& json, vec2& v) { v = {json.at(0).get<float>(), json.at(1).get<float>()}; }
}  // namespace glm

namespace Cars {

// A word that is not in the list is an error, not the first one.
template <class E>
void ReadWord(const nlohmann::json& json, E& to, const std::map<std::string, E>& words) {
    auto found = words.find(json.get<std::string>());
    if (found == words.end()) throw std::runtime_error("\"" + json.get<std::string>() + "\" is not known here");
    to = found->second;
}

static void from_json(const nlohmann::json& json, Face& to) {
    ReadWord<Face>(json, to, {{"front", Face::Front}, {"rear", Face::Rear}, {"side", Face::Side}, {"top", Face::Top}});
}
static void from_json(const nlohmann::json& json, PanelKind& to) {
    ReadWord<PanelKind>(json, to,
                        {{"headlamp", PanelKind::Headlamp},
                         {"taillamp", PanelKind::Taillamp},
                         {"grille", PanelKind::Grille},
                         {"vent", PanelKind::Vent},
                         {"black", PanelKind::Black}});
}
static void from_json(const nlohmann::json& json, Signature& to) {
    ReadWord<Signature>(
        json, to,
        {{"loop", Signature::Loop}, {"line", Signature::Line}, {"bars", Signature::Bars}, {"rings", Signature::Rings}});
}
static void from_json(const nlohmann::json& json, SpoilerKind& to) {
    ReadWord<SpoilerKind>(json, to,
                          {{"none", SpoilerKind::None},
                           {"lip", SpoilerKind::Lip},
                           {"wing", SpoilerKind::Wing},
                           {"roof", SpoilerKind::Roof}});
}

template <class T>
void Optional(const nlohmann::json& json, const char* key, T& to) {
    if (auto found = json.find(key); found != json.end()) found->get_to(to);
}

static void from_json(const nlohmann::json& json, Panel& p) {
    json.at("kind").get_to(p.kind);
    json.at("face").get_to(p.face);
    if (auto ring = json.find("ring"); ring != json.end()) {
        ring->at(2).get_to(p.radius);
        p.outline = Ring(ring->get<Engine::Vector2>(), p.radius, 16);
    } else {
        json.at("outline").get_to(p.outline);
    }
    Optional(json, "round", p.round);
    Optional(json, "depth", p.depth);
    Optional(json, "bars", p.bars);
    Optional(json, "lean", p.lean);
    Optional(json, "upright", p.upright);
    Optional(json, "chrome", p.chrome);
    Optional(json, "bulbs", p.bulbs);
    Optional(json, "bulb", p.bulb);
}

static void from_json(const nlohmann::json& json, Spoiler& s) {
    json.at("kind").get_to(s.kind);
    Optional(json, "width", s.width);
    Optional(json, "height", s.height);
    Optional(json, "depth", s.depth);
    Optional(json, "set", s.set);
}

static void from_json(const nlohmann::json& json, Source& s) {
    json.at("shape").get_to(s.shape);
    json.at("signature").get_to(s.signature);
    json.at("panels").get_to(s.panels);
    json.at("exhausts").get_to(s.exhausts);
    json.at("plate").get_to(s.plate);
    Optional(json, "lid", s.lid);
    Optional(json, "blackRoof", s.blackRoof);
    Optional(json, "seats", s.seats);
    Optional(json, "pillar", s.pillar);
    Optional(json, "doorFront", s.doorFront);
    Optional(json, "doorRear", s.doorRear);
    Optional(json, "spoiler", s.spoiler);
    Optional(json, "exhaust", s.exhaust);
    Optional(json, "splitter", s.splitter);
    Optional(json, "louvres", s.louvres);
    json.at("bumperFront").get_to(s.bumperFront);
    json.at("bumperRear").get_to(s.bumperRear);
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
    std::ifstream in(file);
    if (!in) throw std::runtime_error("can't read " + file);
    try {
        return nlohmann::json::parse(in).get<Source>();
    } catch (const std::exception& error) {
        throw std::runtime_error(file + ": " + error.what());
    }
}

}  // namespace Cars
