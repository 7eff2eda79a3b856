#include <cstdio>
#include <stdexcept>

#include "tools/sounds/Sounds.h"

// make-sound <name> <file>: makes one sound and writes it.
int main(int count, char** arguments) try {
    if (count != 3) throw std::runtime_error("make-sound wants the name of a sound and a file");
    std::string name = arguments[1];
    for (auto list : {Sounds::CarSounds, Sounds::InterfaceSounds, Sounds::RaceSounds, Sounds::Music}) {
        for (const Sounds::Sound& sound : list()) {
            if (name != sound.name) continue;
            Sounds::Stereo made = sound.make();
            if (sound.kind == Sounds::Kind::Once) Sounds::FadeOut(made, 0.012f);
            Sounds::SetLoudness(made, sound.loudness, sound.kind != Sounds::Kind::Once);
            Sounds::Write(made, arguments[2]);
            return 0;
        }
    }
    throw std::runtime_error("no sound is called " + name);
} catch (const std::exception& error) {
    std::fprintf(stderr, "make-sound: %s\n", error.what());
    return 1;
}
