#pragma once

#include "engine/core/List.h"
#include "engine/core/Random.h"

namespace Game::Extensions {

// One of them by chance; an empty value when there is none.
template <class T>
T GetRandom(const Engine::List<T>& list) {
    if (list.empty()) return T();
    int count = list.Count();
    return list[count < 100 ? Engine::Random::Range(0, 100) % count : Engine::Random::Range(0, count)];
}

}  // namespace Game::Extensions
