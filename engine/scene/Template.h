#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Context.h"
#include "engine/scene/Scene.h"

// The one kind of document for scenes, object templates and UI templates: a tree of objects with their components.
//
//     <object name="Message" rect="centre 520 260">
//       <Context type="MessageDialogContext" IsError="true"/>
//       <MessageDialogController title="Title" row="Ui/Elements/ListRow"/>
//       <object name="Title" rect="top 400 30 0 20"> <Label text="{Text}" size="20"/> </object>
//       <use template="Ui/Elements/Button" rect="bottom 180 48 0 20" text="@ok" click="OnClickOk"/>
//     </object>
//
// An element is <object>, <use> or a component by its class name; its attributes are the component's listed fields.
//   "{Name}"    follows a property of the nearest context above that has it ("{!Name}", "{Price.Amount}")
//   "@key"      the text of that key, in the player's language
//   a Ref       an object by name or path, looked for below the own object first, then further up; "." is the own one
//   a resource  its name
// A list or record in a field is an element inside the component, once for each entry:
//     <Switcher><item target="Icon" inverted="true"/><item target="Text"/></Switcher>
// A Template in a field is a resource name, or an element that holds the tree itself:
//     <Rows><row><object>…</object></row></Rows>
//
// A template names the attributes that <use> may give it, and where they go:
//     <let name="text" to="Caption:Label.text"/>      <let name="icon" to="Icon:Image.sprite, Icon:active"/>
// Elements inside <use> go below the object that the template names with content="Path" on its root, else below the
// root; components among them are added to the root, or set fields of the one that is there.
namespace Engine {

class Template {
public:
    static Ptr<Template> Load(const std::string& name);  // cached; none with a warning when there is no such document
    // From a text; `file` is what messages call it.
    static Ptr<Template> Parse(const std::string& name, const std::string& file, const std::string& text);

    std::string name;

    // Other kinds of resources that are trees of objects too (models): given a name, returns what builds below a
    // root, or nothing when it has no such resource.
    using TreeMaker = std::function<void(SceneObject& root)>;
    static void AddSource(std::function<TreeMaker(const std::string& name)> source);

    struct Node;  // one element of the document
    ~Template();

private:
    friend class DocumentBuilder;
    std::string file;
    std::unique_ptr<Node> root;
    TreeMaker make;
};

// A copy below a parent (none: a root of the active scene), keeping the template's local placement. Created and
// enabled have run for all its active objects when the call returns. The context, when given, is that of its root.
SceneObject& Instantiate(const Ptr<Template>& source, SceneObject* parent = nullptr, Ptr<Context> context = nullptr);

// Builds a document without running anything of it, and tells what is wrong with it: unknown components, fields,
// properties, handlers, texts and resources, each with file and line. For the content check.
std::vector<std::string> CheckDocument(const std::string& name);

// An attribute of <object> and <use> beside name, active, tag, position, rotation and scale.
struct ObjectAttribute {
    ObjectAttribute(std::string name, void (*apply)(SceneObject& object, std::string_view text));
};

// Shows a collection: one copy of `row` below its object for each item, made and dropped at once, in order, with the
// item as the row's context.
class Rows : public Component {
public:
    Ptr<Template> row;
    void SetItems(const CollectionRef& items);
    SceneObject* ObjectOf(const Context& item) const;  // none when it is not shown
    TYPE_OF(Rows, Component)

private:
    void Changed(CollectionChange change);
    void Make(int index);
    CollectionRef items;
    int watch = 0;
    List<Ref<SceneObject>> objects;
};

}  // namespace Engine
