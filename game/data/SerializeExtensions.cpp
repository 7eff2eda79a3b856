#include "game/data/SerializeExtensions.h"

#include "engine/core/Log.h"

namespace Game::SerializeExtensions {

template <class F>
static void LogFaults(F&& work) {
    try {
        work();
    } catch (const std::exception& error) {
        Engine::Log::Error(error.what());
        throw;
    }
}

std::string Serialize(Engine::ValueRef value, bool indented) {
    std::string text;
    LogFaults(
        [&] { text = Engine::ToJson(value, indented ? Engine::JsonStyle::Indented : Engine::JsonStyle::Compact); });
    return text;
}

bool Read(const Engine::Type& type, void* value, const std::string& text) {
    if (text.empty()) return false;
    LogFaults([&] { Engine::FromJson(type, value, text); });
    return true;
}

}  // namespace Game::SerializeExtensions
