/*
 * Holds the list of loaded scenes, loads and unloads them by name and searches them. A load runs
 * as a task: it waits for the next frame, adds an empty scene, has the builder fill it, starts
 * what is new and then runs the preparations. Unloading destroys the roots before the scene leaves
 * the list, because their callbacks may still look for it there.
 */
#include "engine/scene/Scene.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/scene/Loop.h"

namespace Engine {

namespace {
std::vector<std::unique_ptr<Scene>> scenes;
Scene* active = nullptr;
void (*builder)(Scene& scene, const std::string& name) = nullptr;

std::vector<void (*)()>& Preparations() {  // others add theirs before main
    // Built on first use, so it is ready even when static setup in another file calls OnLoaded.
    static std::vector<void (*)()> all;
    return all;
}

Task<> Build(std::string name) {
    co_await NextFrame();
    // Asked again after the wait: two loads of one name may both have passed the test in Load.
    if (Scenes::IsLoaded(name)) co_return;
    if (!builder) throw RangeError("nobody can build the scene \"" + name + "\"");
    Scene& scene = Scenes::Add(name);
    try {
        builder(scene, name);
    } catch (...) {
        // Takes the half-built scene out again, so that a later load of this name can try anew.
        Scenes::Unload(scene);
        throw;
    }
    Loop::StartNew();
    for (auto prepare : Preparations()) prepare();
}
}  // namespace

std::vector<SceneObject*> Scene::Roots() const {
    std::vector<SceneObject*> list;
    for (SceneObject* root : roots)
        if (!root->IsDoomed()) list.push_back(root);
    return list;
}

Scene& Scenes::Add(const std::string& name) {
    scenes.push_back(std::make_unique<Scene>(name));
    if (!active) active = scenes.back().get();
    return *scenes.back();
}

Started<> Scenes::Load(const std::string& name) {
    if (IsLoaded(name)) return {};
    return Tasks::StartFree(Build(name));
}

void Scenes::Unload(Scene& scene) {
    while (!scene.roots.empty()) {
        SceneObject* root = scene.roots.back();
        root->DestroyNow();
        // Still there: it is just being destroyed, and one of its callbacks asked for this.
        if (!scene.roots.empty() && scene.roots.back() == root) scene.roots.pop_back();
    }
    auto place = std::find_if(scenes.begin(), scenes.end(), [&](auto& one) { return one.get() == &scene; });
    if (place == scenes.end()) return;  // a callback has done it already
    // Bodies that somebody still holds may look at their scene until the frame is over.
    CallOnMainThread([kept = std::shared_ptr<Scene>(std::move(*place))] {});
    // The pointer has moved into the call above, so this entry is null and must go before the list
    // is walked again.
    scenes.erase(place);
    if (active == &scene) active = scenes.empty() ? nullptr : scenes.front().get();
}

void Scenes::UnloadAllButFirst() {
    while (scenes.size() > 1) Unload(*scenes.back());
}

Scene* Scenes::Find(const std::string& name) {
    for (auto& scene : scenes)
        if (scene->name == name) return scene.get();
    return nullptr;
}

int Scenes::Count() { return static_cast<int>(scenes.size()); }
Scene& Scenes::Active() { return active ? *active : Add("Main"); }
void Scenes::SetActive(Scene& scene) { active = &scene; }
const std::vector<std::unique_ptr<Scene>>& Scenes::All() { return scenes; }
void Scenes::SetBuilder(void (*build)(Scene&, const std::string&)) { builder = build; }
void Scenes::OnLoaded(void (*prepare)()) { Preparations().push_back(prepare); }

std::vector<SceneObject*> Scenes::FindTagged(std::string_view tag) {
    std::vector<SceneObject*> found;
    for (auto& scene : scenes)
        for (SceneObject* root : scene->Roots())
            root->ForAll([&](SceneObject& object) {
                // ForAll visits inactive objects too, so they are sorted out here.
                if (object.IsActive() && object.tag == tag) found.push_back(&object);
            });
    return found;
}

}  // namespace Engine
