#include "engine/input/Keys.h"

#include <array>
#include <bitset>

#include "engine/core/Time.h"
#include "engine/input/Touches.h"

namespace Engine {

namespace {
using Set = std::bitset<static_cast<size_t>(Key::Count)>;
Set held, down, up;
std::array<int, static_cast<size_t>(Key::Count)> turns{};  // in which they went down
struct {
    Key key = Key::None;
    double time = 0;  // real seconds
} first;              // press of a key: one soon after it is the second of a double one
bool Has(const Set& set, Key key) { return key > Key::None && key < Key::Count && set[static_cast<size_t>(key)]; }
}  // namespace

bool Keys::IsHeld(Key key) { return Has(held | down, key); }
bool Keys::WentDown(Key key) { return Has(down, key); }
bool Keys::WentUp(Key key) { return Has(up, key); }
bool Keys::IsSecond(Key key) { return WentDown(key) && first.key == key && first.time < Time::Real(); }

Key Keys::LastHeld(Key one, Key other) {
    if (!IsHeld(one) || !IsHeld(other)) return IsHeld(one) ? one : IsHeld(other) ? other : Key::None;
    return turns[static_cast<size_t>(one)] > turns[static_cast<size_t>(other)] ? one : other;
}

bool Keys::AnyHeld() {
    if ((held | down).any()) return true;
    for (const Touch& touch : Touches::All())
        if (touch.phase < TouchPhase::Ended && !touch.isWheel) return true;
    return false;
}
bool Keys::AnyWentDown() {
    if (down.any()) return true;
    for (const Touch& touch : Touches::All())
        if (touch.phase == TouchPhase::Began && !touch.isWheel) return true;
    return false;
}

void Keys::NextFrame() { down.reset(), up.reset(); }

void Keys::Set(Key key, bool isDown) {
    auto place = static_cast<size_t>(key);
    if (key <= Key::None || key >= Key::Count || held[place] == isDown) return;
    held[place] = isDown;
    static int turn = 0;
    if (isDown) turns[place] = ++turn;
    if (isDown && !down[place]) {      // two within a frame are one
        constexpr double Quick = 0.3;  // real seconds, but for a picture that takes long: as for a double click
        if (first.key != key || Time::Real() - Time::RealDelta() - first.time >= Quick) first = {key, Time::Real()};
    }
    (isDown ? down : up)[place] = true;
}

void Keys::ReleaseAll() {
    up |= held;
    held.reset();
    first = {};
}

}  // namespace Engine
