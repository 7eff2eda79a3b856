/*
 * Builds a document in a scene of its own, without running it, and returns what is wrong with it
 * as lines of text. Problems come through DocumentProblems, from log messages above the plain
 * kind, and from CheckActions, which looks up the handlers that the built components name. The
 * collecting pointer is shared, so one check must end before the next begins.
 */
#include "engine/core/Log.h"
#include "engine/scene/Action.h"
#include "engine/scene/DocumentBuilder.h"

namespace Engine {

namespace {

// A handler is known when its class has it; one without a class, when anybody has it.
bool IsKnown(const HandlerName& name) {
    if (!name.owner.empty()) {
        const Record* owner = FindRecord(name.owner);
        return owner && FindHandler(*owner, name.function);
    }
    for (const Record* record : AllRecords())
        if (FindHandler(*record, name.function)) return true;
    return false;
}

void Build(const std::string& name, Scene& scene) {
    Ptr<Template> source = Template::Load(name);
    // When nothing is loaded the scene stays empty, and the problems are those told while loading.
    if (!source) return;
    DocumentBuilder builder;
    if (name.starts_with("Scenes/"))
        builder.BuildScene(*source, scene);
    else
        builder.Build(*source, nullptr, &scene, nullptr);
    builder.Connect();
}

// Parent records are walked too, so that inherited actions are checked, each with the component
// cast to that record's class. Parse throws on a malformed text; that ends the whole walk and is
// reported by the catch in CheckDocument.
void CheckActions(SceneObject& root, const std::string& file, std::vector<std::string>& problems) {
    root.ForAll([&](SceneObject& object) {
        for (Component* component : object.Components())
            for (const Record* record = &component->GetRecord(); record; record = record->Parent())
                for (const Field& field : record->fields) {
                    if (field.type != TypePointer<Action>) continue;
                    auto& action = *static_cast<const Action*>(field.In(record->fromTyped(component)));
                    for (auto& name : HandlerName::Parse(action.Text()))
                        if (!IsKnown(name))
                            problems.push_back(file + ": \"" + object.name + "\" calls the unknown handler " +
                                               action.Text());
                }
    });
}

}  // namespace

std::vector<std::string> CheckDocument(const std::string& name) {
    std::vector<std::string> problems;
    DocumentProblems::collecting = &problems;
    // What a field loads and does not find is told as a warning; here it is a problem of the document.
    int callback = Log::AddCallback([&](const std::string& text, const std::string&, Log::Type type) {
        if (type != Log::Type::Log) problems.push_back(name + ": " + text);
    });
    Scene& scene = Scenes::Add("check");
    try {
        Build(name, scene);
        for (SceneObject* root : scene.Roots()) CheckActions(*root, name, problems);
    } catch (const std::exception& error) {
        DocumentProblems::Add(name, 0, error.what());
    }
    // The log callback stays until the scene is gone, so warnings from unloading count too. Both
    // it and collecting refer to the local list and must be undone before the return.
    Scenes::Unload(scene);  // never brought to life
    Log::RemoveCallback(callback);
    DocumentProblems::collecting = nullptr;
    return problems;
}

}  // namespace Engine
