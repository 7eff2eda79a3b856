#pragma once

#include <unordered_map>

#include "engine/sound/AudioListener.h"
#include "engine/sound/AudioSource.h"
#include "game/frame/Singleton.h"

namespace Game {

// The game's one sound service, but for the cars' engines: the state of the music, and clips by id, "Sounds/{0}".
class AudioController : public Singleton<AudioController> {
public:
    enum class MusicState { None, Menu, RaceLoading, Race, Silence };
    static constexpr const char* AMBIENCE = "surround1";  // before and after races, and in a menu without music

    std::string mainMenuAudioName = "serene";

    // None while the channel is muted, or when there is no such clip. A looped sound that plays already is returned as
    // it is; muted loops run on in silence. The source of a one-shot may be destroyed to end it early.
    AudioSource* StartPlay(bool isSound, const std::string& id, bool loop = false, float volume = 1);
    void PlayResult(bool isWon) { StartPlay(true, isWon ? "jingle_win" : "jingle_loose"); }
    void StopPlay(const std::string& id);  // these three know looped sounds only
    bool IsPlaying(const std::string& id) const { return loopedAudio.contains(id); }
    void SetVolume(const std::string& id, float value);
    void StopAll();      // loops; the others end by themselves
    void CleanSounds();  // the others, which fade: cut off, they would click

    void SwitchToMusicState(MusicState newState, bool forced = false);
    void RefreshMuteState();  // whenever the settings changed
    void AudioListenerSetActive(bool value);

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(AudioController, Component)

private:
    AudioSource* Play(bool isSound, const std::string& id, bool loop, float volume);
    void EnterMenu();

    MusicState currentState = MusicState::None;
    Ref<AudioListener> audioListener;
    std::unordered_map<std::string, Ref<AudioSource>> loopedAudio;
    std::vector<Ref<AudioSource>> sounds, fading;  // one-shots still alive
};

}  // namespace Game
