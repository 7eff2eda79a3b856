#include "engine/core/Caches.h"

#include <map>

namespace Engine {

static std::map<Cache, void (*)()>& All() {
    static std::map<Cache, void (*)()> all;
    return all;
}

bool Caches::OnForget(Cache cache, void (*forget)()) {
    All()[cache] = forget;
    return true;
}

void Caches::ForgetUnused() {
    for (auto& [cache, forget] : All()) forget();
}

}  // namespace Engine
