#pragma once

#include <sndfile.h>

#include <fstream>
#include <map>
#include <string>

namespace Engine {
class AudioSource;
}

namespace Figures {

// Writes down what the player hears while it lives, in PATH.wav, and in PATH.txt which sounds begin and end when.
class Ear {
public:
    explicit Ear(const std::string& path);
    Ear(const Ear&) = delete;
    ~Ear();
    // Of a frame: longer ones than his would change pitch and volume in coarser steps.
    static float Step(float unheard) { return current ? 1 / 60.f : unheard; }
    void Wait(float seconds) const;
    float Seconds() const;  // heard so far

private:
    using Sounds = std::map<Engine::AudioSource*, std::string>;
    void Hear();
    void Tell(const Sounds& some, const Sounds& others, char sign);
    static inline Ear* current = nullptr;
    SNDFILE* file;
    std::ofstream list;
    Sounds playing;
    sf_count_t heard = 0;  // samples of each side
};

}  // namespace Figures
