#pragma once

#include <functional>
#include <string>

namespace Engine {

class Component;

// The timed calls behind Component::Invoke, in game time.
class TimedCalls {
public:
    static void Add(Component& owner, std::string key, std::function<void()> call, float delay, float interval);
    static void Cancel(Component& owner, const std::string* key);  // none: all of them
    static bool Has(const Component& owner, const std::string& key);
    static void Run();
    static void Clear();
};

}  // namespace Engine
