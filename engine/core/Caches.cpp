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

static bool isAllKept = false;
void Caches::KeepAll(bool value) { isAllKept = value; }

void Caches::ForgetUnused() {
    if (isAllKept) return;
    for (auto& [cache, forget] : All()) forget();
}

}  // namespace Engine
