#pragma once

#include "tools/sounds/Signal.h"

// The players of the music. Each gives one note with all of its dying away.
namespace Sounds {

struct Note {
    float hertz;
    float seconds;
    float strength = 1;  // 0 to 1; a harder touch is brighter too
};

using Instrument = Samples (*)(const Note&, uint32_t seed);

Samples Pad(const Note& note, uint32_t seed);   // many detuned strings behind a veil
Samples Keys(const Note& note, uint32_t seed);  // electric piano
Samples Bass(const Note& note, uint32_t seed);
Samples Pluck(const Note& note, uint32_t seed);  // short string
Samples Lead(const Note& note, uint32_t seed);   // round, with a late vibrato
Samples Bell(const Note& note, uint32_t seed);
Samples Brass(const Note& note, uint32_t seed);

// Drums take only strength and seed from the note.
Samples Kick(const Note& note, uint32_t seed);
Samples Snare(const Note& note, uint32_t seed);
Samples Hat(const Note& note, uint32_t seed);
Samples Shaker(const Note& note, uint32_t seed);

// Where the players meet: places in stereo, a room, and a veil that opens after every kick.
class Desk {
public:
    // A piece that loops carries what sounds past its end over to its beginning.
    explicit Desk(size_t length);

    // side: -1 left to 1 right; room: share sent to the room; duck: how much the kick pushes it back
    void Add(const Samples& sound, size_t at, float level, float side, float room, float duck = 0);
    void KickAt(size_t at) { kicks.push_back(at); }
    Stereo Finish(float decay, float tone);

private:
    Stereo dry, sent, ducked;
    std::vector<size_t> kicks;
};

}  // namespace Sounds
