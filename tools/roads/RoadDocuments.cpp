#include "tools/roads/RoadDocuments.h"

#include <filesystem>
#include <fstream>
#include <stdexcept>

namespace Tools {

namespace {

// "{road}" and "{models}" stand for the road's name and the start of its models' names.
constexpr const char* Prefab = R"(<object name="{road}">
  <use template="{models}" layer="Track"/>
  <use template="{models}_land" layer="Track"/>
{borders}</object>
)";
// What cars touch at one side of the road.
constexpr const char* Border = R"(  <object name="{border}" tag="{tag}" layer="TrackBorder">
    <MeshCollider model="{models}_walls" node="{border}"/>
  </object>
)";
constexpr const char* Material = R"({
    "shader": "Custom/Scene/Road",
    "textures": {"_MainTex": "Textures/Scene/Noise", "_SunTex": "Textures/Roads/{road}"}
}
)";
constexpr const char* NoProbe = R"(<object name="{road}"/>
)";
constexpr const char* Probe = R"(<object name="{road}"><ReflectionProbe cubes="{reflection}"/></object>
)";

std::string Filled(std::string text, const std::string& word, const std::string& value) {
    for (size_t at = 0; (at = text.find(word, at)) != text.npos; at += value.size())
        text.replace(at, word.size(), value);
    return text;
}

std::string Borders() {
    std::string all;
    for (const char* side : {"L", "R"})
        for (const char* kind : {"_collider", "_hitcollider"})
            all += Filled(Filled(Border, "{border}", std::string("{road}") + kind + side), "{tag}",
                          *side == 'L' ? "RoadZaborLeft" : "RoadZaborRight");
    return all;
}

void WriteDocument(const std::string& file, const std::string& text) {
    std::filesystem::create_directories(std::filesystem::path(file).parent_path());
    std::ofstream out(file);
    out << text;
    if (!out.flush()) throw std::runtime_error("can't write " + file);
}

}  // namespace

void WriteRoadDocuments(const RoadPlan& plan) {
    auto filled = [&](const std::string& text) {
        std::string result = Filled(text, "{models}", "Models/Roads/" + plan.scene + "/" + plan.road);
        return Filled(Filled(result, "{road}", plan.road), "{reflection}", plan.reflection);
    };
    WriteDocument("Prefabs/Roads/" + plan.road + ".xml", filled(Filled(Prefab, "{borders}", Borders())));
    WriteDocument("Materials/Roads/" + plan.road + ".json", filled(Material));
    WriteDocument("Prefabs/ReflectionProbes/" + plan.scene + "/" + plan.road + ".xml",
                  filled(plan.reflection.empty() ? NoProbe : Probe));
}

}  // namespace Tools
