#include "tools/sounds/Score.h"
#include "tools/sounds/Sounds.h"

// A loop that is heard for a long time: soft edges, room between the phrases, and a melody that comes back changed.
namespace Sounds {
namespace {

// The menu: a slow drive home, in D major.
Stereo Serene() {
    const char *comp = "x-..o-..", *bass = "r--..r5-";
    const char *kick = "X......o..x.....", *snare = "....x.......x..o", *hat = "x.o.x.o.x.o.x.oo";
    Section alone = {
        .chords = "Gmaj9 F#m7 Em9 Dmaj9 | Gmaj9 F#m7 Em9 A9sus",
        .melody =
            "b4 - - a4 f#4 - - - | a4 - - - . . c#5 e5 | d5 - - b4 g4 - f#4 - | a4 - - - - - . . |"
            "b4 - - a4 f#4 - d5 - | c#5 - - a4 - - e4 f#4 | g4 - f#4 - b4 - a4 - | e4 - - - - - . .",
        .comp = comp,
        .bass = "r-----5-",
        .shaker = "o.x.o.x.o.x.o.x.",
    };
    Section road = {
        .chords = "Bm9 Gmaj9 Dmaj9 A69 | Bm9 Gmaj9 Em9 A9sus",
        .melody =
            ". . f#5 - e5 d5 - - | b4 - d5 - - - . . | . . e5 - d5 a4 - - | c#5 - - - e5 - - - |"
            ". . f#5 - g5 f#5 d5 - | b4 - d5 - - - f#5 - | e5 - d5 - b4 - g4 - | a4 - - - b4 - - -",
        .comp = comp,
        .bass = bass,
        .kick = kick,
        .snare = snare,
        .hat = hat,
        .pad = 0.9f,
    };
    Section rest = {
        .chords = "Em9 F#m7 Gmaj9 A9sus",
        .answer = "b5 - - - - - f#5 - | a5 - - - - - . . | d6 - - - b5 - - - | a5 - - - - - . .",
        .comp = "x-------",
        .bass = "r-------",
        .shaker = "..o...o...o...o.",
        .pad = 1.1f,
    };
    Section home = {
        .chords = "Gmaj9 F#m7 Em9 Dmaj9 | Gmaj9 F#m7 Em9 A9sus",
        .melody =
            "b4 - d5 a4 f#4 - - - | a4 - c#5 - e5 - - - | d5 - e5 b4 g4 - f#4 - | a4 - - f#4 a4 d5 - - |"
            "f#5 - - d5 b4 - a4 - | c#5 - - a4 - - e4 f#4 | g4 - b4 - d5 - f#5 - | e5 - - - . . . .",
        .answer =
            ". . . . . . . . | . . . . . . . . | . . . . . . . . | . . . . . . f#6 e6 |"
            ". . . . . . . . | . . . . . . . . | . . . . . . . . | . . . . b5 - a5 -",
        .comp = comp,
        .bass = bass,
        .arpeggio = "1.3.2.4.3.5.4.2.",
        .kick = kick,
        .snare = snare,
        .hat = hat,
        .pad = 0.85f,
    };
    return Perform({82, 0.16f, Lead, Pluck, 2.4f, {alone, road, rest, home}});
}

}  // namespace

std::vector<Sound> Music() { return {{"serene", Kind::Music, -20, Serene}}; }

}  // namespace Sounds
