#pragma once

#include <functional>
#include <string>

#include "engine/scene/Context.h"

namespace Engine {

// Where documents get their texts: "@settings" in an attribute is the text of the key "settings". The game sets the
// source and tells when the language changed; every text from a document follows by itself.
class Texts : public Observable {
public:
    using Source = std::function<std::string(const std::string& key)>;  // nothing: there is no such text
    static Texts& All() {
        static Texts texts;
        return texts;
    }
    Source SetSource(Source to) {  // returns the one before
        std::swap(source, to);
        Tell();
        return to;
    }
    void Changed() { Tell(); }
    bool Has(const std::string& key) const { return !source || !source(key).empty(); }
    std::string Get(const std::string& key) const {  // a missing text shows its key
        std::string text = source ? source(key) : "";
        return text.empty() ? key : text;
    }

private:
    Source source;
};

}  // namespace Engine
