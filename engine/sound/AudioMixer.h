#pragma once

#include <string>
#include <string_view>

namespace Engine {

// Groups of sounds, as Mixer.json lists them: each has the volume that the player's settings give it, and one that the
// snapshots change. Decibels: 0 is full, -80 and below is silence. Unknown names throw RangeError.
class AudioMixer {
public:
    static void TransitionTo(std::string_view snapshot, float seconds);  // real ones; what it doesn't name goes to 0 dB
    static void SetVolume(std::string_view parameter, float decibels);
    static float Volume(std::string_view parameter);
    static float Gain(std::string_view group);  // 0..1, of now

private:
    friend struct SoundStep;
    static void Advance(float seconds);
};

}  // namespace Engine
