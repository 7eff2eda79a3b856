#include "game/ui/DetectTouchMovement.h"

#include <cmath>

#include "engine/input/Touches.h"

namespace Game {

void DetectTouchMovement::Calculate() {
    pinchDistance = pinchDistanceDelta = turnAngle = turnAngleDelta = 0;
    const auto& touches = Touches::All();
    if (touches.Count() != 2) return;
    const Touch &a = touches[0], &b = touches[1];
    // Where pictures take long, a tap and the drag after it lie in the same one: that is one finger, not two.
    auto isNew = [](const Touch& touch) { return touch.phase == TouchPhase::Began; };
    auto isGone = [](const Touch& touch) { return touch.phase >= TouchPhase::Ended && touch.delta == Vector2(0); };
    if (isGone(a) || isGone(b) || ((isNew(a) || isNew(b)) && Touches::Held() < 2)) return;

    Vector2 now = b.position - a.position, before = now - (b.delta - a.delta);
    if (float by = Length(now) - Length(before); by != 0) {
        pinchDistance = Length(now);
        pinchDistanceDelta = by;
    }
    auto direction = [](Vector2 way) { return Repeat(std::atan2(way.y, way.x) * RadiansToDegrees, 360); };
    if (float by = DeltaAngle(direction(before), direction(now)); by != 0) {
        turnAngle = direction(now);
        turnAngleDelta = by * Pi / 2;
    }
}

Vector2 DetectTouchMovement::Place() {
    const auto& touches = Touches::All();
    return touches[0].isWheel ? (touches[0].position + touches[1].position) / 2.f : touches[0].position;
}

float DetectTouchMovement::PinchFactor() {
    float before = pinchDistance - pinchDistanceDelta;
    return pinchDistance > 0 && before > 0 ? pinchDistance / before : 1;
}

}  // namespace Game
