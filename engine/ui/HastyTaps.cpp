#include "engine/ui/HastyTaps.h"

#include <algorithm>
#include <array>

#include "engine/core/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/PointerEvents.h"

namespace Engine {

bool Tap::IsNear(Vector2 other) const { return Distance(other, pixel) < SamePlace * Canvas::ScreenSize().x; }

double Tap::Age() const { return Time::Real() - Time::RealDelta() - time; }

namespace {
constexpr double Pause = 0.6;  // real seconds without a finger; who has paused has looked
std::array<Tap, 3> taps;       // the last ones, beginning with the latest
Ref<Button> refused;           // the last one

// The tap that a finger repeats there, if any: a child's one scatters by 4 mm, and a phone is 15 cm wide. Two thumbs
// take turns; who has pressed something new in between doesn't, but buys one thing after the other.
const Tap* Repeated(Vector2 pixel) {
    auto areNear = [](Vector2 one, Vector2 other) { return Distance(one, other) < 0.07f * Canvas::ScreenSize().x; };
    if (areNear(pixel, taps[0].pixel)) return &taps[0];
    return areNear(pixel, taps[1].pixel) && areNear(taps[0].pixel, taps[2].pixel) ? &taps[1] : nullptr;
}

// What a finger there presses, or else what it meets.
SceneObject* WhatIsAt(Vector2 pixel) {
    SceneObject* met = Canvas::AnyObjectAt(pixel);
    SceneObject* widget = NearestWith<PointerClickHandler>(met);
    return widget ? widget : met;
}

// Whether he taps on where something else was when he pressed there.
bool IsUnread(Vector2 pixel) {
    const Tap* before = Repeated(pixel);
    return before && (!before->widget || WhatIsAt(before->pixel) != before->widget);
}
}  // namespace

bool HastyTaps::Refuses(Button* button, Vector2 pixel) {
    if (taps[0].Age() > Pause) taps = {};  // he has paused
    if (refused && !refused->IsResting()) refused = nullptr;
    if (!button || !button->careful || button->locked) return false;
    if (!(refused == button) && !IsUnread(pixel)) return false;
    refused = button;
    refused->Rest(Pause);
    return true;
}

void HastyTaps::Add(Tap tap, bool wasThere) {
    // Who misses a button has seen what lies there, unless he only taps on.
    if (!tap.widget && wasThere && !IsUnread(tap.pixel)) tap.widget = WhatIsAt(tap.pixel);
    taps = {tap, taps[0], taps[1]};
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
