#pragma once

#include "engine/scene/Binding.h"
#include "engine/scene/TemplateNode.h"

namespace Engine {

// Turns documents into objects. Everything is built before anything runs: objects and components, then references,
// then bindings; the owner brings the roots to life afterwards.
class DocumentBuilder {
public:
    SceneObject& Build(const Template& source, SceneObject* parent, Scene* scene, const Ptr<Context>& context);
    std::vector<SceneObject*> BuildScene(const Template& source, Scene& scene);
    void Connect();  // references and bindings

    using Attribute = void (*)(SceneObject&, std::string_view);
    static std::unordered_map<std::string, Attribute>& Attributes();

private:
    using Node = Template::Node;
    SceneObject& Object(const Node& node, SceneObject* parent, Scene* scene);
    SceneObject& Use(const Node& node, SceneObject* parent, Scene* scene);
    SceneObject& Root(const Template& source, SceneObject* parent, Scene* scene);
    void Fill(SceneObject& object, const Node& node, SceneObject& childParent, bool merge = false);
    // merge: sets fields of a component that is there already, instead of adding a second one.
    void AddComponent(SceneObject& object, const Node& node, bool merge);
    void AddContext(SceneObject& object, const Node& node);
    void CheckBound(const std::string& text, int line);
    void SetAttribute(SceneObject& object, const std::string& name, const std::string& text, int line);
    void SetComponentField(Component& component, const std::string& name, const std::string& text, int line);
    void SetValue(Component& component, const Type& type, void* place, const std::string& text, int line);
    void SetElements(Component& component, const Record& record, void* owner, const Node& node);
    void SetElement(Component& component, const Type& type, void* place, const Node& node);
    void Replace(Component& component, const Field& field);  // begins with a new value of it
    void Let(const Template& source, SceneObject& root, const Node::Attribute& given, int line);
    void Problem(int line, const std::string& text) const { DocumentProblems::Add(file, line, text); }
    template <class F>
    void Try(int line, F&& work) const;

    struct Reference {
        Ref<Component> component;
        const Field* field;  // of the component; the reference itself may lie deep inside
        const Type* type;
        void* place;
        std::string text, file;
        int line;
    };
    std::string file;
    std::vector<Reference> references;
    const Field* replaced = nullptr;  // what is being set now
    std::vector<Ref<Bindings>> bindings;
    int depth = 0;  // of templates inside templates
};

}  // namespace Engine
