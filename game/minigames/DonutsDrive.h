#pragma once

#include "game/frame/Range.h"
#include "game/rules/MinigameData.h"

namespace Game {

// Donuts as figures, without car or screen. The needle rises while the player gives gas. Inside a green range, that
// swings, it makes the car faster; and whoever keeps it there gets a wider range.
class DonutsDrive {
public:
    static constexpr float SPEED_MIN = 40, SPEED_MAX = 100;  // degrees a second; slower than that the car stands
    static constexpr float TACHOMETER_ANGLE_MIN = 30, TACHOMETER_ANGLE_MAX = 300;
    enum class End { None, TooLittleGas, TooMuchGas, LetGo };

    DonutsDrive() = default;
    // `sectorSpeed`: how fast the green range swings. At 1 it takes four seconds from one end to the other.
    DonutsDrive(DonutsType type, float sectorSpeed);

    float speed = 0;  // of the turn; in a figure eight of the way through it
    float tachometerAngle = 0;
    float distance = 2.5f;     // metres from the point
    bool dontFailed = false;   // it goes on at the least speed in place of being over
    Range speedRangeIncrease;  // where the needle makes it faster
    Range speedRangeStable() const { return {speedRangeIncrease.min * 0.9f, speedRangeIncrease.max * 1.1f}; }
    bool IsFaster() const;            // right now
    float Needle(float share) const;  // so far into the green range
    Range Distances() const { return {least, most}; }

    // The needle and its range go on with every frame, the speed with every fixed step.
    void MoveNeedle(bool isHeld, float seconds);
    void SwingRange();
    End ChangeSpeed(float seconds);  // why it is over, if it is

private:
    DonutsType type = DonutsType::OnePoint;
    float sectorSpeed = 1, least = 1.5f, most = 4;
    float speedBreaking = 75;       // what a needle that is too low costs, a second
    float rangeIncreaseDelta = 15;  // half of the green range
    float changeElapsedTime = 2;    // of the swing: in its middle
    bool hasBegun = false;          // the player gave gas
    float idleTime = 0;             // since he did
};

}  // namespace Game
