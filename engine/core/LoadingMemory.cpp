#include "engine/core/LoadingMemory.h"

#include <algorithm>

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace Engine {

namespace {
int held = 0;

#ifdef __GLIBC__
constexpr int Small = 128 << 10, Large = 32 << 20, Frame = 12 << 20;  // bytes
// What a frame needs for a moment stays at the end of the heap: to give it back and take it again costs up to 40 ms.
void SetSeparateFrom(int bytes) {
    mallopt(M_MMAP_THRESHOLD, bytes);
    mallopt(M_TRIM_THRESHOLD, std::min(bytes, Frame));
}
void Trim() { malloc_trim(0); }
// Each thread would keep memory of its own, and the driver has many: 40 MB of it free, but not for others.
const bool sharesMemory = mallopt(M_ARENA_MAX, 2);
#else
constexpr int Small = 0, Large = 0;
void SetSeparateFrom(int) {}
void Trim() {}
#endif
}  // namespace

void LoadingMemory::GiveBack() { Trim(); }

LoadingMemory::LoadingMemory() {
    if (held++ == 0) SetSeparateFrom(Small);
}

LoadingMemory::~LoadingMemory() {
    if (--held > 0) return;
    SetSeparateFrom(Large);
    GiveBack();
}

}  // namespace Engine
