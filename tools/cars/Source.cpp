#include "tools/cars/Source.h"

#include <fstream>
#include <stdexcept>

namespace glm {
static void from_json(const nlohmann::json& json, vec2& v) { v = {json.at(0).get<float>(), json.at(1).get<float>()}; }
static void to_json(nlohmann::json& json, const vec2& v) { json = {v.x, v.y}; }
}  // namespace glm

namespace Cars {

NLOHMANN_JSON_SERIALIZE_ENUM(Face,
                             {{Face::Front, "front"}, {Face::Rear, "rear"}, {Face::Side, "side"}, {Face::Top, "top"}})
NLOHMANN_JSON_SERIALIZE_ENUM(PanelKind, {{PanelKind::Headlamp, "headlamp"},
                                         {PanelKind::Taillamp, "taillamp"},
                                         {PanelKind::Grille, "grille"},
                                         {PanelKind::Vent, "vent"},
                                         {PanelKind::Black, "black"}})
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Panel, kind, face, outline, round, depth, bars, lean, upright, chrome,
                                                bulbs, bulb)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Spoiler, kind, width, height, depth, set)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Source, shape, signature, roof, seats, pillar, doorFront, doorRear,
                                                panels, spoiler, exhausts, exhaust, splitter, plate, louvres)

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
