/*
 * Keeps component fields, or the object's active flag, in step with context properties and
 * language texts. Add takes the attribute text apart and Bind connects it: Connect has Look follow
 * the path and watch what it meets, then passes the value to Apply. A change on the way runs
 * Connect again, while a new value of the last property just runs Apply. Publish goes the other
 * way, from a widget's field to the property.
 */
#include "engine/scene/Binding.h"

#include "engine/core/Errors.h"
#include "engine/core/Guard.h"
#include "engine/scene/Texts.h"

namespace Engine {

FIELDS(Bindings)

bool Bindings::IsBound(std::string_view text) {
    return text.size() > 1 && ((text.front() == '{' && text.back() == '}') || text.front() == '@');
}

void Bindings::Add(Component* target, const Field* field, std::string text) {
    auto binding = std::make_shared<Binding>();
    binding->target = target;
    binding->field = field;
    // The text must have passed IsBound, since front() needs a character. "{!IsOpen}" gives the
    // path IsOpen with negated set, "@key" the path key.
    binding->isText = text.front() == '@';
    binding->path = binding->isText ? text.substr(1) : text.substr(1, text.size() - 2);
    binding->negated = binding->path.starts_with('!');
    if (binding->negated) binding->path.erase(0, 1);
    bindings.push_back(std::move(binding));
}

void Bindings::Bind() {
    auto list = bindings;
    for (auto& binding : list) Guard([&] { Connect(binding); });
}

void Bindings::OnDestroyed() {
    for (auto& binding : bindings) Disconnect(*binding);
    bindings.clear();
}

void Bindings::Disconnect(Binding& binding) {
    // A holder that is gone took its watchers with it, so property may no longer be touched; a
    // context is kept alive by the watch itself.
    for (auto& watch : binding.watches)
        if (watch.context || watch.holder || binding.isText) watch.property->Unwatch(watch.number);
    binding.watches.clear();
}

// Follows the path from the nearest context that has its first name. All that the way depends on is watched: when a
// holder gets another context, or a context inside is exchanged, the binding is made anew.
Bindings::Found Bindings::Look(Binding& binding, std::function<void()> again) {
    std::string_view path = binding.path;
    std::string_view first = path.substr(0, path.find('.'));
    Ptr<Context> context;
    for (SceneObject* object = &Object(); object && !context; object = object->Parent()) {
        auto* holder = object->Find<ContextHolder>();
        if (!holder) continue;
        // Watched before it is known whether its context fits: a nearer holder that later gets a
        // context with this name must take over from a farther one.
        binding.watches.push_back({nullptr, holder, holder, holder->Watch(*this, again)});
        if (holder->Get() && holder->Get()->GetRecord().Find(first)) context = holder->Get();
    }
    // For Price.Amount the first round finds Price, watches it and steps into the context it
    // holds; the second finds Amount, has no dot left and returns. An empty Price ends the loop
    // with nothing found, and the target keeps the value it had.
    while (context) {
        auto dot = path.find('.');
        const Record& record = context->GetRecord();
        const Field* field = record.Find(path.substr(0, dot));
        if (!field) throw RangeError(std::string(record.name) + " has no property " + std::string(path.substr(0, dot)));
        if (dot == path.npos) return {context, field};
        path.remove_prefix(dot + 1);
        void* place = field->In(record.fromTyped(context.Get()));
        const Type* type = field->type;
        if (type->kind == Kind::Observable) {
            Observable* property = type->observable(place);
            binding.watches.push_back({context, nullptr, property, property->Watch(*this, again)});
            place = type->get(place);
            type = type->element;
        }
        context = type->typed ? Ptr<Context>(std::dynamic_pointer_cast<Context>(type->typed(place))) : Ptr<Context>();
    }
    return {};
}

void Bindings::Connect(const std::shared_ptr<Binding>& shared) {
    Binding& binding = *shared;
    Disconnect(binding);
    // Weak, since the callback is stored in the watched context, which the binding's own watches
    // hold: a shared pointer would close a ring and free neither.
    std::weak_ptr<Binding> weak = shared;
    auto again = [this, weak] {
        if (auto binding = weak.lock()) Connect(binding);
    };
    if (binding.isText) {
        binding.watches.push_back({nullptr, nullptr, &Texts::All(), Texts::All().Watch(*this, again)});
        std::string text = Texts::All().Get(binding.path);
        return Apply(binding, Borrow(text));
    }
    Found found = Look(binding, again);
    if (!found.field) return;
    void* place = found.field->In(found.context->GetRecord().fromTyped(found.context.Get()));
    const Type& type = *found.field->type;
    if (type.kind == Kind::Collection) {
        CollectionRef list{static_cast<CollectionBase*>(type.get(place)), found.context};
        return Apply(binding, Borrow(list));
    }
    if (type.kind == Kind::Observable) {
        Observable* property = type.observable(place);
        // The path hasn't changed here, so the value is read anew without another Look; place
        // stays valid because the watch holds the context.
        auto follow = [this, weak, &type, place] {
            if (auto binding = weak.lock()) Apply(*binding, {type.element, type.get(place)});
        };
        binding.watches.push_back({found.context, nullptr, property, property->Watch(*this, follow)});
        return Apply(binding, {type.element, type.get(place)});
    }
    Apply(binding, {&type, place});
}

static bool AsBool(ValueRef value) {
    bool is = false;
    Convert(*TypePointer<bool>, &is, value);
    return is;
}

void Bindings::Apply(Binding& binding, ValueRef value) {
    bool flipped = binding.negated && !AsBool(value);
    if (binding.negated) value = Borrow(flipped);
    if (!binding.field) return Object().SetActive(AsBool(value));
    if (!binding.target) return;
    SetField(*binding.field, binding.target->GetRecord().fromTyped(binding.target.Get()), value);
}

void Bindings::Publish(Component& widget, std::string_view field, ValueRef value) {
    auto* own = widget.Find<Bindings>();
    if (!own) return;
    // A copy, since writing a property tells its watchers at once and they may alter the bindings.
    auto list = own->bindings;
    for (auto& binding : list) {
        if (binding->target.Get() != &widget || !binding->field || binding->field->name != field || binding->isText)
            continue;
        // With {!IsOpen}, a widget value of true writes false.
        bool flipped = binding->negated && !AsBool(value);
        // A passing binding gives Look a place for its watches without touching those of the live
        // one; they are taken off again after the write.
        Binding way;
        way.path = binding->path;
        Found found = own->Look(way, [] {});
        if (found.field)
            SetField(*found.field, found.context->GetRecord().fromTyped(found.context.Get()),
                     binding->negated ? Borrow(flipped) : value);
        own->Disconnect(way);
    }
}

}  // namespace Engine
