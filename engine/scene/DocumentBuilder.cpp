#include "engine/scene/DocumentBuilder.h"

#include <set>

#include "engine/core/Errors.h"
#include "engine/core/TextTools.h"
#include "engine/core/ValueTypes.h"
#include "engine/scene/Texts.h"

namespace Engine {

namespace {

constexpr int DeepestUse = 30;

std::set<std::string_view> PropertiesOfContexts() {
    std::set<std::string_view> names;
    for (const Record* record : AllRecords())
        if (record->IsA(Context::StaticRecord()))
            for (const Field& field : record->fields) names.insert(field.name);
    return names;
}

std::vector<std::string> Names(std::string_view text) {  // parted by commas
    std::vector<std::string> names;
    for (const std::string& piece : Split(text, ','))
        if (auto name = Trim(piece); !name.empty()) names.emplace_back(name);
    return names;
}

SceneObject* Below(SceneObject& object, std::string_view path) {
    if (SceneObject* found = object.FindChild(path)) return found;
    for (SceneObject* child : object.Children())
        if (SceneObject* found = Below(*child, path)) return found;
    return nullptr;
}

// Nearest first: below the object itself, then below each object above it, or that object itself.
SceneObject* FindNear(SceneObject& from, std::string_view path) {
    if (path == ".") return &from;
    for (SceneObject* scope = &from; scope; scope = scope->Parent()) {
        if (SceneObject* found = Below(*scope, path)) return found;
        if (scope->name == path) return scope;
    }
    for (SceneObject* root : from.GetScene().Roots())
        if (root->name == path)
            return root;
        else if (SceneObject* found = Below(*root, path))
            return found;
    return nullptr;
}

template <class T>
T Parse(std::string_view text) {
    T value{};
    FromText(*TypePointer<T>, &value, text);
    return value;
}

Vector3 ScaleOf(std::string_view text) {  // one number for all three
    return text.find(' ') == text.npos ? Vector3(Parse<float>(text)) : Parse<Vector3>(text);
}

const ObjectAttribute common[] = {
    {"active", [](SceneObject& object, std::string_view text) { object.SetActive(Parse<bool>(text)); }},
    {"tag", [](SceneObject& object, std::string_view text) { object.tag = text; }},
    {"position", [](SceneObject& object, std::string_view text) { object.SetLocalPosition(Parse<Vector3>(text)); }},
    {"rotation", [](SceneObject& object, std::string_view text) { object.SetLocalEuler(Parse<Vector3>(text)); }},
    {"scale", [](SceneObject& object, std::string_view text) { object.SetLocalScale(ScaleOf(text)); }},
};

}  // namespace

std::unordered_map<std::string, DocumentBuilder::Attribute>& DocumentBuilder::Attributes() {
    static std::unordered_map<std::string, Attribute> attributes;
    return attributes;
}

ObjectAttribute::ObjectAttribute(std::string name, void (*apply)(SceneObject&, std::string_view)) {
    DocumentBuilder::Attributes()[std::move(name)] = apply;
}

template <class F>
void DocumentBuilder::Try(int line, F&& work) const {
    try {
        work();
    } catch (const std::exception& error) {
        Problem(line, error.what());
    }
}

// ------------------------------------------------------------------------------------------------------- objects

SceneObject& DocumentBuilder::Build(const Template& source, SceneObject* parent, Scene* scene,
                                    const Ptr<Context>& context) {
    SceneObject& root = Root(source, parent, scene);
    if (context) {
        auto* holder = root.Find<ContextHolder>();
        (holder ? *holder : root.Add<ContextHolder>()).Set(context);
    }
    return root;
}

std::vector<SceneObject*> DocumentBuilder::BuildScene(const Template& source, Scene& scene) {
    std::vector<SceneObject*> roots;
    if (!source.root) return roots;
    file = source.file;
    for (const Node& node : source.root->children) {
        if (node.name == "object")
            roots.push_back(&Object(node, nullptr, &scene));
        else if (node.name == "use")
            roots.push_back(&Use(node, nullptr, &scene));
        else
            Problem(node.line, "a scene holds only objects");
    }
    return roots;
}

// The root of a whole template. It is left unfinished; what stands below is finished and waits for it.
SceneObject& DocumentBuilder::Root(const Template& source, SceneObject* parent, Scene* scene) {
    std::string outer = std::exchange(file, source.file);
    struct Back {
        DocumentBuilder& builder;
        std::string& outer;
        ~Back() { builder.file = outer, --builder.depth; }
    } back{*this, outer};
    if (++depth > DeepestUse) throw ResourceError(file + ": the template holds itself");
    if (source.make) {
        SceneObject& root = TreeBuilder::Begin(source.name.substr(source.name.rfind('/') + 1), parent, scene);
        source.make(root);
        return root;
    }
    return source.root->name == "use" ? Use(*source.root, parent, scene) : Object(*source.root, parent, scene);
}

SceneObject& DocumentBuilder::Object(const Node& node, SceneObject* parent, Scene* scene) {
    const std::string* name = node.Find("name");
    SceneObject& object = TreeBuilder::Begin(name ? *name : "object", parent, scene);
    for (auto& attribute : node.attributes)
        if (attribute.name != "name" && attribute.name != "content")
            SetAttribute(object, attribute.name, attribute.text, node.line);
    Fill(object, node, object);
    return object;
}

void DocumentBuilder::Fill(SceneObject& object, const Node& node, SceneObject& childParent, bool merge) {
    for (const Node& child : node.children) {
        if (child.name == "object")
            TreeBuilder::Finish({&Object(child, &childParent, nullptr)});
        else if (child.name == "use")
            TreeBuilder::Finish({&Use(child, &childParent, nullptr)});
        else if (child.name == "Context")
            AddContext(object, child);
        else if (child.name != "let")
            AddComponent(object, child, merge);
    }
}

SceneObject& DocumentBuilder::Use(const Node& node, SceneObject* parent, Scene* scene) {
    const std::string* name = node.Find("template");
    Ptr<Template> source = name ? Template::Load(*name) : Ptr<Template>();
    if (!source || (!source->root && !source->make)) {
        Problem(node.line, name ? "there is no template \"" + *name + "\"" : "<use> names no template");
        return TreeBuilder::Begin("missing", parent, scene);
    }
    SceneObject& root = Root(*source, parent, scene);
    for (auto& attribute : node.attributes) {
        if (attribute.name == "template") continue;
        if (attribute.name == "name")
            root.name = attribute.text;
        else if (Attributes().contains(attribute.name))
            SetAttribute(root, attribute.name, attribute.text, node.line);
        else
            Let(*source, root, attribute, node.line);
    }
    const std::string* content = source->root ? source->root->Find("content") : nullptr;
    SceneObject* place = content ? root.FindChild(*content) : &root;
    if (!place) Problem(node.line, "the template has no object \"" + *content + "\" for its content");
    Fill(root, node, place ? *place : root, true);
    return root;
}

// Hands an attribute of <use> on to where the template wants it.
void DocumentBuilder::Let(const Template& source, SceneObject& root, const Node::Attribute& given, int line) {
    const Node* let = nullptr;
    if (source.root)
        for (const Node& child : source.root->children)
            if (child.name == "let" && child.Find("name") && *child.Find("name") == given.name) let = &child;
    if (!let) return Problem(line, "the template \"" + source.name + "\" takes no \"" + given.name + "\"");
    const std::string* targets = let->Find("to");
    for (const std::string& target : Names(targets ? *targets : "")) {
        auto colon = target.find(':'), dot = target.rfind('.');
        SceneObject* object = colon == target.npos ? &root : root.FindChild(target.substr(0, colon));
        std::string what = colon == target.npos ? target : target.substr(colon + 1);
        if (!object) {
            Problem(line, "the template \"" + source.name + "\" has no object for \"" + target + "\"");
        } else if (dot == target.npos || (colon != target.npos && dot < colon)) {
            SetAttribute(*object, what, given.text, line);
        } else {
            std::string type = what.substr(0, what.find('.'));
            Component* found = nullptr;
            for (Component* component : object->Components())
                if (const Record* record = FindRecord(type); record && component->GetRecord().IsA(*record))
                    found = component;
            if (found)
                SetComponentField(*found, what.substr(what.find('.') + 1), given.text, line);
            else
                Problem(line, "\"" + object->name + "\" has no " + type + " for \"" + given.name + "\"");
        }
    }
}

// Which context a document gets is only known when it is opened: a property is known when any context has it.
void DocumentBuilder::CheckBound(const std::string& text, int line) {
    if (!DocumentProblems::collecting) return;
    if (text.starts_with('@')) {
        if (!Texts::All().Has(text.substr(1))) Problem(line, "there is no text \"" + text.substr(1) + "\"");
        return;
    }
    const size_t begin = text.find_first_not_of("{!");
    const std::string property = text.substr(begin, text.find_first_of(".}", begin) - begin);
    static const std::set<std::string_view> known = PropertiesOfContexts();
    if (!known.contains(property)) Problem(line, "no context has the property \"" + property + "\"");
}

void DocumentBuilder::SetAttribute(SceneObject& object, const std::string& name, const std::string& text, int line) {
    if (name == "active" && Bindings::IsBound(text)) {
        CheckBound(text, line);
        auto* own = object.Find<Bindings>();
        if (!own) bindings.push_back(own = &object.Add<Bindings>());
        return own->Add(nullptr, nullptr, text);
    }
    auto found = Attributes().find(name);
    if (found == Attributes().end()) return Problem(line, "an object has no attribute \"" + name + "\"");
    Try(line, [&] { found->second(object, text); });
}

// ---------------------------------------------------------------------------------------------------- components

void DocumentBuilder::AddContext(SceneObject& object, const Node& node) {
    const std::string* type = node.Find("type");
    const Record* record = type ? FindRecord(*type) : nullptr;
    auto& holder = object.Add<ContextHolder>();
    if (!type) return;  // code gives one later
    if (!record || !record->create || !record->IsA(Context::StaticRecord()))
        return Problem(node.line, "there is no context \"" + *type + "\"");
    Ptr<Context> context(std::shared_ptr<Context>(dynamic_cast<Context*>(record->create())));
    for (auto& attribute : node.attributes) {
        if (attribute.name == "type") continue;
        const Field* field = record->Find(attribute.name);
        if (!field)
            Problem(node.line, *type + " has no property \"" + attribute.name + "\"");
        else
            Try(node.line, [&] { SetField(*field, record->fromTyped(context.Get()), Borrow(attribute.text)); });
    }
    holder.Set(context);
}

void DocumentBuilder::AddComponent(SceneObject& object, const Node& node, bool merge) {
    if (!node.record || !node.record->create) return;  // told when the document was read
    Try(node.line, [&] {
        Component* component = nullptr;
        if (merge)
            for (Component* present : object.Components())
                if (&present->GetRecord() == node.record) component = present;
        if (!component) component = &object.Add(*node.record);
        for (auto& attribute : node.attributes)
            SetComponentField(*component, attribute.name, attribute.text, node.line);
        SetElements(*component, *node.record, node.record->fromTyped(component), node);
    });
}

void DocumentBuilder::SetComponentField(Component& component, const std::string& name, const std::string& text,
                                        int line) {
    const Record& record = component.GetRecord();
    const Field* field = record.Find(name);
    if (!field) {
        if (name == "enabled") return Try(line, [&] { component.SetEnabled(Parse<bool>(text)); });
        return Problem(line, std::string(record.name) + " has no field \"" + name + "\"");
    }
    if (Bindings::IsBound(text)) {
        CheckBound(text, line);
        auto* own = component.Find<Bindings>();
        if (!own) bindings.push_back(own = &component.Object().Add<Bindings>());
        return own->Add(&component, field, text);
    }
    if (field->set) return Try(line, [&] { SetField(*field, record.fromTyped(&component), Borrow(text)); });
    Replace(component, *field);
    SetValue(component, *field->type, field->In(record.fromTyped(&component)), text, line);
}

// References that a template has in the old value would be written to where it was.
void DocumentBuilder::Replace(Component& component, const Field& field) {
    std::erase_if(references, [&](auto& one) { return one.component.Get() == &component && one.field == &field; });
    replaced = &field;
}

void DocumentBuilder::SetValue(Component& component, const Type& type, void* place, const std::string& text, int line) {
    if (type.kind == Kind::Reference) {
        references.push_back({component, replaced, &type, place, text, file, line});
    } else if (type.kind == Kind::List && type.element->kind == Kind::Reference) {
        auto names = Names(text);
        type.clear(place);
        for (size_t i = 0; i < names.size(); ++i) type.append(place);
        for (size_t i = 0; i < names.size(); ++i) SetValue(component, *type.element, type.at(place, i), names[i], line);
    } else
        Try(line, [&] { FromText(type, place, text); });
}

// The entries of a list are all made before the first one is filled, because references remember where they stand.
void DocumentBuilder::SetElements(Component& component, const Record& record, void* owner, const Node& node) {
    const bool isWhole = &record == &component.GetRecord();  // else a record inside
    std::vector<std::pair<const Field*, size_t>> next;
    for (const Node& child : node.children) {
        const Field* field = record.Find(child.name);
        if (!field) Problem(child.line, std::string(record.name) + " has no field \"" + child.name + "\"");
        if (!field || field->type->kind != Kind::List) continue;
        auto known = std::find_if(next.begin(), next.end(), [&](auto& entry) { return entry.first == field; });
        if (known == next.end()) {
            if (isWhole) Replace(component, *field);
            field->type->clear(field->In(owner));
            next.push_back({field, 0});
        }
        field->type->append(field->In(owner));
    }
    for (const Node& child : node.children) {
        const Field* field = record.Find(child.name);
        if (!field) continue;
        if (isWhole) replaced = field;
        void* place = field->In(owner);
        if (field->type->kind != Kind::List) {
            SetElement(component, *field->type, place, child);
            continue;
        }
        auto known = std::find_if(next.begin(), next.end(), [&](auto& entry) { return entry.first == field; });
        SetElement(component, *field->type->element, field->type->at(place, known->second++), child);
    }
}

void DocumentBuilder::SetElement(Component& component, const Type& type, void* place, const Node& node) {
    if (&type == TypePointer<Ptr<Template>> && !node.children.empty()) {
        if (!node.inlined) {
            auto made = New<Template>();
            made->name = file + ":" + std::to_string(node.line);
            made->file = file;
            made->root = std::make_unique<Node>(node.children.front());
            node.inlined = std::make_shared<Ptr<Template>>(made);
        }
        *static_cast<Ptr<Template>*>(place) = *node.inlined;
        return;
    }
    const Type* inner = &type;
    if (type.kind == Kind::Pointer && type.make) {
        place = type.make(place);
        inner = type.element;
    }
    if (inner->kind != Kind::Record) return SetValue(component, *inner, place, node.text, node.line);
    const Record& record = inner->record();
    if (node.attributes.empty() && node.children.empty() && !node.text.empty())
        return SetValue(component, *inner, place, node.text, node.line);
    for (auto& attribute : node.attributes) {
        const Field* field = record.Find(attribute.name);
        if (field)
            SetValue(component, *field->type, field->In(place), attribute.text, node.line);
        else
            Problem(node.line, std::string(record.name) + " has no field \"" + attribute.name + "\"");
    }
    SetElements(component, record, place, node);
}

// ---------------------------------------------------------------------------------------------------- connections

void DocumentBuilder::Connect() {
    for (Reference& reference : references) {
        if (!reference.component) continue;
        SceneObject* target =
            reference.text.empty() ? nullptr : FindNear(reference.component->Object(), reference.text);
        if (!target && !reference.text.empty())
            DocumentProblems::Add(reference.file, reference.line, "there is no object \"" + reference.text + "\"");
        else if (target && !reference.type->refer(reference.place, target))
            DocumentProblems::Add(reference.file, reference.line,
                                  "\"" + reference.text + "\" has no component of the kind that is asked for");
    }
    references.clear();
    for (auto& own : bindings)
        if (own) own->Bind();
    bindings.clear();
}

SceneObject& Instantiate(const Ptr<Template>& source, SceneObject* parent, Ptr<Context> context) {
    DocumentBuilder builder;
    SceneObject& root = builder.Build(*source, parent, nullptr, context);
    builder.Connect();
    TreeBuilder::Finish({&root});
    return root;
}

namespace {
const bool buildsScenes = [] {
    Scenes::SetBuilder([](Scene& scene, const std::string& name) {
        Ptr<Template> source = Template::Load("Scenes/" + name);
        if (!source) throw ResourceError("there is no scene \"" + name + "\"");
        DocumentBuilder builder;
        auto roots = builder.BuildScene(*source, scene);
        builder.Connect();
        TreeBuilder::Finish(roots);
    });
    return true;
}();
}  // namespace

}  // namespace Engine
