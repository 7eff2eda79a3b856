#include "tools/sounds/Score.h"

#include <algorithm>
#include <map>
#include <sstream>
#include <stdexcept>

namespace Sounds {
namespace {

float Hertz(int midi) { return 440 * std::pow(2.f, static_cast<float>(midi - 69) / 12); }

// "f#" at the start of a text, as steps above c; moves the place behind it.
int ReadPitch(const std::string& text, size_t& place) {
    constexpr int steps[] = {9, 11, 0, 2, 4, 5, 7};  // a to g
    char letter = static_cast<char>(std::tolower(text.at(place++)));
    if (letter < 'a' || letter > 'g') throw std::runtime_error("no note is called " + text);
    int pitch = steps[letter - 'a'];
    if (place < text.size() && text[place] == '#') ++place, ++pitch;
    if (place < text.size() && text[place] == 'b') ++place, --pitch;
    return (pitch + 12) % 12;
}

struct Chord {
    int root;
    std::vector<int> tones;  // steps above c, without the root: the bass has it

    // The tones as near to a middle as they go: one chord then flows into the next.
    std::vector<int> Around(int middle) const {
        std::vector<int> notes;
        for (int tone : tones) notes.push_back(middle - 6 + ((tone - middle + 6) % 12 + 12) % 12);
        std::sort(notes.begin(), notes.end());
        return notes;
    }
};

Chord ReadChord(const std::string& text) {
    static const std::map<std::string, std::vector<int>> kinds = {
        {"maj9", {4, 7, 11, 14}}, {"maj7", {4, 7, 11}},     {"m9", {3, 7, 10, 14}},
        {"m7", {3, 7, 10}},       {"m11", {3, 10, 14, 17}}, {"69", {4, 7, 9, 14}},
        {"add9", {4, 7, 14}},     {"9", {4, 7, 10, 14}},    {"9sus", {5, 7, 10, 14}}};
    size_t place = 0;
    Chord chord = {ReadPitch(text, place), {}};
    auto kind = kinds.find(text.substr(place));
    if (kind == kinds.end()) throw std::runtime_error("no chord is called " + text);
    for (int step : kind->second) chord.tones.push_back((chord.root + step) % 12);
    return chord;
}

std::vector<std::string> Words(std::string line) {
    std::replace(line.begin(), line.end(), '|', ' ');
    std::vector<std::string> words;
    std::istringstream in(line);
    for (std::string word; in >> word;) words.push_back(word);
    return words;
}

std::string Steps(const char* line) {
    std::string steps;
    for (const char* c = line; *c; ++c)
        if (*c != ' ' && *c != '|') steps += *c;
    return steps;
}

float Strength(char sign) { return sign == 'X' ? 1.f : sign == 'x' ? 0.75f : sign == 'o' ? 0.42f : 0.f; }

class Band {
public:
    explicit Band(const Piece& piece)
        : piece(piece), sixteenth(15 / piece.tempo), desk(Count(static_cast<float>(Bars(piece)) * 16 * sixteenth)) {}

    Stereo Play() {
        for (const Section& section : piece.sections) {
            std::vector<Chord> chords;
            for (const std::string& word : Words(section.chords)) chords.push_back(ReadChord(word));
            Melody(section.melody, piece.lead, 0.34f, 0.12f, 0.2f);
            Melody(section.answer, Bell, 0.22f, -0.45f, 0.3f);
            for (size_t i = 0; i < chords.size(); ++i, ++bar) {
                Strings(section, chords, i);
                Comp(section, chords[i]);
                BassLine(section, chords[i]);
                Arpeggio(section, chords[i]);
                Drums(section);
            }
        }
        Stereo played = desk.Finish(piece.decay, 6500);
        for (Samples* side : {&played.left, &played.right}) {  // brighter, as if it were in the same room
            Filter treble(2500, 0.7f);
            AroundLoop(*side, [&](float in) { return in + 0.9f * treble.High(in); });
        }
        return played;
    }

private:
    static size_t Bars(const Piece& piece) {
        size_t bars = 0;
        for (const Section& section : piece.sections) bars += Words(section.chords).size();
        return bars;
    }

    // The loop begins just before its first beat, which covers the little that packing changes at the seam.
    size_t At(size_t step) {
        float late = step % 2 ? piece.swing : 0;
        return Count(0.002f + (static_cast<float>(bar * 16 + step) + late) * sixteenth + 0.003f * chance.Next());
    }
    float Touch(float strength) { return strength * chance.Between(0.88f, 1); }

    // Chords that stay for several bars are held, not struck again.
    void Strings(const Section& section, const std::vector<Chord>& chords, size_t i) {
        auto same = [&](size_t a, size_t b) {
            return chords[a].root == chords[b].root && chords[a].tones == chords[b].tones;
        };
        if (section.pad <= 0 || (i > 0 && same(i, i - 1))) return;
        size_t bars = 1;
        while (i + bars < chords.size() && same(i, i + bars)) ++bars;
        for (int midi : chords[i].Around(64)) {
            for (float side : {-0.8f, 0.8f})
                desk.Add(Pad({Hertz(midi), static_cast<float>(bars) * 16 * sixteenth, 0.8f}, ++seed), At(0),
                         0.125f * section.pad, side, 0.1f, 0.6f);
        }
    }

    void Comp(const Section& section, const Chord& chord) {
        std::string steps = Steps(section.comp);
        for (size_t i = 0; i < steps.size(); ++i) {
            float strength = Strength(steps[i]), side = -0.35f;
            if (strength == 0) continue;
            size_t end = i + 1;
            while (end < steps.size() && steps[end] == '-') ++end;
            for (int midi : chord.Around(67)) {
                desk.Add(Keys({Hertz(midi), static_cast<float>(end - i) * 2 * sixteenth, Touch(strength)}, ++seed),
                         At(2 * i), 0.17f, side, 0.08f, 0.2f);
                side += 0.22f;
            }
        }
    }

    void BassLine(const Section& section, const Chord& chord) {
        std::string steps = Steps(section.bass);
        int root = 33 + ((chord.root - 33) % 12 + 12) % 12;  // a1 to g#2
        for (size_t i = 0; i < steps.size(); ++i) {
            if (steps[i] == '-' || steps[i] == '.') continue;
            size_t end = i + 1;
            while (end < steps.size() && steps[end] == '-') ++end;
            int midi = steps[i] == '5' ? root + 7 : steps[i] == '8' ? root + 12 : root;
            desk.Add(Bass({Hertz(midi), (static_cast<float>(end - i) * 2 - 0.3f) * sixteenth, Touch(0.8f)}, ++seed),
                     At(2 * i), 0.23f, 0, 0, 0.35f);
        }
    }

    void Arpeggio(const Section& section, const Chord& chord) {
        std::string steps = Steps(section.arpeggio);
        std::vector<int> notes = chord.Around(69);
        for (size_t i = 0; i < steps.size(); ++i) {
            if (steps[i] < '1' || steps[i] > '9') continue;
            size_t count = static_cast<size_t>(steps[i] - '1');
            int midi = notes[count % notes.size()] + 12 * static_cast<int>(count / notes.size());
            float side = 0.55f * std::sin(Turn * static_cast<float>(i) / 6);
            desk.Add(piece.picker({Hertz(midi), 1.5f * sixteenth, Touch(i % 4 == 0 ? 0.75f : 0.5f)}, ++seed), At(i),
                     0.24f, side, 0.16f, 0.25f);
            // The echo comes three sixteenths later from the other side.
            desk.Add(piece.picker({Hertz(midi), sixteenth, 0.3f}, seed), At(i + 3), 0.1f, -side, 0.2f, 0.25f);
        }
    }

    void Melody(const char* line, Instrument instrument, float level, float side, float room) {
        std::vector<std::string> steps = Words(line);
        for (size_t i = 0; i < steps.size(); ++i) {
            if (steps[i] == "-" || steps[i] == ".") continue;
            size_t end = i + 1, place = 0;
            while (end < steps.size() && steps[end] == "-") ++end;
            int pitch = ReadPitch(steps[i], place), midi = 12 * (std::stoi(steps[i].substr(place)) + 1) + pitch;
            Note note = {Hertz(midi), static_cast<float>(end - i) * 2 * sixteenth * 0.94f,
                         Touch(i % 8 == 0 ? 0.8f : 0.68f)};
            Samples sound = instrument(note, ++seed);
            desk.Add(sound, At(2 * i), level, side, room, 0.1f);
            desk.Add(sound, At(2 * i + 6), 0.16f * level, -0.7f, room, 0.1f);
            desk.Add(sound, At(2 * i + 12), 0.07f * level, 0.7f, room, 0.1f);
        }
    }

    void Drums(const Section& section) {
        struct {
            const char* line;
            Instrument drum;
            float level, side, room;
        } const kit[] = {{section.kick, Kick, 0.42f, 0, 0.01f},
                         {section.snare, Snare, 0.4f, 0.06f, 0.1f},
                         {section.hat, Hat, 0.34f, 0.3f, 0.03f},
                         {section.shaker, Shaker, 0.24f, -0.4f, 0.05f}};
        for (auto& part : kit) {
            std::string steps = Steps(part.line);
            for (size_t i = 0; i < steps.size(); ++i) {
                float strength = Strength(steps[i]);
                if (strength == 0) continue;
                size_t at = At(i);
                desk.Add(part.drum({0, 0, Touch(strength)}, ++seed), at, part.level, part.side, part.room);
                if (part.drum == Kick) desk.KickAt(at);
            }
        }
    }

    const Piece& piece;
    float sixteenth;
    Desk desk;
    Chance chance{7};
    size_t bar = 0;
    uint32_t seed = 1000;
};

}  // namespace

Stereo Perform(const Piece& piece) { return Band(piece).Play(); }

}  // namespace Sounds
