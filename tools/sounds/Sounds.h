#pragma once

#include "tools/sounds/Signal.h"

namespace Sounds {

enum class Kind {
    Once,   // loudness of its loudest tenth of a second
    Loop,   // loudness of the whole; the end leads into the beginning
    Music,  // a loop in stereo
};

// One file below Sounds/. The game asks for them by these names.
struct Sound {
    const char* name;
    Kind kind;
    float loudness;  // decibels below full scale
    Stereo (*make)();
};

std::vector<Sound> CarSounds();
std::vector<Sound> InterfaceSounds();
std::vector<Sound> RaceSounds();
std::vector<Sound> Music();

}  // namespace Sounds
