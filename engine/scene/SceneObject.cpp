/*
 * Makes, moves, switches, places and destroys the objects of a tree and runs the callbacks of
 * their components. What can alter the active state of a subtree goes through Activate, which
 * first updates the flags below and only then calls components, since a callback may change the
 * tree again. World matrices are cached, and Moved marks them stale downwards. Destroy only marks
 * an object and hands it to Loop; DestroyNow ends the components, unlinks the subtree and buries
 * the bodies.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"

namespace Engine {

void SceneObject::CheckAlive() const {
    if (!IsAlive()) throw NoneError("the object \"" + name + "\" is destroyed");
}

SceneObject& SceneObject::Make(std::string name, SceneObject* parent) {
    SceneObject& object = TreeBuilder::Begin(std::move(name), parent);
    TreeBuilder::Finish({&object});
    return object;
}

SceneObject& SceneObject::MakeIn(Scene& scene, std::string name) {
    SceneObject& object = TreeBuilder::Begin(std::move(name), nullptr, &scene);
    TreeBuilder::Finish({&object});
    return object;
}

SceneObject& TreeBuilder::Begin(std::string name, SceneObject* parent, Scene* scene) {
    if (parent) parent->CheckAlive();
    auto* object = new SceneObject;
    object->name = std::move(name);
    // Keeps Spread from switching the object on before Finish, so nothing built below it gets
    // callbacks early.
    object->building = true;
    object->parent = parent;
    object->scene = parent ? parent->scene : scene ? scene : &Scenes::Active();
    object->Siblings().push_back(object);
    ++SceneObject::treeChanges;
    if (parent) object->layer = parent->layer;
    return *object;
}

// Clears the flag on all roots before the one Activate, so they come to life together. Below a
// parent that is still being built, Spread finds the parent inactive and the root waits.
void TreeBuilder::Finish(const std::vector<SceneObject*>& roots) {
    for (SceneObject* root : roots) root->building = false;
    SceneObject::Activate(roots);
}

// ------------------------------------------------------------------------------------------------------ the tree

std::vector<SceneObject*>& SceneObject::Siblings() const { return parent ? parent->children : scene->roots; }

// Must run before parent or scene changes, because Siblings finds the list through them.
void SceneObject::Leave() {
    std::erase(Siblings(), this);
    ++treeChanges;
}

void SceneObject::SetParent(SceneObject* to, bool keepWorld) {
    CheckAlive();
    if (to) to->CheckAlive();
    if (to == parent) return;
    for (SceneObject* above = to; above; above = above->parent)
        if (above == this) throw RangeError("the object \"" + name + "\" can't be put below itself");
    Vector3 worldPosition = Position(), worldScale = Scale();
    Quaternion worldRotation = Rotation();
    Leave();
    parent = to;
    if (to) ForAll([to](SceneObject& object) { object.scene = to->scene; });
    Siblings().push_back(this);
    if (keepWorld) {
        Vector3 above = to ? to->Scale() : Vector3(1);
        // A zero scale above can't be divided out, so it gives 0. World scale 6 below a scale of 2
        // gives 3.
        auto over = [](float a, float b) { return b == 0 ? 0 : a / b; };
        scale = {over(worldScale.x, above.x), over(worldScale.y, above.y), over(worldScale.z, above.z)};
        Moved();
        SetRotation(worldRotation);
        SetPosition(worldPosition);
    } else
        Moved();
    Activate();
}

std::vector<SceneObject*> SceneObject::Children() const {
    std::vector<SceneObject*> list;
    for (SceneObject* child : children)
        if (!child->doomed) list.push_back(child);
    return list;
}

int SceneObject::ChildCount() const {
    return static_cast<int>(
        std::count_if(children.begin(), children.end(), [](auto* child) { return !child->doomed; }));
}

SceneObject& SceneObject::Child(int index) const {
    int left = index;
    // Doomed children don't use up the count. With A doomed, then B and C, index 1 gives C; a
    // negative index never meets 0 and ends in the throw.
    for (SceneObject* child : children)
        if (!child->doomed && left-- == 0) return *child;
    throw RangeError("\"" + name + "\" has no child " + std::to_string(index));
}

SceneObject* SceneObject::FindChild(std::string_view path) const {
    auto end = path.find('/');
    for (SceneObject* child : children) {
        if (child->doomed || child->name != path.substr(0, end)) continue;
        if (end == path.npos) return child;
        // A dead end goes on to the next child, so the second of two children with the same name
        // may still lead to the rest of the path.
        if (SceneObject* found = child->FindChild(path.substr(end + 1))) return found;
    }
    return nullptr;
}

int SceneObject::SiblingIndex() const {
    int index = 0;
    for (SceneObject* sibling : Siblings()) {
        if (sibling == this) break;
        if (!sibling->doomed) ++index;
    }
    return index;
}

void SceneObject::SetSiblingIndex(int index) {
    if (!IsAlive()) return;
    auto& siblings = Siblings();
    std::erase(siblings, this);
    auto place = siblings.begin();
    // The index counts live siblings, while doomed ones keep their places in the list. For C going
    // to 1 among A, X (doomed) and B: A uses up the count, X is stepped over, and C lands before
    // B.
    for (int left = std::max(index, 0); place != siblings.end() && (left > 0 || (*place)->doomed); ++place)
        if (!(*place)->doomed) --left;
    siblings.insert(place, this);
    ++moves;
    ++treeChanges;
}

// --------------------------------------------------------------------------------------------------- active flag

void SceneObject::SetActive(bool active) {
    if (activeSelf == active || !IsAlive()) return;
    activeSelf = active;
    ++treeChanges;
    Activate();
}

void SceneObject::Spread(bool above, std::vector<Hold<Component>>& changed) {
    bool now = above && activeSelf && !building && !dying;
    // With no change here nothing below changes either, since the children depend on this flag and
    // their own.
    if (now == activeInTree) return;
    activeInTree = now;
    ++treeChanges;
    for (Component* component : components) changed.push_back(component);
    for (SceneObject* child : children) child->Spread(now, changed);
}

void SceneObject::Activate(const std::vector<SceneObject*>& roots) {
    std::vector<Hold<Component>> changed;
    for (SceneObject* root : roots) root->Spread(!root->parent || root->parent->activeInTree, changed);
    // Create goes through the whole list before the first Refresh, so no component is enabled
    // while others still wait to be created. Each is tested again, as an earlier callback may have
    // destroyed it or switched its object off.
    for (auto& component : changed)
        if (component.IsAlive() && component->object->activeInTree) component->Create();
    for (auto& component : changed) {
        component->Refresh();
        if (!component->object->activeInTree) component->StopAllTasks();
    }
}

// ---------------------------------------------------------------------------------------------------- components

Component& SceneObject::Add(const Record& type) {
    CheckAlive();
    if (!type.create) throw RangeError(std::string(type.name) + " can't be made: it is abstract or no component");
    Typed* made = type.create();
    auto* component = dynamic_cast<Component*>(made);
    if (!component) {
        delete made;
        throw RangeError(std::string(type.name) + " is no component");
    }
    // Set before Create, so that the callbacks can already reach their object.
    component->object = this;
    components.push_back(component);
    ++treeChanges;
    // On an inactive object nothing runs yet; Activate makes both calls once it is switched on.
    if (activeInTree) {
        component->Create();
        component->Refresh();
    }
    return *component;
}

// ----------------------------------------------------------------------------------------------------- transform

void SceneObject::Moved() {
    ++moves;
    // With a stale matrix and no children there is nothing left to do. With children the walk goes
    // on even then, because their moves must grow too.
    if (!worldKnown && children.empty()) return;
    worldKnown = false;
    for (SceneObject* child : children) child->Moved();
}

const Matrix4& SceneObject::ToWorld() const {
    if (!worldKnown) {
        Matrix4 own = Transform(position, rotation, scale);
        world = parent ? parent->ToWorld() * own : own;
        worldKnown = true;
    }
    return world;
}

Vector3 SceneObject::Position() const { return parent ? Vector3(ToWorld()[3]) : position; }
Quaternion SceneObject::Rotation() const { return parent ? parent->Rotation() * rotation : rotation; }
Vector3 SceneObject::Scale() const { return parent ? parent->Scale() * scale : scale; }
// Below a parent at x 10, without turn or scale, world x 12 is stored as 2.
void SceneObject::SetPosition(Vector3 to) { SetLocalPosition(parent ? parent->ToLocal(to) : to); }
void SceneObject::SetRotation(Quaternion to) { SetLocalRotation(parent ? Inverse(parent->Rotation()) * to : to); }

// --------------------------------------------------------------------------------------------------- destruction

void SceneObject::Destroy() {
    if (doomed || !IsAlive()) return;
    doomed = true;
    ++moves;
    ++treeChanges;
    Loop::Condemn(*this);
}

void SceneObject::DestroyNow() {
    if (dying || !IsAlive()) return;
    Hold<SceneObject> keep = this;
    dying = true;  // from here on nothing below counts as active
    Activate();
    std::vector<Hold<SceneObject>> objects;
    auto collect = [&](SceneObject* object, auto& self) -> void {
        objects.push_back(object);
        for (SceneObject* child : object->children) self(child, self);
    };
    collect(this, collect);
    for (auto& object : objects) {
        // A copy, since a callback may add components and so move the storage of the list.
        auto components = object->components;
        for (Component* component : components) component->End();
    }
    if (!IsAlive()) return;  // a callback destroyed the object above
    Leave();
    objects.clear();  // what the callbacks added below dies with the rest
    collect(this, collect);
    for (auto& object : objects) {
        for (Component* component : object->components) {
            component->StopAllTasks();
            Loop::Bury(*component);
        }
        Loop::Bury(*object);
    }
    // Unlinked only after all are buried, so a body that is still held leads to no other. scene
    // stays set for such holders, and Scenes::Unload keeps the scene that long.
    for (auto& object : objects) {
        object->children.clear();
        object->components.clear();
        object->parent = nullptr;
    }
}

void SceneObject::DestroyChildren() {
    for (SceneObject* child : Children()) child->Destroy();
}

void SceneObject::DestroyChildrenNow() {
    auto list = Children();
    // A callback may destroy another child of this list first. DestroyNow returns at once for that
    // one, and its memory lasts until the end of the frame.
    for (auto child = list.rbegin(); child != list.rend(); ++child) (*child)->DestroyNow();
}

void Destroy(Component& component) {
    if (component.doomed || !component.IsAlive()) return;
    component.doomed = true;
    Loop::Condemn(component);
}

}  // namespace Engine
