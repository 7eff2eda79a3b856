#include "tests/figures/Ear.h"

#include <utility>
#include <vector>

#include "engine/core/Ahead.h"
#include "engine/core/Errors.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/SoundDevice.h"

using namespace Engine;

namespace Figures {

Ear::Ear(const std::string& path) : list(path + ".txt") {
    SF_INFO form{.samplerate = SoundDevice::Rate, .channels = 2, .format = SF_FORMAT_WAV | SF_FORMAT_FLOAT};
    file = sf_open((path + ".wav").c_str(), SFM_WRITE, &form);
    if (!file) throw Error(path + ".wav can't be written");
    [[maybe_unused]] static const bool installed = [] {
        Loop::On(Engine::Step::EndOfFrame, "ear", [] {
            if (current) current->Hear();
        });
        return true;
    }();
    SoundDevice::Listen(0.01f);  // opens it: silence is heard, too
    current = this;
}

Ear::~Ear() {
    current = nullptr;
    sf_close(file);
}

void Ear::Wait(float seconds) const {
    for (float time = 0; time < seconds; time += Step(0)) Loop::Advance(Step(0));
}

float Ear::Seconds() const { return static_cast<float>(heard) / SoundDevice::Rate; }

void Ear::Hear() {
    AheadJob::FinishAll();  // the game runs faster than music is read
    Sounds now;
    for (auto* source : Scenes::FindAll<AudioSource>())
        if (source->IsPlaying() && source->volume > 0 && !source->mute) now[source] = source->clip->name;
    Tell(now, playing, '+');
    Tell(playing, now, '-');
    playing = std::move(now);
    const std::vector<float>& samples = SoundDevice::Heard();
    heard += sf_writef_float(file, samples.data(), static_cast<sf_count_t>(samples.size() / 2));
}

void Ear::Tell(const Sounds& some, const Sounds& others, char sign) {
    for (auto& [source, name] : some)
        if (!others.contains(source)) list << Seconds() << ' ' << sign << ' ' << name << '\n';
}

}  // namespace Figures
