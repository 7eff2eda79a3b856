#pragma once

// The squares of the pictures "decor" and "lights", in the order in which Writer::Swatch counts them.
namespace Cars {

enum Trim { Plastic, GlossBlack, Chrome, Metal, Rubber, Shadow, Cloth, Seat, Mirror, Carbon, Alloy, Gap, TrimCount };

enum Lamp {
    RearBowl,
    RearReflector,
    RearGlow,
    RearBulb,
    RearChrome,
    RearClear,
    FrontBowl = 8,
    FrontChrome,
    FrontGlow,
    FrontBulb,
    FrontAmber,
    LampCount
};

}  // namespace Cars
