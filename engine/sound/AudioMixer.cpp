/*
 * Works out how loud each group of sounds is from two factors: a gain that snapshots move over
 * time and a volume in decibels that is set from outside. The state is one Mixer, read from its
 * JSON file at first use. TransitionTo sets where the gain of each group goes, Advance moves it
 * there step by step, and Gain multiplies it by the volume.
 */
#include "engine/sound/AudioMixer.h"

#include <cmath>
#include <map>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Math.h"
#include "engine/files/JsonFile.h"

namespace Engine {

namespace {

struct MixerFile {
    std::map<std::string, std::string> groups;  // with the name of the volume that the settings give them
    std::map<std::string, std::map<std::string, float>> snapshots;  // decibels by group
    TYPE(MixerFile)
};
FIELDS(MixerFile, groups, snapshots)

float ToGain(float decibels) { return decibels <= -80 ? 0 : std::pow(10.f, std::min(decibels, 0.f) / 20); }

bool isBroken = false;  // without its file all is silent, and any name will do

template <class Map>
auto& At(Map& map, std::string_view name, const char* what) {
    // Adds a default entry for an unknown name, so callers go on without an exception.
    if (isBroken) return map[std::string(name)];
    auto found = map.find(std::string(name));
    if (found == map.end())
        throw RangeError("the mixer has no " + std::string(what) + " \"" + std::string(name) + "\"");
    return found->second;
}

struct Mixer {
    struct Group {
        std::string parameter;
        float gain = 1, from = 1, to = 1;
    };
    MixerFile file;
    std::map<std::string, Group> groups;
    std::map<std::string, float> volumes;
    float passed = 0, length = 0;

    Mixer() {
        try {
            file = ReadJsonFile<MixerFile>("Mixer");
            for (auto& [name, parameter] : file.groups) groups[name].parameter = parameter, volumes[parameter] = 0;
            // Looked up just to throw on a level for an unlisted group, which TransitionTo would
            // skip in silence.
            for (auto& [snapshot, levels] : file.snapshots)
                for (auto& [group, level] : levels) At(groups, group, "group");
        } catch (const Error& error) {
            Log::Error(std::string("no sound without a good Mixer.json: ") + error.what());
            isBroken = true;
        }
    }

    void Advance(float seconds) {
        passed = std::min(passed + seconds, length);
        // A length of 0 counts as finished, which also avoids dividing by it.
        float part = length > 0 ? passed / length : 1;
        for (auto& [name, group] : groups) group.gain = Lerp(group.from, group.to, part);
    }
};
Mixer& TheMixer() {
    static Mixer mixer;
    return mixer;
}

}  // namespace

void AudioMixer::TransitionTo(std::string_view snapshot, float seconds) {
    Mixer& mixer = TheMixer();
    auto& levels = At(mixer.file.snapshots, snapshot, "snapshot");
    for (auto& [name, group] : mixer.groups) {
        auto level = levels.find(name);
        // Starts from the gain of this moment, so a new snapshot midway makes no jump: halfway
        // from 1 to 0.1 the next one begins at 0.55.
        group.from = group.gain;
        group.to = level == levels.end() ? 1 : ToGain(level->second);
    }
    mixer.passed = 0;
    mixer.length = seconds;
    // With 0 seconds this puts the snapshot in force at once.
    mixer.Advance(0);
}

void AudioMixer::SetVolume(std::string_view parameter, float decibels) {
    At(TheMixer().volumes, parameter, "volume") = decibels;
}

float AudioMixer::Volume(std::string_view parameter) { return At(TheMixer().volumes, parameter, "volume"); }

float AudioMixer::Gain(std::string_view group) {
    auto& found = At(TheMixer().groups, group, "group");
    // A group gain of 0.5 and a volume of -20 dB give 0.5 * 0.1 = 0.05.
    return isBroken ? 0 : found.gain * ToGain(TheMixer().volumes[found.parameter]);
}

void AudioMixer::Advance(float seconds) { TheMixer().Advance(seconds); }

}  // namespace Engine
