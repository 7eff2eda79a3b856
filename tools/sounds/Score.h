#pragma once

#include <string>
#include <vector>

#include "tools/sounds/Instruments.h"

// Sheet music, and the band that reads it.
namespace Sounds {

// Eight or so bars that belong together. In all lines "|" and blanks are only for the eye.
//   chords           one a bar: "Dmaj9 Em9 A9sus"
//   melody, answer   eighths: a note ("f#4"), "-" holds it, "." rests
//   kick to shaker   sixteenths of one bar, for every bar: "X" strong, "x" normal, "o" soft, "." none
//   comp             eighths of one bar, when the keys strike the chord: the same signs
//   bass             eighths of one bar: "r" root, "5" fifth, "8" octave, "-" holds, "." rests
//   arpeggio         sixteenths of one bar: "1" to "6" counts up through the notes of the chord, "." none
struct Section {
    const char* chords = "";
    const char* melody = "";
    const char* answer = "";
    const char* comp = "";
    const char* bass = "";
    const char* arpeggio = "";
    const char *kick = "", *snare = "", *hat = "", *shaker = "";
    float pad = 1;  // level of the strings
};

struct Piece {
    float tempo;        // quarters a minute
    float swing;        // how late every second sixteenth is, in sixteenths
    Instrument lead;    // plays the melody
    Instrument picker;  // plays the arpeggio
    float decay;        // of the room, seconds
    std::vector<Section> sections;
};

Stereo Perform(const Piece& piece);

}  // namespace Sounds
