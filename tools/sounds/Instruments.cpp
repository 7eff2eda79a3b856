/*
 * Makes the notes of the music from waves and noise and mixes them into a loop. Each instrument
 * hands Play a function of time that gives one sample per call; phases, filters and random numbers
 * live outside that function and move on with each call. Desk spreads the finished notes over
 * three buses: dry, sent to the room, and pushed back by the kick. Add and KickAt may come in any
 * order, but all before Finish, which gives the dry bus away and so can run only once for a desk.
 */
#include "tools/sounds/Instruments.h"

#include <algorithm>

namespace Sounds {
namespace {

// A saw wave whose edge is rounded, so that high notes don't whistle.
class Saw {
public:
    // step is the part of a wave that passes in one sample. It has to stay below one half, or the
    // two rounded stretches in Next would overlap.
    Saw(float hertz, float start) : step(hertz / Rate), phase(start) {}

    float Next() {
        phase += step;
        if (phase >= 1) phase -= 1;
        // The correction known as polyBLEP, for the sample on either side of the jump. Right after
        // it t is 0 and edge -1, so the result is 0; right before it edge nears 1 and the result
        // nears 0 too. One step away edge is 0 and the plain saw goes on.
        float edge = 0;
        if (phase < step) {
            float t = phase / step;
            edge = t + t - t * t - 1;
        } else if (phase > 1 - step) {
            float t = (phase - 1) / step;
            edge = t * t + t + t + 1;
        }
        return 2 * phase - 1 - edge;
    }

private:
    float step, phase;
};

// Calls voice exactly once per sample, in order of time. The instruments rely on that, since their
// phases and filters advance with each call.
template <class Voice>
Samples Play(float seconds, Voice voice) {
    Samples note(Count(seconds));
    for (size_t i = 0; i < note.size(); ++i) note[i] = voice(static_cast<float>(i) / Rate);
    return note;
}

// Takes turns, not radians. Whole turns are dropped first: 1.25 gives the same as 0.25.
float Sine(float turns) { return std::sin(Turn * (turns - std::floor(turns))); }

}  // namespace

Samples Pad(const Note& note, uint32_t seed) {
    Chance chance(seed);
    std::vector<Saw> strings;
    // Slightly different pitches beat against each other: at 440 Hz the highest is about 2.8 Hz
    // sharp. Random starts keep the five from moving in step.
    for (float detune : {-0.0058f, -0.0021f, 0.0f, 0.0026f, 0.0063f})
        strings.emplace_back(note.hertz * (1 + detune + 0.0008f * chance.Noise()), chance.Next());
    Filter veil, veil2;
    float length = note.seconds + 1.4f, breath = chance.Next();
    int count = 0;
    return Play(length, [&](float time) {
        // The filters are tuned anew only every 32 samples, to save work. count starts at 0, so
        // they are tuned before the first sample passes through.
        if (count++ % 32 == 0) {
            float open =
                (950 + 1.6f * note.hertz) * (1 + 0.35f * Sine(0.13f * time + breath)) * (0.6f + 0.4f * note.strength);
            veil.Set(open, 0.6f);
            veil2.Set(1.6f * open, 0.6f);
        }
        float sum = 0;
        for (Saw& string : strings) sum += string.Next();
        return 0.3f * veil2.Low(veil.Low(sum)) * Swell(time, length, 0.7f, 1.5f) * note.strength;
    });
}

Samples Keys(const Note& note, uint32_t) {
    // Low notes ring longer: 110 Hz reaches the limit of 2.2 s, 440 Hz gives 0.68 s and 880 Hz is
    // held at 0.5 s.
    float fall = std::clamp(300 / note.hertz, 0.5f, 2.2f), length = note.seconds + 0.5f;
    return Play(length, [&](float time) {
        // The sine bends its own phase, which adds overtones. The bend fades and grows with
        // strength, so a hard touch begins bright and then mellows.
        float body = Sine(note.hertz * time +
                          (0.08f + 0.3f * note.strength) * std::exp(-time / 0.35f) * Sine(note.hertz * time));
        float tine = 0.2f * note.strength * std::exp(-time / 0.07f) *
                     Sine(14 * note.hertz * time + 0.1f * Sine(note.hertz * time));
        // Fades the last 0.45 s to zero. Squared below, so it ends gently: halfway through, a
        // quarter is left. The tine is left out from 1000 Hz up, where 14 times the pitch reaches
        // 14000 Hz.
        float hand = std::clamp((length - time) / 0.45f, 0.f, 1.f);
        return 0.6f * note.strength * (body + (14 * note.hertz < 14000 ? tine : 0)) * Strike(time, 0.004f, fall) *
               hand * hand;
    });
}

Samples Bass(const Note& note, uint32_t) {
    // A start at half a wave is where the saw crosses zero, so the note doesn't begin with a jump.
    Saw string(note.hertz, 0.5f);
    Filter wood;
    int count = 0;
    float length = note.seconds + 0.08f;
    return Play(length, [&](float time) {
        // At full strength the filter closes from 7 times the pitch to 2 times: 385 Hz down to 110
        // Hz for a note of 55 Hz. The sine keeps the lowest tone steady meanwhile.
        if (count++ % 16 == 0) wood.Set(note.hertz * (2 + 5 * note.strength * std::exp(-time / 0.09f)), 0.8f);
        float level = Swell(time, length, 0.008f, 0.09f) * (0.55f + 0.45f * std::exp(-time / 0.5f));
        return note.strength * level * (0.75f * Sine(note.hertz * time) + 0.45f * wood.Low(string.Next()));
    });
}

Samples Pluck(const Note& note, uint32_t seed) {
    // A string as a loop of noise that loses its edge at every turn.
    Chance chance(seed);
    // The averaging of two samples below delays by half a sample, which is taken off here to keep
    // the pitch true.
    float period = Rate / note.hertz - 0.5f;
    size_t whole = static_cast<size_t>(period), place = 0;
    // The loop holds whole samples only, so an all-pass filter supplies the rest. A period of
    // 100.3 gives 100 samples, a rest of 0.3 and tune = 0.7 / 1.3, about 0.54. At least one whole
    // sample must fit, so the pitch has to stay below Rate / 1.5.
    float rest = period - static_cast<float>(whole), tune = (1 - rest) / (1 + rest), before = 0, in = 0, out = 0;
    Samples string(whole);
    Filter finger(1500 + 4500 * note.strength, 0.6f);
    for (float& sample : string) sample = finger.Low(chance.Noise());
    float length = note.seconds + 0.9f;
    // The string goes round hertz times a second, so after 2.6 s this factor alone has brought any
    // pitch down to a thousandth.
    float loss = std::pow(10.f, -3 / (note.hertz * 2.6f));
    return Play(length, [&](float time) {
        // What is read here was written one round ago. out and in still hold the previous sample's
        // values when the all-pass uses them, so in may be replaced only after out.
        float sample = string[place], soft = loss * (sample + before) / 2;
        before = sample;
        out = tune * (soft - out) + in;  // the part of a sample by which the string is longer
        in = soft;
        string[place] = out;
        place = (place + 1) % whole;
        return 1.6f * note.strength * sample * Swell(time, length, 0.001f, 0.6f);
    });
}

Samples Lead(const Note& note, uint32_t seed) {
    Chance chance(seed);
    Filter breath(2 * note.hertz, 2);
    float length = note.seconds + 0.25f, phase = 0;
    return Play(length, [&](float time) {
        // Vibrato sets in after 0.25 s and is full at 0.75 s, 0.45 percent up and down.
        float vibrato = 0.0045f * std::clamp((time - 0.25f) / 0.5f, 0.f, 1.f) * Sine(5.1f * time);
        // The phase is summed up because the pitch changes; hertz times time would make the phase
        // jump. The note starts 1.2 percent flat and slides up within a few hundredths of a
        // second.
        phase += note.hertz * (1 + vibrato - 0.012f * std::exp(-time / 0.03f)) / Rate;
        float tone = Sine(phase) + 0.3f * Sine(2 * phase) * note.strength + 0.2f * Sine(3 * phase) +
                     0.1f * Sine(5 * phase) + 0.05f * Sine(7 * phase);
        return 0.5f * note.strength * (tone + 0.12f * breath.Band(chance.Noise())) * Swell(time, length, 0.05f, 0.24f) *
               (0.7f + 0.3f * std::exp(-time / 0.6f));
    });
}

Samples Bell(const Note& note, uint32_t) {
    float fall = std::clamp(500 / note.hertz, 0.35f, 1.3f);
    return Play(note.seconds + 3 * fall, [&](float time) {
        // 3.5 times the pitch is no whole multiple, which gives the metallic overtones. The 2.005
        // below lies just off the octave and beats slowly.
        float ring = Sine(note.hertz * time +
                          0.3f * note.strength * std::exp(-time / (0.4f * fall)) * Sine(3.5f * note.hertz * time));
        return 0.5f * note.strength *
               (ring + 0.25f * Sine(2.005f * note.hertz * time) * std::exp(-time / (0.5f * fall))) *
               Strike(time, 0.002f, fall) * Swell(time, note.seconds + 3 * fall, 0.001f, 0.3f);
    });
}

Samples Brass(const Note& note, uint32_t seed) {
    Chance chance(seed);
    // Two saws a little apart: at 300 Hz they beat about once a second.
    Saw first(note.hertz * 0.9985f, chance.Next()), second(note.hertz * 1.0018f, chance.Next());
    Filter bell;
    int count = 0;
    float length = note.seconds + 0.18f;
    return Play(length, [&](float time) {
        // Brightness follows the stroke: the filter opens with it, further for a stronger note,
        // and sinks back towards 1.2 times the pitch plus 300 Hz.
        if (count++ % 16 == 0)
            bell.Set(note.hertz * (1.2f + 4.5f * note.strength * Strike(time, 0.06f, 0.5f)) + 300, 0.9f);
        return 0.4f * note.strength * bell.Low(first.Next() + second.Next()) * Swell(time, length, 0.03f, 0.17f);
    });
}

Samples Kick(const Note& note, uint32_t seed) {
    Chance chance(seed);
    Filter felt(1800, 0.7f);
    return Play(0.45f, [&](float time) {
        // The second term speeds up the phase at first: the pitch starts near 47 + 2.1 / 0.028 =
        // 122 Hz and drops to 47 Hz.
        float skin = Sine(47 * time + 2.1f * (1 - std::exp(-time / 0.028f)));
        return note.strength * (skin * Strike(time, 0.002f, 0.13f) * Swell(time, 0.45f, 0.001f, 0.1f) +
                                0.35f * felt.Low(chance.Noise()) * Strike(time, 0.001f, 0.006f));
    });
}

Samples Snare(const Note& note, uint32_t seed) {
    Chance chance(seed);
    Filter wires(2400, 0.5f), low(900, 0.7f);
    return Play(0.35f, [&](float time) {
        // The same falling pitch as in Kick, but slight: from about 200 Hz to 182 Hz.
        float skin = Sine(182 * time + 0.35f * (1 - std::exp(-time / 0.02f))) * Strike(time, 0.001f, 0.05f);
        return note.strength *
               (0.45f * skin + 0.9f * low.High(wires.Band(chance.Noise())) * Strike(time, 0.001f, 0.075f));
    });
}

Samples Hat(const Note& note, uint32_t seed) {
    Chance chance(seed);
    Filter metal(7800, 0.8f), top(12500, 0.7f);
    // Seconds count here as well as strength: one second gives a fall of 0.048 s and about 0.31 s
    // of sound.
    float fall = 0.018f + 0.03f * note.seconds;  // a long note is an open hat
    return Play(0.02f + 6 * fall, [&](float time) {
        return 0.6f * note.strength * top.Low(metal.High(chance.Noise())) * Strike(time, 0.001f, fall);
    });
}

Samples Shaker(const Note& note, uint32_t seed) {
    Chance chance(seed);
    Filter grains(5600, 1.1f);
    return Play(0.14f, [&](float time) {
        return 0.8f * note.strength * grains.Band(chance.Noise()) * Swell(time, 0.14f, 0.035f, 0.1f);
    });
}

// All three buses have the same length, as Finish walks through them with one index.
Desk::Desk(size_t length) {
    for (Stereo* bus : {&dry, &sent, &ducked}) bus->left.assign(length, 0.f), bus->right.assign(length, 0.f);
}

void Desk::Add(const Samples& sound, size_t at, float level, float side, float room, float duck) {
    // Equal power: the squares of both sides add up to level squared, so a sound keeps its
    // loudness wherever it stands. The middle gives 0.71 of the level to each side. side must stay
    // within -1 to 1 for the roots.
    float left = level * std::sqrt((1 - side) / 2), right = level * std::sqrt((1 + side) / 2);
    // duck divides the sound: 0.3 puts 70 percent on the dry bus and 30 percent on the ducked one.
    // The room's share comes on top and isn't pushed back by the kick.
    if (duck < 1) AddRound(dry.left, sound, at, left * (1 - duck)), AddRound(dry.right, sound, at, right * (1 - duck));
    if (duck > 0) AddRound(ducked.left, sound, at, left * duck), AddRound(ducked.right, sound, at, right * duck);
    if (room > 0) AddRound(sent.left, sound, at, left * room), AddRound(sent.right, sound, at, right * room);
}

Stereo Desk::Finish(float decay, float tone) {
    // open is 1 where no kick acts, and each kick adds a dip of 0.32 s. A dip near the end runs on
    // at the beginning. Dips that overlap can sum below zero, hence the limit where open is used.
    Samples open(dry.Length(), 1.f), push(Count(0.32f));
    for (size_t i = 0; i < push.size(); ++i) push[i] = -Swell(static_cast<float>(i) / Rate, 0.32f, 0.012f, 0.3f);
    for (size_t kick : kicks) AddRound(open, push, kick);

    Room hall(decay, tone);
    Filter leftFloor(140, 0.7f), rightFloor(140, 0.7f);  // a room that booms would cover the bass
    // The hall and both floor filters keep their state between the rounds, so the second begins
    // with the echo of the loop's end and the seam can't be heard as a gap.
    for (int round = 0; round < 2; ++round) {
        for (size_t i = 0; i < dry.Length(); ++i) {
            auto [left, right] = hall.Process(leftFloor.High(sent.left[i]), rightFloor.High(sent.right[i]));
            if (round == 0) continue;  // only fills the hall with the end of the loop
            dry.left[i] += ducked.left[i] * std::max(0.f, open[i]) + left;
            dry.right[i] += ducked.right[i] * std::max(0.f, open[i]) + right;
        }
    }
    return std::move(dry);
}

}  // namespace Sounds
