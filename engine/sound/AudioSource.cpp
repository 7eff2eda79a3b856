/*
 * Turns the fields of each AudioSource into calls on an OpenAL source of its own. Play, Pause and
 * the sound step at the end of each frame go through Update, which starts, feeds, places and ends
 * the sound. Stop only silences the device's source and moves it to endings, where the sound step
 * deletes it a little later. Enabled sources stand in one list, which the step and HoldAll walk.
 */
#include "engine/sound/AudioSource.h"

#include <AL/al.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Guard.h"
#include "engine/core/Time.h"
#include "engine/scene/Loop.h"
#include "engine/sound/AudioListener.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/SoundDevice.h"

namespace Engine {

FIELDS(AudioSource, clip, group, volume, pitch, loop, mute, ignoresPause, spatialBlend, minDistance, maxDistance)

namespace {

std::vector<AudioSource*> sources;

// Cut off in the midst of a wave, a sound clicks. So the device turns it down first, in one of its own steps, and it
// ends some of those later.
constexpr double Steps = 0.1;  // seconds

struct Ending {
    ALuint source;
    Ptr<AudioClip> clip;
    std::unique_ptr<MusicStream> music;
    double since = Time::Real();
};
std::vector<Ending> endings;

}  // namespace

struct SoundStep {
    static void Run() {
        std::erase_if(endings, [](const Ending& ending) {
            if (std::abs(Time::Real() - ending.since) < Steps) return false;  // the clock may have begun anew
            // Goes before the entry does: OpenAL doesn't delete buffers that a source still has
            // queued.
            alDeleteSources(1, &ending.source);
            return true;
        });
        // Ahead of the sources, so that they take the gains of this frame; SoundDevice::Advance
        // comes last, as it may render what they have set.
        AudioMixer::Advance(Time::RealDelta());
        for (size_t i = 0; i < sources.size(); ++i)  // a fault is told to the game, which may play a sound
            if (AudioSource* source = sources[i]; source->playing)
                if (!Guard([source] { source->Update(); })) source->Stop();
        SoundDevice::Advance(Time::RealDelta());
    }
    static inline const bool installed = [] { return Loop::On(Step::EndOfFrame, "sound", Run), true; }();
};

void AudioSource::OnEnabled() { sources.push_back(this); }

void AudioSource::OnDisabled() {
    Stop();
    std::erase(sources, this);
}

void AudioSource::Play() {
    if (state != State::Paused || clip != playing) {
        // Ahead of the check below, so Play without a clip still ends the old sound.
        Stop();
        if (!clip || !IsRunning()) return;
        playing = clip;
    }
    state = State::Playing;
    Update();
}

bool AudioSource::Begin() {
    // Asked for even with a long clip, where it gives 0: Buffer opens the device, which
    // MusicStream needs to make its own buffers.
    ALuint buffer = SoundDevice::Buffer(*playing);
    bool isLong = !playing->path.empty();
    if (isLong && !music) music = std::make_unique<MusicStream>(playing);
    if (isLong && !music->IsReady()) return false;
    // Clears an older error, so that the check below speaks of alGenSources alone.
    alGetError();
    alGenSources(1, &source);
    if (alGetError() != AL_NO_ERROR) source = 0;  // more at once than the device can play
    // Stop gives the sound up, while the return for music that isn't ready leaves it to be tried
    // again in the next frame.
    if ((!buffer && !isLong) || !source) return Stop(), false;
    if (!isLong) alSourcei(source, AL_BUFFER, static_cast<ALint>(buffer));
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    return true;
}

void AudioSource::Pause() {
    if (!IsPlaying()) return;
    state = State::Paused;
    Update();
}

void AudioSource::Stop() {
    state = State::Stopped;
    if (source) {
        alSourcef(source, AL_GAIN, 0);
        endings.push_back({source, std::move(playing), std::move(music)});
    }
    source = 0;
    music = nullptr;
    playing = nullptr;
}

bool AudioSource::IsPlaying() const {
    if (state != State::Playing) return false;
    if (!source) return true;  // its clip is still being read
    if (music) return !music->IsOver();
    ALint now = AL_STOPPED;
    alGetSourcei(source, AL_SOURCE_STATE, &now);
    return now != AL_STOPPED;
}

bool AudioSource::Waits() const { return state == State::Paused || (AudioListener::IsPaused() && !ignoresPause); }

void AudioSource::Hold() {
    ALint now = AL_STOPPED;
    alGetSourcei(source, AL_SOURCE_STATE, &now);
    if (!Waits()) {
        // Renewed while nothing waits, so the pause comes at least Steps after the gain went to 0:
        // last loud at 5.0 s, it is paused from 5.1 s on.
        loudAt = Time::Real();
        if (now == AL_INITIAL && loop) alSourcei(source, AL_SAMPLE_OFFSET, 1);  // what has begun before is faded in
        // Music stops by itself when its pieces come late, and is started again; a short clip that
        // stopped has ended and is left alone.
        const bool ranDry = music && now == AL_STOPPED;
        if (now == AL_PAUSED || now == AL_INITIAL || ranDry) alSourcePlay(source);
    } else if (now == AL_PLAYING && Time::Real() - loudAt >= Steps)
        alSourcePause(source);
}

void AudioSource::HoldAll() {
    for (AudioSource* source : sources)
        if (source->source) source->Update();
}

void AudioSource::Update() {
    // The state is asked first because IsPlaying is also false for a paused sound, which must be
    // kept.
    if (state == State::Playing && !IsPlaying()) return Stop();  // it came to its end
    if (!source && !Begin()) return;
    // Before Hold, which may start the source: that needs a piece in the queue.
    if (music) music->Feed(source, loop);
    Vector3 direction = Forward;
    float nearness = 1;  // of a sound without a place
    if (spatialBlend > 0) {
        AudioListener* ears = AudioListener::Current();
        Vector3 way = ears ? Object().Position() - ears->Object().Position() : Vector3(0);
        float least = std::max(minDistance, 0.01f);
        // With minDistance 2, a sound 8 metres away gets 2 / 8 = 0.25; at a spatialBlend of 0.5
        // that becomes 0.625. Without a listener the placed share is silent.
        float there = ears ? least / Clamp(Length(way), least, std::max(maxDistance, least)) : 0;
        nearness = Lerp(1, there, spatialBlend);
        // Turned into the listener's own axes, as the source is set to be relative to it.
        if (ears) direction = Lerp(Forward, Inverse(ears->Object().Rotation()) * Normalized(way), spatialBlend);
    }
    const bool isSilent = mute || Waits();
    alSourcef(source, AL_GAIN, isSilent ? 0 : Clamp01(volume) * nearness * AudioMixer::Gain(group));
    alSourcef(source, AL_PITCH, Clamp(pitch, 0.01f, 10.f));
    // Looping in the device would repeat the queued pieces; music starts over in its file instead.
    alSourcei(source, AL_LOOPING, loop && !music);
    alSource3f(source, AL_POSITION, direction.x, direction.y, -direction.z);  // the device looks along -z
    Hold();
}

}  // namespace Engine
