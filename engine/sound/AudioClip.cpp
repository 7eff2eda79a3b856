#include "engine/sound/AudioClip.h"

#include <sndfile.h>

#include <memory>
#include <unordered_map>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/Resources.h"
#include "engine/sound/SoundDevice.h"

namespace Engine {

static Ptr<AudioClip> Read(const std::string& name, const Resources::File& from) {
    SF_INFO info{};
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file(sf_open(from.path.c_str(), SFM_READ, &info), sf_close);
    if (!file) throw ResourceError(from.shown + ": " + sf_strerror(nullptr));
    if (info.channels < 1 || info.channels > 2 || info.samplerate < 1000)
        throw ResourceError(from.shown + ": a sound has one or two channels");
    sf_command(file.get(), SFC_SET_CLIPPING, nullptr, SF_TRUE);
    auto clip = New<AudioClip>();
    clip->name = name;
    clip->rate = info.samplerate;
    clip->channels = info.channels;
    // Piece by piece: the length that the file claims may be wrong.
    std::vector<int16_t> piece(static_cast<size_t>(info.channels) * 65536);
    while (sf_count_t count = sf_readf_short(file.get(), piece.data(), 65536))
        clip->samples.insert(clip->samples.end(), piece.begin(), piece.begin() + count * info.channels);
    if (clip->samples.empty()) throw ResourceError(from.shown + ": there is no sound in it");
    clip->samples.shrink_to_fit();
    return clip;
}

Ptr<AudioClip> AudioClip::Load(const std::string& name) {
    static std::unordered_map<std::string, Ptr<AudioClip>> loaded;
    auto [place, fresh] = loaded.try_emplace(name);
    if (!fresh) return place->second;
    const auto* file = Resources::Find(ResourceKind::Sound, name);
    if (!file) {
        Log::Warning("there is no sound \"" + name + "\"");
        return nullptr;
    }
    try {
        place->second = Read(name, *file);
    } catch (const std::exception& error) {
        Log::Error(error.what());
    }
    return place->second;
}

AudioClip::~AudioClip() { SoundDevice::Forget(*this); }

}  // namespace Engine
