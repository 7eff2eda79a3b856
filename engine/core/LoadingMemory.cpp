#include "engine/core/LoadingMemory.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace Engine {

namespace {
int held = 0;

#ifdef __GLIBC__
constexpr int Small = 128 << 10, Large = 32 << 20;  // bytes
// What is free at the end of the heap stays there, too: frames that give it back and take it again lose up to 40 ms.
void SetSeparateFrom(int bytes) {
    mallopt(M_MMAP_THRESHOLD, bytes);
    mallopt(M_TRIM_THRESHOLD, 2 * bytes);
}
void GiveBack() { malloc_trim(0); }
// Each thread would keep memory of its own, and the driver has many: 40 MB of it free, but not for others.
const bool sharesMemory = mallopt(M_ARENA_MAX, 2);
#else
constexpr int Small = 0, Large = 0;
void SetSeparateFrom(int) {}
void GiveBack() {}
#endif
}  // namespace

LoadingMemory::LoadingMemory() {
    if (held++ == 0) SetSeparateFrom(Small);
}

LoadingMemory::~LoadingMemory() {
    if (--held > 0) return;
    SetSeparateFrom(Large);
    GiveBack();
}

}  // namespace Engine
