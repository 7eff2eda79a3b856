#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Type.h"
#include "engine/scene/Component.h"

namespace Engine {

// What a widget does when something happens to it. A template names a handler:
//     click="MessageDialogController.Close(true)"      a constant
//     changed="SettingsController.OnLanguage"          the widget's own value, where the handler takes one
//     click="OnClick"                                  whoever has it: contexts and components, nearest first
// Several are parted by ";". The handler is looked up from the object upwards when it is needed; a handler that is
// a frame task runs as one. Code can add its own functions too.
class Action {
public:
    Action() = default;
    explicit Action(std::string text) : text(std::move(text)) {}

    template <class Owner, class C, class... Argument>
    void Add(Owner* owner, void (C::*function)(Argument...)) {
        static_assert(sizeof...(Argument) <= 1);
        Add(Ref<Component>(owner), [owner, function](ValueRef value) {
            if constexpr (sizeof...(Argument) == 0)
                (owner->*function)();
            else {
                std::tuple<std::remove_cvref_t<Argument>...> taken;
                Convert(*TypePointer<std::tuple_element_t<0, decltype(taken)>>, &std::get<0>(taken), value);
                std::apply([&](auto&... one) { (owner->*function)(one...); }, taken);
            }
        });
    }
    void Add(Ref<Component> owner, std::function<void(ValueRef value)> call);
    void Remove(const Component& owner);

    // Each handler is guarded on its own.
    void operator()(Component& from, ValueRef value = {}) const;
    bool Empty() const { return text.empty() && calls.empty(); }
    const std::string& Text() const { return text; }

private:
    struct Call {
        Ref<Component> owner;
        std::function<void(ValueRef)> call;
    };
    std::string text;
    std::vector<Call> calls;
};

// A handler as documents name it, taken apart.
struct HandlerName {
    std::string owner;  // a class; empty: whoever has it
    std::string function;
    std::string constant;
    bool hasConstant = false;
    static std::vector<HandlerName> Parse(std::string_view text);  // throws FormatError
};

template <>
struct TypeOf<Action> {
    static constexpr Type value = {
        .kind = Kind::Value,
        .size = sizeof(Action),
        .assign = Details::Assign<Action>,
        .toText = [](const void* action) { return static_cast<const Action*>(action)->Text(); },
        .fromText = [](void* action,
                       std::string_view text) { *static_cast<Action*>(action) = Action(std::string(text)); },
        .name = "handler"};
};

}  // namespace Engine
