#pragma once

#include <string>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/files/Resources.h"

namespace Engine {

// What a JSON file among the resources says. Throws ResourceError, which names the file, when it is missing or broken.
template <class T>
T ReadJsonFile(const std::string& name) {
    const auto* file = Resources::Find(ResourceKind::Data, name);
    if (!file) throw ResourceError("there is no " + name + ".json");
    try {
        return FromJson<T>(Resources::Read(*file));
    } catch (const FormatError& error) {
        throw ResourceError(file->shown + ": " + error.what());
    }
}

// For what the game can do without: a fault is told, and the answer is empty.
template <class T>
T TryJsonFile(const std::string& name) {
    try {
        return ReadJsonFile<T>(name);
    } catch (const ResourceError& error) {
        Log::Error(error.what());
        return {};
    }
}

}  // namespace Engine
