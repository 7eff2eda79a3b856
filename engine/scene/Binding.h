#pragma once

#include <string>
#include <vector>

#include "engine/scene/Context.h"

namespace Engine {

// The bound attributes of one object. "{Name}", "{Price.Amount}" and "{!IsOpen}" follow a property of the nearest
// context above that has it; "@key" follows the language. There are no other expressions: a comparison is a property
// of the context.
class Bindings : public Component {
public:
    ~Bindings() override { Bindings::OnDestroyed(); }  // OnDestroyed isn't called when it was never active
    void Add(Component* target, const Field* field, std::string text);  // no target: the object's active flag
    void Bind();                                                        // looks everything up, sets the first values
    // For widgets that a player changes (input fields): writes back to where the field is bound to.
    static void Publish(Component& widget, std::string_view field, ValueRef value);
    static bool IsBound(std::string_view text);

    void OnDestroyed() override;
    TYPE_OF(Bindings, Component)

private:
    struct Binding {
        Ref<Component> target;
        const Field* field;
        std::string path;  // without braces
        bool negated = false, isText = false;
        struct Watch {
            Ptr<Context> context;  // keeps what is watched alive; none: a holder or the texts
            Ref<ContextHolder> holder;
            Observable* property;
            int number;
        };
        std::vector<Watch> watches;
    };
    struct Found {
        Ptr<Context> context;
        const Field* field = nullptr;
    };
    void Connect(const std::shared_ptr<Binding>& shared);
    void Disconnect(Binding& binding);
    void Apply(Binding& binding, ValueRef value);
    Found Look(Binding& binding, std::function<void()> again);
    std::vector<std::shared_ptr<Binding>> bindings;
};

}  // namespace Engine
