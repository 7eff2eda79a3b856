#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Engine {

enum class ResourceKind { Document, Picture, Model, Sound, Shader, Font, Material, Data };

// What the game ships, found by name without extension: "Ui/Dialogs/Message". The index is read once from the roots,
// the first root wins: hand-made files in content/ replace what the tools made. A name is only ever looked up in the
// index, never joined into a path, so names from outside can't reach any other file.
class Resources {
public:
    struct File {
        std::string path;   // where it is
        std::string shown;  // what messages call it: root folder and name, with the extension
    };
    static void SetRoots(std::vector<std::string> folders);  // reads the index anew
    static const std::vector<std::string>& Roots();
    static const File* Find(ResourceKind kind, std::string_view name);  // none when it does not exist
    static std::vector<std::string> Names(ResourceKind kind, std::string_view folder = "");  // all below a folder
    static std::string Read(const File& file);  // the bytes; throws ResourceError
};

}  // namespace Engine
