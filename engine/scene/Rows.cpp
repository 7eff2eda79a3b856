/*
 * Keeps one object for each item of a watched collection, built from a row template below the
 * component's own object. SetItems drops the old rows and makes new ones; after that the
 * collection reports its changes to Changed, which repeats them here, so that objects[i] stands
 * for item i.
 */
#include "engine/core/Errors.h"
#include "engine/scene/Template.h"

namespace Engine {

FIELDS(Rows, row, (items, Set<&Rows::SetItems>()))

void Rows::SetItems(const CollectionRef& to) {
    if (items.list && watch) items.list->Unwatch(watch);
    for (auto& object : objects)
        if (object) object->Destroy();
    objects.clear();
    items = to;
    if (!items.list) return;
    watch = items.list->Watch(*this, [this](CollectionChange change) { Changed(change); });
    for (int i = 0; i < items.list->Count(); ++i) Make(i);
}

void Rows::Make(int index) {
    if (!row) throw ResourceError("\"" + Name() + "\" shows a collection without a row template");
    SceneObject& made = Instantiate(row, &Object(), items.list->Item(index));
    // The index passes over doomed siblings, so rows destroyed in this frame don't shift the
    // count.
    made.SetSiblingIndex(index);
    objects.insert(objects.begin() + index, made);
}

void Rows::Changed(CollectionChange change) {
    auto [kind, index, to] = change;
    switch (kind) {
        case CollectionChange::Added: return Make(index);
        case CollectionChange::Removed:
            if (objects[index]) objects[index]->Destroy();
            objects.erase(objects.begin() + index);
            return;
        case CollectionChange::Moved: {
            Ref<SceneObject> moved = objects[index];
            objects.erase(objects.begin() + index);
            // The target counts after the removal: moving 0 to 2 in A, B, C gives B, C, A.
            objects.insert(objects.begin() + to, moved);
            if (moved) moved->SetSiblingIndex(to);
            return;
        }
        case CollectionChange::Cleared:
            for (auto& object : objects)
                if (object) object->Destroy();
            objects.clear();
    }
}

SceneObject* Rows::ObjectOf(const Context& item) const {
    for (int i = 0; items.list && i < items.list->Count() && i < objects.Count(); ++i)
        if (items.list->Item(i).Get() == &item) return objects[i].Get();
    return nullptr;
}

}  // namespace Engine
