#include "engine/input/WheelPinch.h"

#include <cmath>

#include "engine/core/Time.h"
#include "engine/input/Touches.h"
#include "engine/ui/Canvas.h"

namespace Engine {

namespace {

constexpr int64_t FirstFinger = -11, SecondFinger = -12;  // sources that no real finger has
constexpr float Start = 0.3f, Least = 0.05f, Most = 1;    // between the fingers, in screen heights
constexpr float SpreadOfNotch = 1.2f;                     // times as far: as many notches back undo it
constexpr float TurnOfNotch = 6;                          // degrees
constexpr float Share = 0.4f;                             // of the way that is left, done in a sixtieth of a second
constexpr float Rest = 0.03f;                             // notches that aren't worth another frame
constexpr float Longest = 4;                              // notches at once: fingers just put down have room for them

bool areDown = false;
Vector2 middle{0};
float distance = Start, angle = 0;
float spreadLeft = 0, turnLeft = 0;  // notches

float NextPart(float& left) {
    const float stays = std::pow(1 - Share, 60 * Time::RealDelta());
    const float step = Clamp(std::abs(left) * stays <= Rest ? left : left * (1 - stays), -Longest, Longest);
    left -= step;
    return step;
}

Vector2 Half() {
    float reach = distance * Canvas::ScreenSize().y / 2, radians = angle * DegreesToRadians;
    return {reach * std::cos(radians), reach * std::sin(radians)};
}

}  // namespace

void WheelPinch::Turn(Vector2 around, float notches, bool turns) {
    if (!areDown) middle = around;
    (turns ? turnLeft : spreadLeft) += notches;
}

void WheelPinch::NextFrame() {
    if (spreadLeft == 0 && turnLeft == 0) {
        if (areDown) Touches::End(FirstFinger, false), Touches::End(SecondFinger, false);
        areDown = false;
        return;
    }
    if (!areDown) {  // the first frame only puts them down
        distance = Start, angle = 0, areDown = true;
        Touches::Begin(FirstFinger, middle - Half(), true);
        Touches::Begin(SecondFinger, middle + Half(), true);
        return;
    }
    const float spread = NextPart(spreadLeft), next = distance * std::pow(SpreadOfNotch, spread);
    angle += NextPart(turnLeft) * TurnOfNotch;
    if (next < Least || next > Most) {  // no room left for the fingers: they are put down anew
        spreadLeft += spread;
        Touches::End(FirstFinger, false), Touches::End(SecondFinger, false);
        areDown = false;
        return;
    }
    distance = next;
    Touches::Move(FirstFinger, middle - Half());
    Touches::Move(SecondFinger, middle + Half());
}

void WheelPinch::Clear() { areDown = false, spreadLeft = turnLeft = 0; }

}  // namespace Engine
