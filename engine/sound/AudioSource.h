#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/MusicStream.h"

namespace Engine {

// Plays one clip at a time from where its object is. Several can stand on one object. Its fields can change while it
// plays. Switched off or destroyed, it stops.
class AudioSource : public Component {
public:
    Ptr<AudioClip> clip;
    std::string group = "soundsGroup";  // of the AudioMixer
    float volume = 1, pitch = 1;        // 0..1; 2 is an octave higher and twice as fast
    bool loop = false, mute = false;
    bool ignoresPause = false;                 // of the AudioListener
    float spatialBlend = 0;                    // 0: the same everywhere; 1: from its place
    float minDistance = 1, maxDistance = 500;  // metres: full up to the first, then falling, never below the second's

    void Play();  // from the beginning, or on from where it was paused
    void Pause();
    void Stop();
    bool IsPlaying() const;  // also while the listener is paused

    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(AudioSource, Component)

private:
    friend class AudioListener;
    friend struct SoundStep;
    enum class State { Stopped, Paused, Playing };
    bool Waits() const;
    bool Begin();   // false when there is nothing to play, or not yet
    void Update();  // hands its fields to the device
    void Hold();    // plays or waits, as its state and the listener say
    static void HoldAll();
    State state = State::Stopped;
    unsigned source = 0;
    double loudAt = 0;                   // real seconds: when it last didn't wait
    Ptr<AudioClip> playing;              // what it was told to play, whatever `clip` is by now
    std::unique_ptr<MusicStream> music;  // when that is a long one
};

}  // namespace Engine
