#pragma once

#include <string>

#include "engine/core/Json.h"

// The JSON of everything that the game stores: the save, the settings, the configuration, the backend's messages.
// A broken text is logged, then thrown.
namespace Game::SerializeExtensions {

std::string Serialize(Engine::ValueRef value, bool indented);
bool Read(const Engine::Type& type, void* value, const std::string& text);  // false for an empty text

template <class T>
std::string Serialize(const T& value, bool indented = false) {
    return Serialize(Engine::Borrow(value), indented);
}
template <class T>
Engine::Ptr<T> Deserialize(const std::string& text) {  // none for an empty text
    auto value = Engine::New<T>();
    return Read(*Engine::TypePointer<T>, value.Get(), text) ? value : Engine::Ptr<T>();
}

}  // namespace Game::SerializeExtensions
