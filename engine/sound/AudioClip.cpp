/*
 * Reads sound files through libsndfile and keeps the clip of each name that loaded. Load finds the
 * file, checks its header and then either decodes it whole into 16-bit samples or, for a long one,
 * stores just the path that MusicStream opens later. Samples stay with the clip until SoundDevice
 * copies them into a buffer of the device.
 */
#include "engine/sound/AudioClip.h"

#include <sndfile.h>

#include <memory>
#include <unordered_map>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/Resources.h"
#include "engine/sound/SoundDevice.h"

namespace Engine {

namespace {

constexpr int LongSeconds = 10;  // what is longer is music: a minute of it takes 10 MB

using File = std::unique_ptr<SNDFILE, int (*)(SNDFILE*)>;

std::vector<int16_t> Samples(File file, int channels, const std::string& shown) {
    sf_command(file.get(), SFC_SET_CLIPPING, nullptr, SF_TRUE);
    std::vector<int16_t> samples;
    // Piece by piece: the length that the file claims may be wrong.
    std::vector<int16_t> piece(static_cast<size_t>(channels) * 65536);
    // The count is in frames, so a full read in stereo adds 65536 * 2 = 131072 values; a count of
    // 0 ends the loop.
    while (sf_count_t count = sf_readf_short(file.get(), piece.data(), 65536))
        samples.insert(samples.end(), piece.begin(), piece.begin() + count * channels);
    if (samples.empty()) throw ResourceError(shown + ": there is no sound in it");
    samples.shrink_to_fit();
    return samples;
}

}  // namespace

Ptr<AudioClip> AudioClip::Load(const std::string& name) {
    static std::unordered_map<std::string, Ptr<AudioClip>> all;  // also what is told once to be silent
    auto [place, fresh] = all.try_emplace(name);
    Ptr<AudioClip>& known = place->second;
    // A name that failed before still has its null entry, so it is neither searched for nor logged
    // again.
    if (!fresh) return known;
    const auto* from = Resources::Find(ResourceKind::Sound, name);
    if (!from) Log::Warning("there is no sound \"" + name + "\"");
    if (!from) return nullptr;
    try {
        SF_INFO info{};
        File file(sf_open(from->path.c_str(), SFM_READ, &info), sf_close);
        if (!file) throw ResourceError(from->shown + ": " + sf_strerror(nullptr));
        if (info.channels < 1 || info.channels > 2 || info.samplerate < 1000)
            throw ResourceError(from->shown + ": a sound has one or two channels");
        auto clip = New<AudioClip>();
        clip->name = name;
        clip->rate = info.samplerate;
        clip->channels = info.channels;
        // In whole seconds: 441000 frames at 44100 make 10 and are streamed, one frame fewer makes
        // 9 and is decoded here.
        if (info.frames / info.samplerate >= LongSeconds)
            clip->path = from->path;
        else
            clip->samples = Samples(std::move(file), info.channels, from->shown);
        // Set last: if Samples throws, the entry stays null.
        return known = clip;
    } catch (const std::exception& error) {
        Log::Error(error.what());
        return nullptr;
    }
}

AudioClip::~AudioClip() { SoundDevice::Forget(*this); }

}  // namespace Engine
