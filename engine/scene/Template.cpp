/*
 * Turns XML documents into trees of nodes and keeps the resulting templates by name. Load looks in
 * the cache, then for a document, which Parse reads through Parser, and last asks the added
 * sources for a function that makes the tree. Failures on the way go to DocumentProblems, and the
 * caller of Load gets an empty pointer instead of an exception.
 */
#include "engine/scene/Template.h"

#include <algorithm>
#include <pugixml.hpp>
#include <set>
#include <unordered_map>

#include "engine/core/Caches.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/Resources.h"
#include "engine/scene/TemplateNode.h"

namespace Engine {

std::vector<std::string>* DocumentProblems::collecting = nullptr;

void DocumentProblems::Add(const std::string& file, int line, const std::string& text) {
    std::string problem = file + (line ? ":" + std::to_string(line) : "") + ": " + text;
    // While a list is set, it takes every problem, repeated ones included; otherwise each distinct
    // text is logged once in the run.
    if (collecting) return collecting->push_back(problem);
    static std::set<std::string> told;
    if (told.insert(problem).second) Log::Error(problem);
}

Template::~Template() = default;

namespace {

std::vector<std::function<Template::TreeMaker(const std::string&)>>& Sources() {
    static std::vector<std::function<Template::TreeMaker(const std::string&)>> sources;
    return sources;
}

bool IsStructure(const std::string& name) { return name == "object" || name == "use" || name == "let"; }

class Parser {
public:
    Parser(const std::string& file, const std::string& text) : file(file), text(text) {}

    // component is true for what stands inside a component: such an element is a field and is not
    // looked up as a type. In object > Rows > row > object, Rows is looked up, row is a field, and
    // the inner object returns to structure, so its own children are components again.
    Template::Node Read(const pugi::xml_node& xml, bool component) {
        Template::Node node;
        node.name = xml.name();
        node.line = Line(xml.offset_debug());
        for (auto& attribute : xml.attributes()) node.attributes.push_back({attribute.name(), attribute.value()});
        node.text = xml.text().get();
        bool isField = component;
        if (!component && !IsStructure(node.name) && node.name != "scene" && node.name != "Context") {
            node.record = FindRecord(node.name);
            if (!node.record || !node.record->create)
                DocumentProblems::Add(file, node.line, "there is no component \"" + node.name + "\"");
            component = true;
        }
        for (auto& child : xml.children())
            if (child.type() == pugi::node_element)
                node.children.push_back(Read(child, component && !(isField && IsStructure(child.name()))));
        return node;
    }

private:
    int Line(std::ptrdiff_t offset) const {
        return 1 + static_cast<int>(std::count(text.begin(), text.begin() + std::max<std::ptrdiff_t>(offset, 0), '\n'));
    }
    const std::string &file, &text;
};

}  // namespace

void Template::AddSource(std::function<TreeMaker(const std::string&)> source) {
    Sources().push_back(std::move(source));
}

Ptr<Template> Template::Parse(const std::string& name, const std::string& file, const std::string& text) {
    pugi::xml_document document;
    // load_buffer parses a copy, so text stays whole for counting lines.
    pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
    if (!result) {
        int line = 1 + static_cast<int>(std::count(text.begin(), text.begin() + result.offset, '\n'));
        throw ResourceError(file + ":" + std::to_string(line) + ": " + result.description());
    }
    auto made = New<Template>();
    made->name = name;
    made->file = file;
    made->root = std::make_unique<Node>(Parser(file, text).Read(document.document_element(), false));
    return made;
}

namespace {
std::unordered_map<std::string, Ptr<Template>>& Loaded() {
    static std::unordered_map<std::string, Ptr<Template>> cache;
    return cache;
}
}  // namespace

// Documents stay: they are small, and screens open faster.
static const bool forgetsModels = Caches::OnForget(Engine::Cache::Templates, [] {
    std::erase_if(Loaded(), [](auto& known) {
        // A count of 1 means that only this cache still holds the template.
        return known.second.Shared().use_count() == 1 && !Resources::Find(ResourceKind::Document, known.first);
    });
});

Ptr<Template> Template::Load(const std::string& name) {
    auto& cache = Loaded();
    // The empty entry goes in before the work, so a template that asks for itself while loading
    // gets an empty pointer instead of endless recursion. After a failure it stays, and the name
    // isn't tried again.
    auto [place, fresh] = cache.try_emplace(name);
    if (!fresh) return place->second;
    Ptr<Template> made;
    try {
        if (auto file = Resources::Find(ResourceKind::Document, name)) {
            made = Parse(name, file->shown, Resources::Read(*file));
        } else {
            // The first source that returns a maker wins, and none is asked when a document
            // exists.
            for (auto& source : Sources())
                if (TreeMaker make = source(name)) {
                    made = New<Template>();
                    made->name = name;
                    made->make = std::move(make);
                    break;
                }
        }
        if (!made) DocumentProblems::Add(name, 0, "there is no such template");
    } catch (const std::exception& error) {
        DocumentProblems::Add(name, 0, error.what());
    }
    // Looked up afresh, because loads nested in this one may have grown the map and made place
    // invalid.
    return cache[name] = made;
}

}  // namespace Engine
