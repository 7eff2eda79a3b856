#pragma once

namespace Engine {

// What was loaded once and is kept, in case that it is needed again. Each holds things of the next ones.
enum class Cache { Sprites, Templates, Models, Materials, Textures, Pictures };

class Caches {
public:
    // Each cache adds how it drops what nobody else holds, before main.
    static bool OnForget(Cache cache, void (*forget)());
    // For the moment between two scenes, when the old one is gone and the new one isn't built: what both need is read
    // again.
    static void ForgetUnused();
    static void KeepAll(bool value);  // for who goes through many scenes and has the memory: nothing is forgotten
};

}  // namespace Engine
