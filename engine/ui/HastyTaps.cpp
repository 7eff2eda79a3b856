#include "engine/ui/HastyTaps.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/core/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"

namespace Engine {

bool Tap::IsNear(Vector2 other) const { return Distance(other, pixel) < SamePlace * Canvas::ScreenSize().x; }

double Tap::Age() const { return std::abs(Time::Real() - time) - Time::RealDelta(); }

namespace {
constexpr double Pause = 0.6;    // real seconds without a finger there; who has paused has looked
constexpr double Insisting = 4;  // real seconds; who still taps there then means it
std::array<Tap, 2> places;       // two thumbs take turns
Ref<Button> refused;             // the last one
double refusedSince = 0;         // real seconds

// A child's finger scatters by 4 mm, and a phone is 15 cm wide: so it is the middle of his taps that counts.
Tap* GoingOn(Vector2 pixel) {
    constexpr float Near = 0.07f;  // of the screen's width
    auto found = std::ranges::find_if(places, [&](Tap& middle) {
        return middle.Age() < Pause && Distance(pixel, middle.pixel) < Near * Canvas::ScreenSize().x;
    });
    return found == places.end() ? nullptr : &*found;
}
}  // namespace

bool HastyTaps::Refuses(Button* button, Vector2 pixel, bool isChosen) {
    if (refused && !refused->IsResting()) refused = nullptr;  // he has paused
    if (!button || !button->careful || button->locked) return false;
    const bool isDim = refused == button;
    if (!isDim && (isChosen || !GoingOn(pixel))) return false;
    const double now = Time::Real();
    const bool isMeant = isDim && now - refusedSince > Insisting;
    if (!isDim || isMeant) refusedSince = now;
    refused = button;
    refused->Rest(Pause);
    return !isMeant;
}

void HastyTaps::Add(Vector2 pixel) {
    constexpr float Weight = 0.3f;
    if (Tap* middle = GoingOn(pixel))
        *middle = {Lerp(middle->pixel, pixel, Weight), Time::Real()};
    else
        *std::ranges::min_element(places, {}, &Tap::time) = {pixel, Time::Real()};
    if (refused) refused->Rest(Pause);
}

void HastyTaps::Hover(Vector2 pixel) {
    if (std::ranges::none_of(places, [&](Tap& tap) { return tap.IsNear(pixel); })) Forget();
}

void HastyTaps::Forget() {
    places = {};
    if (refused) refused->Rest(0);
    refused = nullptr;
}

}  // namespace Engine
