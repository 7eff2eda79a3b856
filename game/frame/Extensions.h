#pragma once

#include <algorithm>

#include "engine/core/List.h"
#include "engine/core/Math.h"
#include "engine/core/Random.h"
#include "engine/core/Task.h"
#include "game/Game.h"
#include "game/data/CarVisualSettings.h"
#include "game/data/DataEnums.h"
#include "game/frame/GameDateTime.h"

namespace Engine {
class Canvas;
class ScrollView;
}  // namespace Engine

// Small helpers for lists, chance, timed calls and scroll views.
namespace Game::Extensions {

// ------------------------------------------------------------------------------------------------------- chance
// One of them by chance; an empty value when there is none.
template <class T>
T GetRandom(const List<T>& list) {
    if (list.empty()) return T();
    int count = list.Count();
    return list[static_cast<size_t>(count < 100 ? Random::Range(0, 100) % count : Random::Range(0, count))];
}

template <class T>
void Swap(List<T>& list, int i, int j) {
    std::swap(list[static_cast<size_t>(i)], list[static_cast<size_t>(j)]);
}

template <class T>
void Shuffle(List<T>& list) {
    for (int i = 0; i < list.Count(); ++i) Swap(list, i, Random::Range(i, list.Count()));
}

// What the list has beyond those already picked.
template <class T>
List<T> Without(const List<T>& list, const List<T>& picked) {
    List<T> rest;
    for (const T& item : list)
        if (std::find(picked.begin(), picked.end(), item) == picked.end()) rest.push_back(item);
    return rest;
}

// That many different ones; empty values where the list has no more.
template <class T>
List<T> GetRandom(const List<T>& list, int count) {
    List<T> picked;
    for (int i = 0; i < count; ++i) {
        List<T> rest = Without(list, picked);
        Shuffle(rest);
        picked.push_back(GetRandom(rest));
    }
    return picked;
}

// Between minCount and maxCount different ones; each beyond minCount comes with a chance of one half.
template <class T>
List<T> GetRandom(const List<T>& list, int minCount, int maxCount) {
    List<T> picked = GetRandom(list, minCount);
    for (int i = minCount; i < maxCount; ++i)
        if (Random::Range(0.f, 1.f) > 0.5f) picked.push_back(GetRandom(Without(list, picked)));
    return picked;
}

// -------------------------------------------------------------------------------------------------------- lists
// The first ones; throws when there are fewer.
template <class T>
List<T> Range(const List<T>& list, int length) {
    if (length < 0 || length > list.Count()) ThrowIndex(static_cast<size_t>(length), list.size());
    return List<T>(list.begin(), list.begin() + length);
}
// Those from a place on, as far as there are any. The last but one is the latest place to start from.
template <class T>
List<T> Range(const List<T>& list, int startIndex, int length) {
    int start = std::max(0, std::min(startIndex, list.Count() - 2));
    int count = std::min(list.Count() - start, length);
    if (count < 0) ThrowIndex(static_cast<size_t>(count), list.size());
    return List<T>(list.begin() + start, list.begin() + start + count);
}
template <class Map>
typename Map::mapped_type Find(const Map& map, const typename Map::key_type& key) {  // an empty value when absent
    auto found = map.find(key);
    return found == map.end() ? typename Map::mapped_type() : found->second;
}
template <class T>
bool Contains(const List<T>& list, const T& item) {  // an empty item is never found
    return item != T() && std::find(list.begin(), list.end(), item) != list.end();
}
template <class T, class Predicate>
bool Exists(const List<T>& list, Predicate&& predicate) {
    return std::any_of(list.begin(), list.end(), predicate);
}

// -------------------------------------------------------------------------------------------------- timed calls
// One call at a time of the game's clock; none when that is not later than now. Others: Component::Invoke.
template <class C>
void Invoke(C& parent, void (C::*method)(), DateTime time) {
    TimeSpan left = time - GameDateTime::UtcNow();
    if (left > TimeSpan()) parent.Invoke(method, static_cast<float>(left.TotalSeconds()));
}

// ----------------------------------------------------------------------------------------------------------- UI
void ScrollToPosition(ScrollView& view, float position);  // 0..1 from the start of the content
Task<> ScrollToPositionNextFrame(Ref<ScrollView> view, float position);
// Elements count from 1.
Task<> ScrollToElementNextFrame(Ref<ScrollView> view, int elementIndex, int totalCount);
bool IsPointerOverUIObject(Canvas& canvas, Vector3 position);  // in pixels

// --------------------------------------------------------------------------------------------- cars on a track
CarLightMode GetCarLightMode(TimesOfDayTypes time);
float GetCarShadowTransparent(TimesOfDayTypes time);  // 0..1

}  // namespace Game::Extensions
