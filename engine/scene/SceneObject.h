#pragma once

#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace Engine {

class Scene;

// A node of a scene: name, tag, layer, active flag, transform, components, children.
class SceneObject final : public Living {
public:
    // A new object below a parent, or a root of the active scene.
    static SceneObject& Make(std::string name, SceneObject* parent = nullptr);
    static SceneObject& MakeIn(Scene& scene, std::string name);

    std::string name;
    std::string tag = "Untagged";
    int layer = 0;  // 0..31, named in the layer table

    // -------------------------------------------------------------------------------------------------- the tree
    SceneObject* Parent() const { return parent; }
    // Keeps the world placement, or (false) the local one. none: a root of its scene.
    void SetParent(SceneObject* parent, bool keepWorld = true);
    int ChildCount() const;               // without those about to be destroyed, like everything below
    SceneObject& Child(int index) const;  // throws RangeError
    std::vector<SceneObject*> Children() const;
    SceneObject* FindChild(std::string_view path) const;  // "Name" or "Name/Name", inactive ones too; none when absent
    int SiblingIndex() const;
    void SetSiblingIndex(int index);  // held within what there is
    void MoveToLast() { SetSiblingIndex(1 << 30); }
    Scene& GetScene() const { return *scene; }
    template <class F>
    void ForAll(F&& visit);  // this object and everything below, parents first
    // Counts every change of any tree: objects made, moved, ordered, switched or destroyed. For what caches a tree.
    static unsigned TreeChanges() { return treeChanges; }

    // ------------------------------------------------------------------------------------------------ active flag
    bool IsActive() const { return activeInTree; }
    bool IsActiveSelf() const { return activeSelf; }
    void SetActive(bool active);  // only a real change gives callbacks

    // ------------------------------------------------------------------------------------------------- components
    template <class T>
    T& Add() {
        static_assert(std::is_same_v<typename T::TypeSelf, T>, "a component class needs TYPE_OF and FIELDS of its own");
        return static_cast<T&>(Add(T::StaticRecord()));
    }
    Component& Add(const Record& type);  // created and enabled run inside the call when the object is active
    template <class T>
    T* Find() const;  // also by an interface; none when there is none
    template <class T>
    T& Get() const;  // throws NoneError
    template <class T>
    T* FindInParents() const;
    template <class T>
    T* FindInChildren(bool alsoInactive = false) const;
    template <class T>
    std::vector<T*> FindAll(bool alsoInactive = false) const;  // here and below
    const std::vector<Component*>& Components() const { return components; }

    // --------------------------------------------------------------------------------------------------- transform
    Vector3 LocalPosition() const { return position; }
    Quaternion LocalRotation() const { return rotation; }
    Vector3 LocalScale() const { return scale; }
    void SetLocalPosition(Vector3 value) { position = value, Moved(); }
    void SetLocalRotation(Quaternion value) { rotation = value, Moved(); }
    void SetLocalScale(Vector3 value) { scale = value, Moved(); }
    Vector3 Position() const;
    Quaternion Rotation() const;
    Vector3 Scale() const;  // of the world, without shear
    void SetPosition(Vector3 world);
    void SetRotation(Quaternion world);
    Vector3 LocalEuler() const { return ToEuler(rotation); }
    Vector3 EulerAngles() const { return ToEuler(Rotation()); }
    void SetLocalEuler(Vector3 degrees) { SetLocalRotation(Euler(degrees)); }
    Vector3 ForwardAxis() const { return Rotation() * Forward; }
    Vector3 RightAxis() const { return Rotation() * Right; }
    Vector3 UpAxis() const { return Rotation() * Up; }
    const Matrix4& ToWorld() const;
    Vector3 ToWorld(Vector3 point) const { return TransformPoint(ToWorld(), point); }
    Vector3 ToLocal(Vector3 point) const { return TransformPoint(Inverse(ToWorld()), point); }
    unsigned Moves() const { return moves; }  // changes whenever this object or one above it moved

    // ------------------------------------------------------------------------------------------------- destruction
    // Destroy: at the end of the frame; until then the object answers its Refs, but drawing, touches, layout,
    // child count, child by index and searches pass it over. DestroyNow: gone at once for everyone; its memory is
    // freed at the end of the frame or with its last Hold.
    void Destroy();
    void DestroyNow();
    void DestroyChildren();
    void DestroyChildrenNow();  // last child first
    bool IsDoomed() const { return doomed; }

private:
    friend class Loop;
    friend class Component;
    friend class TreeBuilder;
    SceneObject() = default;
    void Moved();
    void Activate() { Activate({this}); }
    // Brings the flags of all that stands below up to date, then runs the callbacks.
    static void Activate(const std::vector<SceneObject*>& roots);
    void Spread(bool above, std::vector<Hold<Component>>& changed);
    void CheckAlive() const;
    void Leave();  // its parent or scene forgets it
    std::vector<SceneObject*>& Siblings() const;

    static inline unsigned treeChanges = 0;
    Scene* scene = nullptr;
    SceneObject* parent = nullptr;
    std::vector<SceneObject*> children;
    std::vector<Component*> components;
    Vector3 position{0}, scale{1};
    Quaternion rotation = NoRotation;
    mutable Matrix4 world{1};
    mutable bool worldKnown = false;
    unsigned moves = 1;
    bool activeSelf = true, activeInTree = false, doomed = false, building = false, dying = false;
};

void Destroy(Component& component);  // at the end of the frame

// ------------------------------------------------------------------------------------------------------------------

// dynamic_cast, remembered for each class: where the part lies depends on nothing else.
template <class T>
T* As(Component* component) {
    struct Known {
        const Record* type = nullptr;
        std::ptrdiff_t offset = 0;
        bool has = false;
    };
    static Known known[64];
    const Record* type = &component->GetRecord();
    Known& place =
        known[(reinterpret_cast<std::uintptr_t>(type) >> 4 ^ reinterpret_cast<std::uintptr_t>(type) >> 10) & 63];
    if (place.type != type) {
        T* found = dynamic_cast<T*>(component);
        place = {type, found ? reinterpret_cast<char*>(found) - reinterpret_cast<char*>(component) : 0,
                 found != nullptr};
    }
    return place.has ? reinterpret_cast<T*>(reinterpret_cast<char*>(component) + place.offset) : nullptr;
}

template <class T>
T* SceneObject::Find() const {
    for (Component* component : components)
        if (component->IsAlive() && !component->doomed)
            if (auto* found = As<T>(component)) return found;
    return nullptr;
}
template <class T>
T& SceneObject::Get() const {
    T* found = Find<T>();
    if (!found) ThrowNone(typeid(T));
    return *found;
}
template <class T>
T* SceneObject::FindInParents() const {
    for (const SceneObject* object = this; object; object = object->parent)
        if (T* found = object->Find<T>()) return found;
    return nullptr;
}
template <class T>
T* SceneObject::FindInChildren(bool alsoInactive) const {
    if (doomed || (!alsoInactive && !activeInTree)) return nullptr;
    if (T* found = Find<T>()) return found;
    for (SceneObject* child : children)
        if (T* found = child->FindInChildren<T>(alsoInactive)) return found;
    return nullptr;
}
template <class T>
std::vector<T*> SceneObject::FindAll(bool alsoInactive) const {
    std::vector<T*> found;
    auto collect = [&](const SceneObject* object, auto& self) -> void {
        if (object->doomed || (!alsoInactive && !object->activeInTree)) return;
        for (Component* component : object->components)
            if (component->IsAlive() && !component->doomed)
                if (auto* match = As<T>(component)) found.push_back(match);
        for (SceneObject* child : object->children) self(child, self);
    };
    collect(this, collect);
    return found;
}
template <class F>
void SceneObject::ForAll(F&& visit) {
    visit(*this);
    for (SceneObject* child : Children()) child->ForAll(visit);
}

template <class T>
T* Component::Find() const {
    return Object().Find<T>();
}
template <class T>
T* Component::FindInParents() const {
    return Object().FindInParents<T>();
}
template <class T>
T* Component::FindInChildren(bool alsoInactive) const {
    return Object().FindInChildren<T>(alsoInactive);
}

template <class T>
T* FindForReference(SceneObject* target) {
    if constexpr (std::is_same_v<std::remove_const_t<T>, SceneObject>)
        return target;
    else
        return target ? target->Find<T>() : nullptr;
}

// A handler that returns a frame task: it runs as a task of the component.
template <class Result>
void Details::StartResult(Typed* owner, Result&& task) {
    Tasks::Start(std::forward<Result>(task), dynamic_cast<Component*>(owner));
}

}  // namespace Engine
