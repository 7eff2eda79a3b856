/*
 * Runs what a component sets off: first the calls added by code, then the handlers named in its
 * text. Each name is looked for from the component's object upwards, and the first component or
 * held context that answers gets the value, converted to what its handler takes. Names are parsed
 * anew at each run.
 */
#include "engine/scene/Action.h"

#include "engine/core/Errors.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/core/TextTools.h"
#include "engine/scene/Context.h"

namespace Engine {

namespace {

// Without an owner, having the function is enough. With one, the body's record must also pass IsA,
// and an unknown owner fits nobody.
bool Answers(Typed& body, const HandlerName& name) {
    if (!FindHandler(body.GetRecord(), name.function)) return false;
    if (name.owner.empty()) return true;
    const Record* wanted = FindRecord(name.owner);
    return wanted && body.GetRecord().IsA(*wanted);
}

void Answer(Typed& body, const HandlerName& name, ValueRef value) {
    // Not checked for null: Dispatch comes here only after Answers found the handler.
    const Handler& handler = *FindHandler(body.GetRecord(), name.function);
    if (!handler.argument) return handler.call(&body, nullptr);
    const Type& type = *handler.argument;
    // A constant in the brackets wins over the value that was sent.
    ValueRef given = name.hasConstant ? Borrow(name.constant) : value;
    if (!given) throw FormatError("the handler " + name.function + " wants a value and gets none");
    // With the same type the handler gets the sender's own data, not a copy.
    if (given.type == &type) return handler.call(&body, given.data);
    if (type.kind == Kind::Text) {
        std::string text = ToText(given);
        return handler.call(&body, &text);
    }
    alignas(16) char place[32] = {};
    // The place is raw bytes in which nothing is constructed or destroyed, so only kinds up to
    // Enum may go there. This leans on the order of Kind.
    if (type.size > sizeof place || type.kind > Kind::Enum)
        throw FormatError("the handler " + name.function + " takes a " + type.name);
    Convert(type, place, given);
    handler.call(&body, place);
}

bool Dispatch(SceneObject& from, const HandlerName& name, ValueRef value) {
    for (SceneObject* object = &from; object; object = object->Parent()) {
        auto components = object->Components();
        for (Component* component : components) {
            // A holder is asked only through its context, never for handlers of its own.
            if (auto* holder = dynamic_cast<ContextHolder*>(component)) {
                Ptr<Context> context = holder->Get();
                if (context && Answers(*context, name)) return Answer(*context, name, value), true;
            } else if (Answers(*component, name))
                return Answer(*component, name, value), true;
        }
    }
    return false;
}

}  // namespace

// "Shop.Buy(3); Close" gives Buy with owner Shop and constant 3, then Close with neither. A
// semicolon ends a name even inside brackets, and a last one may be left hanging.
std::vector<HandlerName> HandlerName::Parse(std::string_view text) {
    std::vector<HandlerName> names;
    while (!Trim(text).empty()) {
        auto end = text.find(';');
        std::string_view one = Trim(text.substr(0, end));
        text = end == text.npos ? std::string_view() : text.substr(end + 1);
        HandlerName name;
        if (auto open = one.find('('); open != one.npos) {
            if (one.back() != ')') throw FormatError("\"" + std::string(one) + "\" lacks its closing bracket");
            name.constant = Trim(one.substr(open + 1, one.size() - open - 2));
            // "Close()" counts as having no constant, so it still gets the sent value.
            name.hasConstant = !name.constant.empty();
            // The brackets go before the dot is looked for, or a constant like 1.5 would split the
            // name.
            one = one.substr(0, open);
        }
        auto dot = one.rfind('.');
        name.owner = dot == one.npos ? "" : one.substr(0, dot);
        name.function = dot == one.npos ? one : one.substr(dot + 1);
        if (name.function.empty()) throw FormatError("a handler has no name");
        names.push_back(std::move(name));
    }
    return names;
}

void Action::Add(Ref<Component> owner, std::function<void(ValueRef)> call) {
    calls.push_back({std::move(owner), std::move(call)});
}

void Action::Remove(const Component& owner) {
    // Takes the chance to drop calls whose owners are gone as well.
    std::erase_if(calls, [&](auto& call) { return !call.owner || call.owner.Get() == &owner; });
}

void Action::operator()(Component& from, ValueRef value) const {
    Hold<Component> keep = from;
    Hold<SceneObject> object = from.Object();
    Action own = *this;  // the widget may be destroyed or changed by what it causes
    for (auto& call : own.calls)
        if (call.owner) Guard([&] { call.call(value); });
    Guard([&] {
        // The whole text is parsed before the first name runs, so one malformed name keeps all of
        // them from running.
        for (auto& name : HandlerName::Parse(own.text))
            Guard([&] {
                if (!Dispatch(*object, name, value))
                    Log::Warning("nobody above \"" + object->name + "\" answers to " +
                                 (name.owner.empty() ? "" : name.owner + ".") + name.function);
            });
    });
}

}  // namespace Engine
