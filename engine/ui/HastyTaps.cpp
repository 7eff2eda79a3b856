#include "engine/ui/HastyTaps.h"

#include <algorithm>
#include <array>

#include "engine/core/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"

namespace Engine {

bool Tap::IsNear(Vector2 other) const { return Distance(other, pixel) < SamePlace * Canvas::ScreenSize().x; }

double Tap::Age() const { return Time::Real() - Time::RealDelta() - time; }

namespace {
constexpr double Pause = 0.6;  // real seconds without a finger; who has paused has looked
std::array<Tap, 2> taps;       // the last one, and the one before: two thumbs take turns
Ref<Button> refused;           // the last one

// Whether he taps on where he has pressed something else, or nothing. A child's finger scatters by 4 mm, and a phone is
// 15 cm wide.
bool IsUnread(Vector2 pixel) {
    constexpr float Near = 0.07f;  // of the screen's width
    if (taps[0].Age() > Pause) return false;
    for (const Tap& tap : taps)
        if (tap.Age() < 2 * Pause && Distance(pixel, tap.pixel) < Near * Canvas::ScreenSize().x)
            return !tap.widget || !IsOver(tap.pixel, *tap.widget);
    return false;
}
}  // namespace

bool HastyTaps::Refuses(Button* button, Vector2 pixel) {
    if (refused && !refused->IsResting()) refused = nullptr;  // he has paused
    if (!button || !button->careful || button->locked) return false;
    if (!(refused == button) && !IsUnread(pixel)) return false;
    refused = button;
    refused->Rest(Pause);
    return true;
}

void HastyTaps::Add(const Tap& tap) {
    taps = {tap, taps[0]};
    if (refused) refused->Rest(Pause);
}

void HastyTaps::Hover(Vector2 pixel) {
    if (std::ranges::none_of(taps, [&](const Tap& tap) { return tap.IsNear(pixel); })) Forget();
}

void HastyTaps::Forget() {
    taps = {};
    if (refused) refused->Rest(0);
    refused = nullptr;
}

}  // namespace Engine
