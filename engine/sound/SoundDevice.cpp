#include "engine/sound/SoundDevice.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <chrono>
#include <cstdlib>
#include <string_view>
#include <thread>

#include "engine/core/Log.h"
#include "engine/sound/AudioClip.h"

namespace Engine {

namespace {

bool silent = false, isHidden = false, isHeld = false;
ALCdevice* device = nullptr;

// Or the library complains of each sound server that isn't there. Before main: other threads read the environment.
[[maybe_unused]] const bool isQuiet = setenv("ALSOFT_LOGLEVEL", "0", 0) == 0;

// ALSA also lists its default where no card is, and then only prints complaints; each card has a name of its own.
bool HasLoudspeakers() {
    const char* names = alcGetString(nullptr, ALC_ALL_DEVICES_SPECIFIER);
    const std::string_view first = names ? names : "";
    return !first.empty() && (!first.ends_with("ALSA Default") || names[first.size() + 1]);
}

// What is cut off in the midst of a wave clicks. It takes as long as what lies ready in the device.
void TurnDown() {
    alListenerf(AL_GAIN, 0);
    std::this_thread::sleep_for(std::chrono::milliseconds(150));
}

}  // namespace

void SoundDevice::BeSilent() { silent = true; }

void SoundDevice::Open() {
    if (device) return;
    if (!silent && HasLoudspeakers()) device = alcOpenDevice(nullptr);
    // A hit in a drift under nitro is louder than full scale: it would crackle.
    const ALCint limited[] = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};
    ALCcontext* context = device ? alcCreateContext(device, limited) : nullptr;
    if (!context) {
        if (!silent) Log::Info("no loudspeakers: the game is silent");
        silent = true;
        if (device) alcCloseDevice(device);
        device = alcLoopbackOpenDeviceSOFT(nullptr);
        const ALCint form[] = {ALC_FORMAT_CHANNELS_SOFT,
                               ALC_STEREO_SOFT,
                               ALC_FORMAT_TYPE_SOFT,
                               ALC_FLOAT_SOFT,
                               ALC_FREQUENCY,
                               Rate,
                               ALC_HRTF_SOFT,
                               ALC_FALSE,
                               ALC_OUTPUT_LIMITER_SOFT,
                               ALC_TRUE,
                               0};
        context = device ? alcCreateContext(device, form) : nullptr;
    }
    alcMakeContextCurrent(context);
    alDistanceModel(AL_NONE);  // AudioSource knows the distance
    SetPaused(isHidden);
    std::atexit([] {
        if (!silent && !isHeld) TurnDown();
        ALCcontext* last = alcGetCurrentContext();
        alcMakeContextCurrent(nullptr);
        if (last) alcDestroyContext(last);
        if (device) alcCloseDevice(device);
        device = nullptr;
    });
}

std::vector<float> SoundDevice::Listen(float seconds) {
    Open();
    if (!silent || !device || !(seconds > 0)) return {};
    std::vector<float> samples(2 * static_cast<size_t>(seconds * Rate + 0.5f));
    alcRenderSamplesSOFT(device, samples.data(), static_cast<ALCsizei>(samples.size() / 2));
    return samples;
}

static std::vector<float> heard;
const std::vector<float>& SoundDevice::Heard() { return heard; }

void SoundDevice::Advance(float seconds) {
    if (silent && device) heard = Listen(std::min(seconds, 1.f));
}

void SoundDevice::SetPaused(bool paused) {
    isHidden = paused;
    if (!device || silent || isHeld == paused) return;
    isHeld = paused;
    if (paused) {
        TurnDown();
        alcDevicePauseSOFT(device);
    } else {
        alcDeviceResumeSOFT(device);
        alListenerf(AL_GAIN, 1);
    }
}

unsigned SoundDevice::Buffer(AudioClip& clip) {
    Open();
    if (!clip.buffer && !clip.samples.empty()) {
        alGenBuffers(1, &clip.buffer);
        alBufferData(clip.buffer, clip.channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, clip.samples.data(),
                     static_cast<ALsizei>(clip.samples.size() * sizeof clip.samples[0]), clip.rate);
        std::vector<int16_t>().swap(clip.samples);  // the device has a copy; assigning {} would keep the memory
    }
    return clip.buffer;
}

void SoundDevice::Forget(AudioClip& clip) {
    if (clip.buffer && alcGetCurrentContext()) alDeleteBuffers(1, &clip.buffer);
}

}  // namespace Engine
