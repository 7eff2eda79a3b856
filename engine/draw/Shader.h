#pragma once

#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Pointers.h"

namespace Engine {

// Names of properties, known by number so that a draw compares no texts.
class PropertyId {
public:
    PropertyId(const char* name) : PropertyId(std::string(name)) {}
    PropertyId(const std::string& name);
    int Number() const { return number; }
    bool operator==(const PropertyId&) const = default;

private:
    int number;
};

enum class Queue { Background, Opaque, Cutout, Ground, Transparent, Overlay };  // drawn in this order
enum class Blend { None, Alpha, Add, Premultiplied, Multiply };
enum class Cull { Back, Front, None };
enum class Depth { Less, Equal, Always };

// One file below shaders/; content/shaders/README.md tells its form.
class Shader {
public:
    struct Uniform {
        PropertyId property;
        int location;
        unsigned type;
    };
    struct Pass {
        Blend blend = Blend::None;
        Cull cull = Cull::Back;
        Depth depth = Depth::Less;
        Queue queue = Queue::Opaque;
        bool write = true;
        std::string vertex, fragment;  // sources
        unsigned program = 0;
        int number = 0;  // among all that were compiled
        int objectToWorld = -1;
        std::vector<Uniform> uniforms;
    };

    // By the name that materials use, cached; none for an unknown one. A broken one tells the file and the line and
    // draws in magenta.
    static Ptr<Shader> Find(const std::string& name);
    static void SetKeyword(const std::string& keyword, bool on);  // for all shaders

    std::string name;
    const Pass& GetPass(int index);  // compiled with the keywords that are on
    int PassCount() const { return static_cast<int>(passes.size()); }
    const Vector4* DefaultOf(PropertyId property) const;
    void Warm();  // compiles what is not yet compiled
    // Each program takes more than 1 MB. Those that were compiled after so many others are compiled anew when they are
    // needed again.
    static int CompiledCount();
    static void ForgetAfter(int compiledCount);

    static Ptr<Shader> Parse(const std::string& name, const std::string& file, const std::string& text);

private:
    void Compile(Pass& pass);
    std::vector<Pass> passes;
    std::vector<std::string> files;  // that were read, for messages
    std::vector<std::string> keywords;
    std::vector<std::pair<PropertyId, Vector4>> defaults;
    std::string compiledFor;  // the keywords that were on
};

}  // namespace Engine
