#include "engine/draw/Shader.h"

#include <epoxy/gl.h>

#include <set>
#include <sstream>
#include <unordered_map>
#include <utility>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/draw/Window.h"
#include "engine/files/Resources.h"

namespace Engine {

namespace {

std::unordered_map<std::string, int>& PropertyNumbers() {
    static std::unordered_map<std::string, int> numbers;
    return numbers;
}

std::unordered_map<std::string, Ptr<Shader>>& Known() {
    static std::unordered_map<std::string, Ptr<Shader>> known;
    return known;
}

int compiledCount = 0, compiledBefore = 0;  // in all; before the last change of a keyword

std::set<std::string>& KeywordsOn() {
    static std::set<std::string> on;
    return on;
}

template <class E>
E Choose(const std::string& value, std::initializer_list<std::pair<const char*, E>> choices) {
    for (auto& [name, result] : choices)
        if (value == name) return result;
    throw FormatError("\"" + value + "\" is not known in a #pass line");
}

// Puts a shader's text together: the parts of each pass, with what they include.
class ShaderReader {
public:
    ShaderReader(std::vector<std::string>& files, std::vector<std::string>& keywords,
                 std::vector<std::pair<PropertyId, Vector4>>& defaults)
        : files(files), keywords(keywords), defaults(defaults) {}
    std::vector<Shader::Pass> passes;

    void Read(const std::string& file, const std::string& text) {
        int number = File(file), line = 0;
        Mark(1, number);
        std::istringstream lines(text);
        for (std::string one; std::getline(lines, one);) {
            ++line;
            try {
                Line(one, line, number);
            } catch (const std::exception& error) {
                throw ResourceError(file + ":" + std::to_string(line) + ": " + error.what());
            }
        }
    }

private:
    int File(const std::string& name) {
        files.push_back(name);
        return static_cast<int>(files.size()) - 1;
    }
    // Messages of the compiler then name the file and its own line.
    void Mark(int line, int file) { Add("#line " + std::to_string(line) + " " + std::to_string(file)); }
    void Add(const std::string& line) {
        if (passes.empty()) {
            shared += line + "\n";
            return;
        }
        auto& pass = passes.back();
        if (part != Part::Fragment) pass.vertex += line + "\n";
        if (part != Part::Vertex) pass.fragment += line + "\n";
    }
    void Line(const std::string& one, int line, int file) {
        std::istringstream words(one);
        std::string first, word;
        words >> first;
        if (first == "#pass") {
            passes.push_back({.vertex = shared, .fragment = shared});
            part = Part::Both;
            while (words >> word) State(passes.back(), word.substr(0, word.find('=')), word.substr(word.find('=') + 1));
            Mark(line + 1, file);
        } else if (first == "#vertex" || first == "#fragment") {
            part = first == "#vertex" ? Part::Vertex : Part::Fragment;
            Mark(line + 1, file);
        } else if (first == "#include") {
            words >> word;
            std::string name = word.substr(1, word.rfind('.') - 1),
                        folder = files[file].substr(0, files[file].rfind('/') + 1);
            auto found = Resources::Find(ResourceKind::Shader, folder.substr(folder.find('/') + 1) + name);
            if (!found) found = Resources::Find(ResourceKind::Shader, "shaders/" + name);
            if (!found) throw ResourceError("there is no " + word);
            Read(found->shown, Resources::Read(*found));
            Mark(line + 1, file);
        } else if (first == "#keyword") {
            words >> word;
            keywords.push_back(word);
            Add("");
        } else {
            if (first == "//" && words >> word && word == "default") Default(words);
            Add(one);
        }
    }
    void Default(std::istringstream& words) {
        std::string name;
        Vector4 value{0};
        words >> name;
        int count = 0;
        while (count < 4 && words >> value[count]) ++count;
        if (count == 0) throw FormatError("a default needs a name and numbers");
        defaults.push_back({name, value});
    }
    static void State(Shader::Pass& pass, const std::string& key, const std::string& value) {
        if (key == "blend")
            pass.blend = Choose<Blend>(value, {{"none", Blend::None},
                                               {"alpha", Blend::Alpha},
                                               {"add", Blend::Add},
                                               {"premultiplied", Blend::Premultiplied},
                                               {"multiply", Blend::Multiply}});
        else if (key == "cull")
            pass.cull = Choose<Cull>(value, {{"back", Cull::Back}, {"front", Cull::Front}, {"none", Cull::None}});
        else if (key == "depth")
            pass.depth =
                Choose<Depth>(value, {{"less", Depth::Less}, {"equal", Depth::Equal}, {"always", Depth::Always}});
        else if (key == "write")
            pass.write = Choose<bool>(value, {{"on", true}, {"off", false}});
        else if (key == "queue")
            pass.queue = Choose<Queue>(value, {{"background", Queue::Background},
                                               {"opaque", Queue::Opaque},
                                               {"cutout", Queue::Cutout},
                                               {"ground", Queue::Ground},
                                               {"transparent", Queue::Transparent},
                                               {"overlay", Queue::Overlay}});
        else
            throw FormatError("\"" + key + "\" is not known in a #pass line");
    }

    enum class Part { Both, Vertex, Fragment } part = Part::Both;
    std::string shared;  // by all passes: what stands before the first
    std::vector<std::string>& files;
    std::vector<std::string>& keywords;
    std::vector<std::pair<PropertyId, Vector4>>& defaults;
};

constexpr const char* Head =
    "#version 300 es\nprecision highp float;\nprecision highp int;\nprecision highp sampler2D;\nprecision highp "
    "samplerCube;\n";
// For what is broken; without Common, which may be that.
constexpr const char* Magenta = "out vec4 Result; void main() { Result = vec4(1.0, 0.0, 1.0, 1.0); }\n";
constexpr const char* MagentaVertex =
    "layout(std140) uniform Frame { mat4 ViewProjection; }; uniform mat4 ObjectToWorld; layout(location = 0) in vec3 "
    "Position; void main() { gl_Position = ViewProjection * ObjectToWorld * vec4(Position, 1.0); }\n";

constexpr size_t CommonNumber = 999;  // among the files that messages name by number
std::string Common() {
    auto file = Resources::Find(ResourceKind::Shader, "shaders/Common");
    return file ? "#line 1 " + std::to_string(CommonNumber) + "\n" + Resources::Read(*file) : "";
}

unsigned CompileHalf(unsigned kind, const std::string& source, std::string& messages) {
    unsigned shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (!done) {
        char log[2000];
        glGetShaderInfoLog(shader, sizeof log, nullptr, log);
        messages += log;
    }
    return shader;
}

// "0:12(5): error" names a file by its number.
std::string NameFiles(const std::string& messages, const std::vector<std::string>& files) {
    std::istringstream lines(messages);
    std::string named;
    for (std::string line; std::getline(lines, line);) {
        auto colon = line.find(':');
        bool isNumber = colon != 0 && colon != line.npos && line.find_first_not_of("0123456789") == colon;
        size_t file = isNumber ? std::stoul(line.substr(0, colon)) : files.size();
        std::string name = file < files.size() ? files[file] : file == CommonNumber ? "shaders/Common.glsl" : "";
        named += (name.empty() ? line : name + line.substr(colon)) + "\n";
    }
    return named;
}

unsigned Link(const std::string& vertex, const std::string& fragment, std::string& messages) {
    unsigned halves[] = {CompileHalf(GL_VERTEX_SHADER, vertex, messages),
                         CompileHalf(GL_FRAGMENT_SHADER, fragment, messages)};
    unsigned program = glCreateProgram();
    for (unsigned half : halves) glAttachShader(program, half);
    if (messages.empty()) {
        glLinkProgram(program);
        GLint done = 0;
        glGetProgramiv(program, GL_LINK_STATUS, &done);
        char log[2000] = "";
        if (!done) glGetProgramInfoLog(program, sizeof log, nullptr, log), messages += log;
    }
    for (unsigned half : halves) glDeleteShader(half);
    if (messages.empty()) return program;
    glDeleteProgram(program);
    return 0;
}

}  // namespace

PropertyId::PropertyId(const std::string& name) {
    auto& numbers = PropertyNumbers();
    number = numbers.try_emplace(name, static_cast<int>(numbers.size())).first->second;
}

Ptr<Shader> Shader::Find(const std::string& name) {
    auto& known = Known();
    auto [place, fresh] = known.try_emplace(name);
    if (!fresh) return place->second;
    auto file = Resources::Find(ResourceKind::Shader, "shaders/" + name);
    if (!file) return nullptr;
    Ptr<Shader> shader;
    try {
        shader = Parse(name, file->shown, Resources::Read(*file));
    } catch (const std::exception& error) {
        Log::Error(error.what());
        shader = New<Shader>();
        shader->name = name;
        shader->passes.emplace_back();  // without a source
    }
    return known[name] = shader;
}

Ptr<Shader> Shader::Parse(const std::string& name, const std::string& file, const std::string& text) {
    auto shader = New<Shader>();
    shader->name = name;
    ShaderReader reader(shader->files, shader->keywords, shader->defaults);
    reader.Read(file, text);
    if (reader.passes.empty()) throw ResourceError(file + " has no #pass");
    shader->passes = std::move(reader.passes);
    return shader;
}

void Shader::SetKeyword(const std::string& keyword, bool on) {
    const bool isChanged = on ? KeywordsOn().insert(keyword).second : KeywordsOn().erase(keyword) > 0;
    if (isChanged) compiledBefore = compiledCount;
}

const Shader::Pass& Shader::GetPass(int index) {
    if (index < 0 || index >= PassCount())
        throw RangeError("the shader \"" + name + "\" has no pass " + std::to_string(index));
    Pass& pass = passes[static_cast<size_t>(index)];
    if (pass.program && pass.number > compiledBefore) return pass;
    std::string on;
    for (auto& keyword : keywords)
        if (KeywordsOn().contains(keyword)) on += "#define " + keyword + "\n";
    if (on != compiledFor) {
        for (auto& one : passes) glDeleteProgram(std::exchange(one.program, 0));
        compiledFor = on;
    }
    if (!pass.program) Compile(pass);
    return pass;
}

void Shader::Warm() {
    for (int i = 0; i < PassCount(); ++i) GetPass(i);
}

int Shader::CompiledCount() { return compiledCount; }

void Shader::ForgetAfter(int count) {
    for (auto& [name, shader] : Known())
        if (shader)
            for (Pass& pass : shader->passes)
                if (pass.number > count) glDeleteProgram(std::exchange(pass.program, 0));
}

void Shader::Compile(Pass& pass) {
    Window::EnsureOpen();
    pass.number = ++compiledCount;
    std::string messages, head = Head + compiledFor + Common();
    if (!pass.vertex.empty()) pass.program = Link(head + pass.vertex, head + pass.fragment, messages);
    if (!messages.empty()) Log::Error("the shader \"" + name + "\" does not compile:\n" + NameFiles(messages, files));
    messages.clear();
    if (!pass.program) pass.program = Link(std::string(Head) + MagentaVertex, std::string(Head) + Magenta, messages);
    unsigned block = glGetUniformBlockIndex(pass.program, "Frame");
    if (block != GL_INVALID_INDEX) glUniformBlockBinding(pass.program, block, 0);
    pass.objectToWorld = glGetUniformLocation(pass.program, "ObjectToWorld");
    pass.uniforms.clear();
    GLint count = 0;
    glGetProgramiv(pass.program, GL_ACTIVE_UNIFORMS, &count);
    for (GLint i = 0; i < count; ++i) {
        char text[100];
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(pass.program, static_cast<GLuint>(i), sizeof text, nullptr, &size, &type, text);
        int location = glGetUniformLocation(pass.program, text);
        if (location >= 0 && location != pass.objectToWorld)
            pass.uniforms.push_back({std::string(text), location, type});
    }
}

const Vector4* Shader::DefaultOf(PropertyId property) const {
    for (auto& [id, value] : defaults)
        if (id == property) return &value;
    return nullptr;
}

}  // namespace Engine
