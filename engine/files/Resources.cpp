#include "engine/files/Resources.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <optional>

#include "engine/core/Errors.h"
#include "engine/files/SafeFile.h"

namespace Engine {

namespace {

namespace fs = std::filesystem;

// Of two files with one name and kind the first by extension counts.
const std::map<std::string, ResourceKind, std::less<>> kinds = {
    {".xml", ResourceKind::Document}, {".png", ResourceKind::Picture}, {".jpg", ResourceKind::Picture},
    {".glb", ResourceKind::Model},    {".gltf", ResourceKind::Model},  {".wav", ResourceKind::Sound},
    {".ogg", ResourceKind::Sound},    {".flac", ResourceKind::Sound},  {".glsl", ResourceKind::Shader},
    {".ttf", ResourceKind::Font},     {".json", ResourceKind::Data},   {".txt", ResourceKind::Data},
    {".bytes", ResourceKind::Data},
};

struct Index {
    std::vector<std::string> roots;
    std::map<std::pair<ResourceKind, std::string>, Resources::File> files;
};
Index& TheIndex() {
    static Index index;
    return index;
}

}  // namespace

void Resources::SetRoots(std::vector<std::string> folders) {
    Index index;
    index.roots = std::move(folders);
    for (const std::string& root : index.roots) {
        std::error_code fault, unreadable;
        std::vector<fs::path> paths;
        for (fs::recursive_directory_iterator entry(root, fault), end; !fault && entry != end; entry.increment(fault))
            if (entry->is_regular_file(unreadable)) paths.push_back(entry->path());
        std::sort(paths.begin(), paths.end());
        for (const fs::path& path : paths) {
            auto kind = kinds.find(path.extension().string());
            if (kind == kinds.end()) continue;
            std::string below = path.lexically_relative(root).generic_string();
            std::string name = below.substr(0, below.size() - kind->first.size());
            index.files.try_emplace({kind->second, name},
                                    File{path.string(), fs::path(root).filename().string() + "/" + below});
        }
    }
    TheIndex() = std::move(index);
}

const std::vector<std::string>& Resources::Roots() { return TheIndex().roots; }

const Resources::File* Resources::Find(ResourceKind kind, std::string_view name) {
    // Materials are data files below their own folder.
    auto found = kind == ResourceKind::Material
                     ? TheIndex().files.find({ResourceKind::Data, "Materials/" + std::string(name)})
                     : TheIndex().files.find({kind, std::string(name)});
    return found == TheIndex().files.end() ? nullptr : &found->second;
}

std::vector<std::string> Resources::Names(ResourceKind kind, std::string_view folder) {
    std::vector<std::string> names;
    for (auto& [key, file] : TheIndex().files)
        if (key.first == kind && key.second.starts_with(folder)) names.push_back(key.second);
    return names;
}

std::string Resources::Read(const File& file) {
    std::optional<std::string> bytes = ReadWhole(file.path);
    if (!bytes) throw ResourceError("there is no " + file.shown + " any more");
    return std::move(*bytes);
}

}  // namespace Engine
