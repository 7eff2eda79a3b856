#include <algorithm>

#include "tools/sounds/Sounds.h"

// What a car makes itself heard with. The game places these sounds in space, so they have one channel; the pitch of
// the engine loops follows the gear and the speed (0.3 to 1.8 of what is made here).
namespace Sounds {
namespace {

// A slow wave without a seam: place runs from 0 to 1 round the loop; -1 to 1.
float Drift(float place, uint32_t seed) {
    Chance chance(seed);
    float sum = 0;
    for (int wave = 1; wave <= 6; ++wave) sum += std::sin(Turn * (wave * place + chance.Next())) / 2.5f;
    return std::clamp(sum, -1.f, 1.f);
}

Samples Noise(float seconds, uint32_t seed) {
    Chance chance(seed);
    Samples noise(Count(seconds));
    for (float& sample : noise) sample = chance.Noise();
    return noise;
}

void Shape(Samples& loop, Filter filter, float (Filter::*output)(float)) {
    AroundLoop(loop, [&](float in) { return (filter.*output)(in); });
}

struct EngineVoice {
    float rpm;
    int cycles;      // of two turns each; all cylinders fire once in a cycle
    float width;     // of a pulse, in quarter turns of the crank
    float unsteady;  // how much one firing differs from the next
    float rasp;      // share of hissing gas
    float tone;      // hertz above which the exhaust swallows
};

// Gas that leaves one side of the engine: a pulse for each firing, sent back and forth in its pipe.
Samples Bank(const EngineVoice& voice, size_t length, bool right) {
    // A V8 with its cranks at right angles fires left, right, right, left, right, left, left, right. The uneven beat
    // of each side is its growl.
    constexpr bool side[8] = {false, true, true, false, true, false, false, true};
    constexpr float strength[8] = {1.1f, 0.75f, 1.15f, 0.9f, 1.25f, 0.7f, 1.05f, 0.85f};
    // The way from each cylinder to the common pipe, in quarter turns.
    constexpr float way[8] = {0, 0.16f, 0.05f, 0.02f, 0.2f, 0.1f, 0.13f, 0.07f};
    Chance chance(right ? 21 : 20);
    Samples gas(length, 0.f), pulse;
    int firings = voice.cycles * 8;
    float interval = static_cast<float>(length) / static_cast<float>(firings);
    Filter hiss(2600, 0.6f);
    for (int firing = 0; firing < firings; ++firing) {
        if (side[firing % 8] != right) continue;
        float size = strength[firing % 8] * (1 + voice.unsteady * chance.Noise());
        // No engine turns quite evenly: the firings come a little early and late, all round the loop.
        float wander = 0.9f * Drift(static_cast<float>(firing) / static_cast<float>(firings), 22);
        float start = interval * (static_cast<float>(firing) + 2 + way[firing % 8] + wander +
                                  0.1f * voice.unsteady * chance.Noise());
        size_t first = static_cast<size_t>(std::ceil(start));
        pulse.assign(static_cast<size_t>(interval * 6), 0.f);
        for (size_t i = 0; i < pulse.size(); ++i) {
            float turn = (static_cast<float>(first + i) - start) / interval / voice.width;
            float push = Strike(turn, 0.12f, 0.4f) - 0.5f * Strike(turn - 0.6f, 0.5f, 0.6f);
            pulse[i] = size * (push + voice.rasp * hiss.Band(chance.Noise()) * Strike(turn, 0.1f, 0.8f));
        }
        AddRound(gas, pulse, first);
    }

    Samples pipe(Count(right ? 0.0042f : 0.0047f), 0.f);
    size_t place = 0;
    Filter wall(2600, 0.6f);
    AroundLoop(gas, [&](float in) {
        float out = in - 0.45f * wall.Low(pipe[place]);
        pipe[place] = out;
        place = (place + 1) % pipe.size();
        return out;
    });
    return gas;
}

Stereo Engine(const EngineVoice& voice) {
    size_t length = Count(static_cast<float>(voice.cycles) * 120 / voice.rpm);
    Samples engine = Bank(voice, length, false);
    AddRound(engine, Bank(voice, length, true), 0, 0.5f);

    // What leaves the pipe is heard by its change, so the high part grows; the body of the car answers at its own
    // pitches.
    Filter chest(150, 1.1f), mouth(900, 0.8f);
    float before = 0;
    AroundLoop(engine, [&](float in) {
        float change = in - 0.88f * before;
        before = in;
        return change + 0.3f * chest.Band(in) + 0.25f * mouth.Band(in);
    });
    // Driven against its silencer: the loud moments flatten and grow overtones.
    float drive = 1.3f / Decibels(Loudness({engine, {}}, true));
    Filter silencer(voice.tone, 0.6f), rest(45, 0.7f);
    AroundLoop(engine, [&](float in) { return rest.High(silencer.Low(std::tanh(drive * in))); });
    return {engine, {}};
}

Stereo Idle() { return Engine({780, 20, 0.12f, 0.2f, 0.35f, 3200}); }
Stereo Launch() { return Engine({4000, 90, 0.4f, 0.12f, 0.35f, 5200}); }
Stereo Racing() { return Engine({4200, 252, 0.42f, 0.14f, 0.4f, 7000}); }

// Rubber that sticks and slips: a few unsteady tones close to each other in a hiss.
Stereo Squeal() {
    constexpr float seconds = 3;
    Samples noise = Noise(seconds, 31), squeal(noise.size(), 0.f);
    constexpr struct {
        float hertz, sharpness, level;
    } tones[] = {{620, 9, 1}, {900, 11, 0.8f}, {1310, 12, 0.4f}, {2050, 12, 0.15f}, {2900, 12, 0.06f}};
    uint32_t seed = 40;
    for (auto& tone : tones) {
        Samples part = noise;
        Filter rubber;
        size_t i = 0;
        ++seed;
        AroundLoop(part, [&](float in) {
            if (i % 32 == 0) {
                float place = static_cast<float>(i) / static_cast<float>(part.size());
                rubber.Set(tone.hertz * (1 + 0.035f * Drift(place, 39) + 0.012f * Drift(place, seed)), tone.sharpness);
            }
            i = (i + 1) % part.size();
            return rubber.Band(in);
        });
        AddRound(squeal, part, 0, 5 * tone.level);
    }
    Samples hiss = noise;
    Shape(hiss, Filter(1700, 0.8f), &Filter::Band);
    AddRound(squeal, hiss, 0, 0.45f);
    for (float& sample : squeal) sample = std::tanh(sample);
    return {squeal, {}};
}

Stereo Gear() {
    Chance chance(51);
    Filter thump(170, 2), metal(2350, 9), metal2(3700, 12), air(2300, 0.7f);
    Samples gear(Count(0.42f));
    for (size_t i = 0; i < gear.size(); ++i) {
        float time = static_cast<float>(i) / Rate, noise = chance.Noise();
        float clack = Strike(time, 0.001f, 0.006f) + 0.7f * Strike(time - 0.045f, 0.001f, 0.008f);
        gear[i] = 5 * thump.Band(noise * clack) + 0.6f * metal.Band(noise * clack) +
                  0.35f * metal2.Band(noise * clack) +
                  0.2f * air.Band(noise) * Swell(time - 0.05f, 0.34f, 0.03f, 0.28f);
    }
    return {gear, {}};
}

// A blow, bending metal, and bits that fall.
Stereo Crash() {
    Chance chance(61);
    Samples crash(Count(1.3f), 0.f);
    Filter blow(900, 0.6f), body(120, 1.5f);
    for (size_t i = 0; i < crash.size(); ++i) {
        float time = static_cast<float>(i) / Rate, noise = chance.Noise();
        crash[i] = 1.5f * blow.Low(noise) * Strike(time, 0.001f, 0.2f) +
                   6 * body.Band(noise) * Strike(time, 0.002f, 0.28f) +
                   0.9f * std::sin(Turn * (70 * time + 4 * (1 - std::exp(-time * 18)))) * Strike(time, 0.002f, 0.12f);
    }
    for (int bit = 0; bit < 46; ++bit) {
        float start = bit < 14 ? chance.Between(0, 0.04f) : 0.04f + 0.9f * chance.Next() * chance.Next();
        float hertz = chance.Between(500, 5200), fall = chance.Between(0.012f, 0.09f),
              level = 0.28f * std::exp(-2.2f * start);
        Samples ring(Count(5 * fall));
        for (size_t i = 0; i < ring.size(); ++i) {
            float time = static_cast<float>(i) / Rate;
            ring[i] = (std::sin(Turn * hertz * time) + 0.6f * std::sin(Turn * 1.53f * hertz * time)) *
                      Strike(time, 0.0005f, fall);
        }
        for (size_t i = 0, at = Count(start); i < ring.size() && at + i < crash.size(); ++i)
            crash[at + i] += level * ring[i];
    }
    for (size_t i = 0; i < crash.size(); ++i)
        crash[i] = std::tanh(2 * crash[i]) * std::min(1.f, static_cast<float>(crash.size() - i) / (0.2f * Rate));
    return {crash, {}};
}

// The gas catches fire, roars and settles.
Stereo NitroStart() {
    Chance chance(71);
    Samples nitro(Count(2.2f));
    Filter flame, hiss(5200, 0.7f), boom(75, 1);
    for (size_t i = 0; i < nitro.size(); ++i) {
        float time = static_cast<float>(i) / Rate, noise = chance.Noise();
        float roar = Swell(time, 2.2f, 0.12f, 1.7f);
        if (i % 16 == 0) flame.Set(350 + 1500 * Strike(time, 0.25f, 0.5f), 1.1f);
        float flutter = 1 + 0.25f * std::sin(Turn * 31 * time) * std::sin(Turn * 7.3f * time);
        nitro[i] =
            2.2f * flame.Band(noise) * roar * flutter + 0.35f * hiss.Band(noise) * Swell(time, 0.9f, 0.02f, 0.8f) +
            9 * boom.Band(noise) * Strike(time - 0.03f, 0.02f, 0.22f) +
            0.8f * std::sin(Turn * (52 * time + 3 * (1 - std::exp(-time * 12)))) * Strike(time - 0.02f, 0.01f, 0.2f);
    }
    return {nitro, {}};
}

}  // namespace

std::vector<Sound> CarSounds() {
    return {
        {"V8A_idle", Kind::Loop, -18, Idle},
        {"V8A_4k_on", Kind::Loop, -16, Launch},
        {"V8A_6k_on", Kind::Loop, -16, Racing},
        {"tire_squeal", Kind::Loop, -10.8, Squeal},
        {"gear", Kind::Once, -18, Gear},
        {"crash", Kind::Once, -3, Crash},
        {"nitro_start", Kind::Once, -8, NitroStart},
    };
}

}  // namespace Sounds
