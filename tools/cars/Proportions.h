#pragma once

#include "tools/common/Keys.h"

// The numbers that make a car's shape: metres, heights above the ground, angles in degrees. Widths are shares of the
// full half width.
namespace Cars {

struct Proportions {
    float length, width, height, wheelbase, frontOverhang, clearance;
    float tyreFront, tyreRear, tyreWidthFront, tyreWidthRear;  // radius, width
    float nose, hood, cowl, deck, tail;                        // heights along the centre line, front to rear
    float fender, belt, haunch;                                // heights along the shoulder
    float creaseFront, creaseRear, creaseRound;                // heights of the edge along the flank; its rounding
    float leanAbove, leanBelow;                                // how far the flank leans in above and below it
    float widthNose, widthMiddle, widthRear, widthTail;
    float sweepFront, sweepRear;           // how far the corners lie behind the middle of nose and tail
    float tip, rakeFront, chin, rakeRear;  // height of the foremost point; how fast it falls back above and below
    float noseRound;                       // rounding between nose and hood
    float ducktail;                        // how far the last 30 cm of the deck rise
    float cowlSet, deckSet;                // from the front axle and from the tail to the cabin
    float windscreenAngle, rearAngle;      // above the horizontal
    float roofPeak, roofCurve;             // z of the highest point; fall per square metre
    float cabinLean, cabinWidth, cabinRound, rearRound;
};

READ_NEEDED_KEYS(Proportions, length, width, height, wheelbase, frontOverhang, clearance, tyreFront, tyreRear,
                 tyreWidthFront, tyreWidthRear, nose, hood, cowl, deck, tail, fender, belt, haunch, creaseFront,
                 creaseRear, creaseRound, leanAbove, leanBelow, widthNose, widthMiddle, widthRear, widthTail,
                 sweepFront, sweepRear, tip, rakeFront, chin, rakeRear, noseRound, ducktail, cowlSet, deckSet,
                 windscreenAngle, rearAngle, roofPeak, roofCurve, cabinLean, cabinWidth, cabinRound, rearRound)

}  // namespace Cars
