#include "engine/core/Caches.h"

#include <map>

namespace Engine {

static std::map<Cache, void (*)()>& Forgetters() {
    static std::map<Cache, void (*)()> all;
    return all;
}

bool Caches::OnForget(Cache cache, void (*forget)()) {
    Forgetters()[cache] = forget;
    return true;
}

static bool isAllKept = false;
void Caches::KeepAll(bool value) { isAllKept = value; }

void Caches::ForgetUnused() {
    if (isAllKept) return;
    for (auto& [cache, forget] : Forgetters()) forget();
}

}  // namespace Engine
