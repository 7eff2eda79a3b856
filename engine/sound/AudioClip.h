#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Pointers.h"

namespace Engine {

// A sound file. Short ones are in memory; music is read while it plays.
class AudioClip {
public:
    static Ptr<AudioClip> Load(const std::string& name);  // none when missing (a warning) or broken (an error)
    AudioClip() = default;
    AudioClip(const AudioClip&) = delete;
    ~AudioClip();

    std::string name;
    int rate = 44100, channels = 1;  // 1 or 2; only sounds with one channel come from a direction
    std::vector<int16_t> samples;    // of all channels in turn; given to the device when it is first played
    std::string path;                // of music, which has no samples

private:
    friend class SoundDevice;
    unsigned buffer = 0;
};

}  // namespace Engine
