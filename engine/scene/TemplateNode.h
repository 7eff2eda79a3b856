#pragma once

#include "engine/scene/Template.h"

namespace Engine {

struct Template::Node {
    std::string name;  // object, use, or a component's class; below a component, one of its fields
    int line = 0;
    struct Attribute {
        std::string name, text;
    };
    std::vector<Attribute> attributes;
    std::vector<Node> children;
    std::string text;  // between the tags
    const Record* record = nullptr;
    mutable std::shared_ptr<Ptr<Template>> inlined;  // of a field that holds a tree

    const std::string* Find(std::string_view attribute) const {
        for (auto& entry : attributes)
            if (entry.name == attribute) return &entry.text;
        return nullptr;
    }
};

// Where complaints go: to the log once, or to the list of a check.
class DocumentProblems {
public:
    static void Add(const std::string& file, int line, const std::string& text);
    static std::vector<std::string>* collecting;
};

}  // namespace Engine
