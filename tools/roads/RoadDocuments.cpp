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
  <object name="{road}_colliderL" tag="RoadZaborLeft" layer="TrackBorder">
    <MeshCollider model="{models}_walls" node="{road}_colliderL"/>
  </object>
  <object name="{road}_hitcolliderL" tag="RoadZaborLeft" layer="TrackBorder">
    <MeshCollider model="{models}_walls" node="{road}_hitcolliderL"/>
  </object>
  <object name="{road}_colliderR" tag="RoadZaborRight" layer="TrackBorder">
    <MeshCollider model="{models}_walls" node="{road}_colliderR"/>
  </object>
  <object name="{road}_hitcolliderR" tag="RoadZaborRight" layer="TrackBorder">
    <MeshCollider model="{models}_walls" node="{road}_hitcolliderR"/>
  </object>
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

void Write(const std::string& file, const std::string& text) {
    std::filesystem::create_directories(std::filesystem::path(file).parent_path());
    std::ofstream out(file);
    out << text;
    if (!out.flush()) throw std::runtime_error("can't write " + file);
}

}  // namespace

void WriteRoadDocuments(const RoadPlan& plan) {
    auto filled = [&](const char* text) {
        std::string result = Filled(text, "{models}", "Models/Roads/" + plan.scene + "/" + plan.road);
        return Filled(Filled(result, "{road}", plan.road), "{reflection}", plan.reflection);
    };
    Write("Prefabs/Roads/" + plan.road + ".xml", filled(Prefab));
    Write("Materials/Roads/" + plan.road + ".json", filled(Material));
    Write("Prefabs/ReflectionProbes/" + plan.scene + "/" + plan.road + ".xml",
          filled(plan.reflection.empty() ? NoProbe : Probe));
}

}  // namespace Tools
