#include "game/car/CarShell.h"

#include <memory>

#include "game/data/Configurations.h"

namespace Game::CarShell {

namespace {

Ptr<Mesh> Of(const Meshes& model, const std::string& name) {
    auto found = model.find(name);
    return found == model.end() ? nullptr : found->second;
}

void Append(Mesh& to, const Mesh& from) {
    auto first = static_cast<uint32_t>(to.vertices.size());
    auto add = [](auto& list, const auto& more) { list.insert(list.end(), more.begin(), more.end()); };
    add(to.vertices, from.vertices);
    add(to.normals, from.normals);
    add(to.tangents, from.tangents);
    add(to.uv, from.uv);
    add(to.uv2, from.uv2);
    add(to.colors, from.colors);
    for (uint32_t corner : from.triangles) to.triangles.push_back(first + corner);
}

}  // namespace

Ptr<Mesh> Find(const CarData& car, const Meshes& model, const std::string& part, int lod) {
    static std::map<std::string, std::weak_ptr<Mesh>> made;
    const std::string detail = "_lod" + std::to_string(lod), trim = part == "body" ? "" : "_trim";
    Ptr<Mesh> shell = Of(model, part + detail);
    if (!shell) return nullptr;
    std::string key = car.Model + part + detail;
    List<Ptr<Mesh>> bumpers;
    for (ExternalPartType type : {ExternalPartType::bumperF, ExternalPartType::bumperR}) {
        auto fitted = First(car.ExternalParts, [&](auto& entry) { return entry.PartType == type; });
        std::string id = fitted ? fitted->PartId : "";
        if (!Of(model, id + trim + detail)) id = EnumToText(type) + "_000";
        key += id;
        if (Ptr<Mesh> bumper = Of(model, id + trim + detail)) bumpers.push_back(bumper);
    }
    if (bumpers.empty()) return shell;
    if (auto known = made[key].lock()) return Ptr<Mesh>(known);
    Ptr<Mesh> whole = shell->Copy();
    for (auto& bumper : bumpers) Append(*whole, *bumper);
    whole->Changed();
    made[key] = whole.Shared();
    return whole;
}

}  // namespace Game::CarShell
