#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Task.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class Scene {
public:
    explicit Scene(std::string name) : name(std::move(name)) {}
    const std::string name;
    std::vector<SceneObject*> Roots() const;

private:
    friend class Scenes;
    friend class SceneObject;
    std::vector<SceneObject*> roots;
};

// The loaded scenes. The base scene stays for the whole run; others are loaded beside it. New root objects are born
// in the active scene and die with it.
class Scenes {
public:
    static Scene& Add(const std::string& name);  // an empty one
    // Builds the whole tree of "Scenes/<name>", then runs created and enabled, then started; only then it is over.
    // Nothing when it is loaded already. Runs as a task of its own: whoever waits may be stopped meanwhile.
    static Started<> Load(const std::string& name);
    static void Unload(Scene& scene);  // at once
    static void UnloadAllButFirst();
    static Scene* Find(const std::string& name);  // none when it is not loaded
    static bool IsLoaded(const std::string& name) { return Find(name); }
    static int Count();
    static Scene& Active();  // makes an empty base scene when there is none
    static void SetActive(Scene& scene);
    static const std::vector<std::unique_ptr<Scene>>& All();

    template <class T>
    static T* FindFirst();  // first on an active object, in the order of loading
    template <class T>
    static std::vector<T*> FindAll(bool alsoInactive = false);
    static std::vector<SceneObject*> FindTagged(std::string_view tag);  // active ones

    // How a scene's content is built; set by the document loader.
    static void SetBuilder(void (*build)(Scene& scene, const std::string& name));
    // What other layers prepare for a new scene, as the last part of its load.
    static void OnLoaded(void (*prepare)());
};

template <class T>
T* Scenes::FindFirst() {
    for (auto& scene : All())
        for (SceneObject* root : scene->Roots())
            if (T* found = root->FindInChildren<T>()) return found;
    return nullptr;
}
template <class T>
std::vector<T*> Scenes::FindAll(bool alsoInactive) {
    std::vector<T*> all;
    for (auto& scene : All())
        for (SceneObject* root : scene->Roots()) {
            auto found = root->FindAll<T>(alsoInactive);
            all.insert(all.end(), found.begin(), found.end());
        }
    return all;
}

// Builds objects without any callback, then brings them to life together: created runs for all of them, then enabled.
// For the document loader and whoever builds several objects at once. An object begun below another one that is being
// built is finished at once and waits for it.
class TreeBuilder {
public:
    static SceneObject& Begin(std::string name, SceneObject* parent, Scene* scene = nullptr);
    static void Finish(const std::vector<SceneObject*>& roots);
};

}  // namespace Engine
