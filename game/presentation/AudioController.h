#pragma once

#include <map>

#include "engine/sound/AudioSource.h"
#include "game/frame/Singleton.h"

namespace Game {

// The game's one sound service: clips by id on the sound or the music channel.
class AudioController : public Singleton<AudioController> {
public:
    // None when the channel is muted. A looped sound that plays already is returned and not started again.
    AudioSource* StartPlay(bool isSound, const std::string& id, bool loop = false, float volume = 1);
    void RefreshMuteState();  // after the settings changed
    TYPE_OF(AudioController, Component)

private:
    std::map<std::string, Ref<AudioSource>> loops;
};

}  // namespace Game
