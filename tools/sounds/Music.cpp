#include "tools/sounds/Score.h"
#include "tools/sounds/Sounds.h"

// The three pieces. All are loops that are heard for a long time: soft edges, room between the phrases, and a
// melody that comes back changed.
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

// Before and after a race: the engine is warm, in E minor.
Stereo Surround() {
    const char *pulse = "rr8rrr8r", *steps = "1.2.3.2.4.3.2.3.";
    const char *kick = "X...x...X...x...", *clap = "....o.......x...", *hat = "..x...x...x...xo";
    Section grid = {
        .chords = "Em9 Em9 Cmaj9 Cmaj9 | Am9 Am9 Bm7 Bm7",
        .answer =
            "b5 - - - - - . . | . . . . . . . . | g5 - - - - - . . | . . . . . . e5 f#5 |"
            "g5 - - - - - . . | . . . . . . . . | f#5 - - - - - . . | . . . . d5 - e5 -",
        .bass = pulse,
        .arpeggio = steps,
        .kick = "X.......x.......",
        .shaker = "x.o.x.o.x.o.x.o.",
        .pad = 1.1f,
    };
    Section lights = {
        .chords = "Em9 Em9 Cmaj9 Cmaj9 | Gadd9 Dadd9 Am9 Bm7",
        .melody =
            "e5 - - - - - d5 b4 | - - - - . . . . | e5 - - - - - d5 g4 | - - - - . . . . |"
            "b4 - - d5 - - g5 - | f#5 - - - e5 - d5 - | c5 - - b4 - - a4 - | b4 - - - - - . .",
        .bass = pulse,
        .arpeggio = steps,
        .kick = kick,
        .snare = clap,
        .hat = hat,
    };
    Section away = {
        .chords = "Cmaj9 Dadd9 Em9 Em9 | Cmaj9 Dadd9 Am9 Bm7",
        .melody =
            "g5 - - - e5 - d5 - | f#5 - - - a5 - - - | g5 - - f#5 - - e5 - | b4 - - - . . . . |"
            "g5 - - - e5 - d5 - | f#5 - - - a5 - - f#5 | e5 - - c5 - - a4 - | d5 - - - - - . .",
        .answer = ". . . . . . . . | . . . . . . . . | . . . . . . . . | . . b5 - g5 - e5 -",
        .comp = "x..x..x.",
        .bass = pulse,
        .arpeggio = "143.2.5.341.2.5.",
        .kick = kick,
        .snare = clap,
        .hat = hat,
        .pad = 0.9f,
    };
    Section cooling = {
        .chords = "Am9 Am9 Em9 Em9 | Cmaj9 Cmaj9 Bm7 Bm7",
        .melody =
            ". . . . . . . . | c5 - - - b4 - - - | g4 - - - - - - - | . . . . . . . . |"
            ". . . . . . . . | e5 - - - d5 - - - | b4 - - - - - - - | . . . . . . . .",
        .comp = "x---....",
        .bass = "r--r--r-",
        .arpeggio = "1...3...2...4...",
        .kick = "X...............",
        .shaker = "o...o...o...o...",
        .pad = 1.1f,
    };
    return Perform({98, 0, Lead, Pluck, 1.9f, {grid, lights, away, cooling}});
}

// For screens where one stays: almost nothing happens, in F major.
Stereo Lookout() {
    Section sea = {
        .chords = "Fmaj9 Fmaj9 Dm9 Dm9 | Bbmaj9 Bbmaj9 C69 C69",
        .melody =
            "a4 - - - c5 - - - | e5 - - - - - . . | d5 - - - f5 - - - | c5 - - - - - . . |"
            "d5 - - - a4 - - - | c5 - - - - - f5 - | e5 - - - - - - - | . . . . g4 - a4 -",
        .comp = "x---o---",
        .bass = "r-------",
    };
    Section wind = {
        .chords = "Gm9 C9sus Am7 Dm9 | Gm9 C9sus Fmaj9 Fmaj9",
        .melody =
            "bb4 - - - d5 - a4 - | g4 - - - - - . . | c5 - - - e5 - g5 - | f5 - - - - - . . |"
            "bb4 - d5 - f5 - a5 - | g5 - - - d5 - - - | e5 - - - c5 - a4 - | c5 - - - - - . .",
        .comp = "x--o--o-",
        .bass = "r-----5-",
        .arpeggio = "1...2...3...2...",
        .shaker = "..o...o...o...o.",
        .pad = 0.95f,
    };
    return Perform({70, 0.1f, Bell, Pluck, 3.2f, {sea, wind}});
}

}  // namespace

std::vector<Sound> Music() {
    return {
        {"serene", Kind::Music, -20, Serene},
        {"surround1", Kind::Music, -21, Surround},
        {"lookout", Kind::Music, -22, Lookout},
    };
}

}  // namespace Sounds
