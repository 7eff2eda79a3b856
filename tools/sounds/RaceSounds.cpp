#include <algorithm>

#include "tools/sounds/Instruments.h"
#include "tools/sounds/Sounds.h"

// Around a race: the coast, wind, start lights, and how it ended.
namespace Sounds {
namespace {

// Air along the car; the game raises its volume with the speed.
Stereo Wind() {
    constexpr float seconds = 5;
    Stereo wind;
    for (Samples* side : {&wind.left, &wind.right}) {
        uint32_t seed = side == &wind.left ? 130 : 140;
        Chance chance(seed);
        side->resize(Count(seconds));
        for (float& sample : *side) sample = chance.Noise();
        Filter body, whistle, floor(60, 0.7f);
        size_t i = 0;
        AroundLoop(*side, [&](float in) {
            float place = static_cast<float>(i) / static_cast<float>(side->size());
            // Whole numbers of waves in the loop: gusts without a seam.
            float gust = 0.5f * std::sin(Turn * 2 * place) + 0.3f * std::sin(Turn * (5 * place + 0.3f)) +
                         0.2f * std::sin(Turn * (9 * place + 0.7f));
            if (i % 32 == 0) {
                body.Set(520 * std::pow(1.5f, gust), 0.55f);
                whistle.Set(1650 * std::pow(1.2f, gust), 3);
            }
            i = (i + 1) % side->size();
            return floor.High((1 + 0.35f * gust) * (body.Low(in) + 0.28f * whistle.Band(in)));
        });
    }
    return wind;
}

// Where cars wait: the sea below the road, and a town that never sleeps behind it.
Stereo Coast() {
    constexpr float seconds = 24;
    struct Wave {
        float at, rise, fall, level;  // seconds; the last beside the others
    };
    constexpr Wave waves[] = {
        {0.5f, 2.6f, 1.9f, 0.9f}, {6.8f, 2.1f, 1.5f, 0.6f}, {12.1f, 3, 2.2f, 1}, {18.6f, 2.3f, 1.7f, 0.7f}};
    Stereo coast;
    for (Samples* side : {&coast.left, &coast.right}) {
        bool isRight = side == &coast.right;
        Chance chance(isRight ? 161 : 160);
        Samples surf(Count(seconds), 0.f), town(surf.size());
        for (const Wave& wave : waves) {
            // Rolls in from one side, breaks, and runs out over the stones in a hiss.
            Filter roll, stones(3400, 0.6f);
            Samples one(Count(wave.rise + 5 * wave.fall));
            float late = isRight ? 0.35f : 0;
            for (size_t i = 0; i < one.size(); ++i) {
                float time = static_cast<float>(i) / Rate - late, swell = std::clamp(time / wave.rise, 0.f, 1.f);
                float level = time < wave.rise ? swell * swell : std::exp((wave.rise - time) / wave.fall);
                if (i % 32 == 0) roll.Set(260 + 900 * level, 0.6f);
                float noise = chance.Noise(), run = time < wave.rise ? 0 : 1 - std::exp((wave.rise - time) / 0.5f);
                one[i] = level * (roll.Low(noise) + 0.3f * run * stones.Band(noise));
            }
            AddRound(surf, one, Count(wave.at), wave.level);
        }
        for (float& sample : town) sample = chance.Noise();
        Filter streets(110, 0.9f), hum(420, 0.5f), floor(50, 0.7f);
        size_t i = 0;
        AroundLoop(town, [&](float in) {
            float place = static_cast<float>(i) / static_cast<float>(town.size());
            i = (i + 1) % town.size();
            float passing = 1 + 0.4f * std::sin(Turn * (3 * place + (isRight ? 0.25f : 0)));
            return floor.High(passing * (1.6f * streets.Band(in) + 0.12f * hum.Band(in)));
        });
        AddRound(surf, town, 0, 0.35f);
        *side = surf;
    }
    return coast;
}

Samples Signal(float hertz, float seconds) {
    Samples signal(Count(seconds));
    for (size_t i = 0; i < signal.size(); ++i) {
        float time = static_cast<float>(i) / Rate;
        float tone = std::sin(Turn * hertz * time) + 0.3f * std::sin(Turn * 2 * hertz * time) +
                     0.12f * std::sin(Turn * 3 * hertz * time);
        signal[i] = tone * Swell(time, seconds, 0.004f, 0.6f * seconds);
    }
    return signal;
}

Stereo RedLight() { return {Signal(440, 0.28f), {}}; }
Stereo GreenLight() { return {Signal(880, 0.9f), {}}; }

struct JingleNote {
    float beat, midi, beats, strength;
};

Stereo Jingle(float tempo, float seconds, Instrument instrument, std::initializer_list<JingleNote> notes,
              std::initializer_list<float> drums) {
    Desk desk(Count(seconds));
    uint32_t seed = 150;
    float beat = 60 / tempo;
    for (const JingleNote& note : notes) {
        float hertz = 440 * std::pow(2.f, (note.midi - 69) / 12), side = ++seed % 2 ? 0.3f : -0.3f;
        size_t at = Count(note.beat * beat);
        desk.Add(instrument({hertz, note.beats * beat, note.strength}, seed), at, 0.5f, side, 0.1f);
        desk.Add(Bell({2 * hertz, note.beats * beat, 0.5f * note.strength}, seed), at, 0.2f, -side, 0.12f);
    }
    for (float at : drums) {
        desk.Add(Kick({0, 0, 1}, ++seed), Count(at * beat), 0.8f, 0, 0.05f);
        desk.Add(Snare({0, 0, 0.6f}, seed), Count(at * beat), 0.4f, 0.1f, 0.12f);
    }
    Stereo jingle = desk.Finish(1.3f, 5000);
    FadeOut(jingle, 0.5f);
    return jingle;
}

// Up through D major to a wide chord, which rings away.
Stereo Won() {
    Stereo won = Jingle(132, 4.2f, Brass,
                        {{0, 62, 0.4f, 0.8f},
                         {0.5f, 66, 0.4f, 0.8f},
                         {1, 69, 0.4f, 0.85f},
                         {1.5f, 74, 0.9f, 0.95f},
                         {2.5f, 71, 0.4f, 0.8f},
                         {3, 73, 0.4f, 0.85f},
                         {3.5f, 50, 5.7f, 0.8f},
                         {3.5f, 62, 5.7f, 0.7f},
                         {3.5f, 66, 5.7f, 0.7f},
                         {3.5f, 69, 5.7f, 0.75f},
                         {3.5f, 74, 5.7f, 0.95f},
                         {3.5f, 78, 5.7f, 0.6f}},
                        {0, 1.5f, 3.5f});
    FadeOut(won, 1.8f);
    return won;
}

// Down to a chord that stays open: there is another race.
Stereo Lost() {
    return Jingle(96, 4.2f, Keys,
                  {{0, 78, 0.9f, 0.7f},
                   {0, 59, 1.9f, 0.6f},
                   {1, 76, 0.9f, 0.65f},
                   {2, 71, 0.9f, 0.65f},
                   {2, 55, 3, 0.6f},
                   {3, 62, 2.6f, 0.55f},
                   {3, 66, 2.6f, 0.5f},
                   {3, 69, 2.6f, 0.6f}},
                  {});
}

}  // namespace

std::vector<Sound> RaceSounds() {
    return {
        {"wind", Kind::Loop, -24, Wind},
        {"surround1", Kind::Loop, -27, Coast},
        {"launch_wait", Kind::Once, -20, RedLight},
        {"launch_start", Kind::Once, -18, GreenLight},
        {"jingle_win", Kind::Once, -15, Won},
        {"jingle_loose", Kind::Once, -18, Lost},
    };
}

}  // namespace Sounds
