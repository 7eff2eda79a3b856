#pragma once

#include <vector>

namespace Engine {

class AudioClip;

// What the sounds come out of. Without loudspeakers they play on unheard, in the time of the loop. It opens with the
// first sound.
class SoundDevice {
public:
    static void BeSilent();  // before the first sound: tests and demonstrations make no noise
    // What the next seconds sound like, left and right in turn. Only while silent.
    static std::vector<float> Listen(float seconds);
    static const std::vector<float>& Heard();  // what the last frame sounded like
    static constexpr int Rate = 44100;
    static void SetPaused(bool paused);  // all of it, also before it opens: nobody sees the game

private:
    friend class AudioClip;
    friend class AudioSource;
    friend struct SoundStep;
    static void Open();
    static void Advance(float seconds);
    static unsigned Buffer(AudioClip& clip);
    static void Forget(AudioClip& clip);
};

}  // namespace Engine
