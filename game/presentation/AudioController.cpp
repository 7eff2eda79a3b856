#include "game/presentation/AudioController.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/sound/AudioMixer.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/SettingsManager.h"

namespace Game {

FIELDS(AudioController, mainMenuAudioName)

namespace {
constexpr float TransitionTime = 0.5f, Silent = -80;  // seconds, decibels
void EndSource(const Ref<AudioSource>& source) {
    if (!source) return;
    source->Stop();
    Destroy(*source);
}
}  // namespace

void AudioController::OnCreated() {
    Singleton::OnCreated();
    auto* own = Find<AudioListener>();
    audioListener = own ? own : &Object().Add<AudioListener>();
}
void AudioController::OnEnabled() {
    Listen(EventManager::Instance(), SettingsChangedEvent::ID, &AudioController::RefreshMuteState);
}

void AudioController::OnFrame() {
    std::erase_if(sounds, [](const Ref<AudioSource>& source) {
        if (source && source->IsPlaying()) return false;
        EndSource(source);
        return true;
    });
    std::erase_if(fading, [](const Ref<AudioSource>& source) {
        constexpr float FadeTime = 0.3f, Rest = 0.3f;  // seconds; volume: below silence, until the device has got there
        constexpr float LongestStep = 0.05f;           // seconds: the first picture of a place takes longer than a fade
        if (source) source->volume -= std::min(Time::RealDelta(), LongestStep) / FadeTime;
        if (source && source->volume > -Rest) return false;
        EndSource(source);
        return true;
    });
}

AudioSource* AudioController::StartPlay(bool isSound, const std::string& id, bool loop, float volume) {
    if (auto found = loopedAudio.find(id); found != loopedAudio.end()) return found->second.Get();
    if (!GlobalData::GameSettings) return nullptr;
    bool muted = isSound ? GlobalData::GameSettings->MuteSounds : GlobalData::GameSettings->MuteAudio;
    return muted && !loop ? nullptr : Play(isSound, id, loop, volume);
}

AudioSource* AudioController::Play(bool isSound, const std::string& id, bool loop, float volume) {
    Ptr<AudioClip> clip = AudioClip::Load("Sounds/" + id);
    if (!clip) return nullptr;
    auto& source = Object().Add<AudioSource>();
    source.clip = clip;
    source.group = isSound ? "soundsGroup" : "musicGroup";
    source.loop = loop;
    source.volume = volume;
    source.ignoresPause = true;  // a paused race silences only its cars
    source.Play();
    if (loop)
        loopedAudio[id] = source;
    else
        sounds.push_back(source);
    return &source;
}

void AudioController::StopPlay(const std::string& id) {
    auto found = loopedAudio.find(id);
    if (found == loopedAudio.end()) return;
    EndSource(found->second);
    loopedAudio.erase(found);
}

void AudioController::SetVolume(const std::string& id, float value) {
    if (auto found = loopedAudio.find(id); found != loopedAudio.end()) found->second->volume = value;
}

void AudioController::StopAll() {
    for (auto& [id, source] : loopedAudio) EndSource(source);
    loopedAudio.clear();
}

void AudioController::CleanSounds() {
    fading.insert(fading.end(), sounds.begin(), sounds.end());
    sounds.clear();
}

void AudioController::AudioListenerSetActive(bool value) { audioListener->SetEnabled(value); }

void AudioController::EnterMenu() {
    AudioMixer::TransitionTo("menu", TransitionTime);
    if (GlobalData::GameSettings && GlobalData::GameSettings->MuteAudio) {
        StopPlay(AMBIENCE);
        StartPlay(true, AMBIENCE, true);
        return;
    }
    StopPlay(mainMenuAudioName);
    if (AudioSource* music = StartPlay(false, mainMenuAudioName, true)) music->group = "menuGroup";
}

void AudioController::SwitchToMusicState(MusicState newState, bool forced) {
    if (newState == currentState && !forced) return;
    switch (newState) {
        case MusicState::None: break;
        case MusicState::Menu:
            if (newState != currentState) CleanSounds();  // a result's jingle would go on above the music
            EnterMenu();
            break;
        case MusicState::RaceLoading:
            AudioMixer::TransitionTo("race_load", TransitionTime);
            StartPlay(true, AMBIENCE, true);
            break;
        case MusicState::Race:
        case MusicState::Silence:
            AudioMixer::TransitionTo("race", TransitionTime);
            StopPlay(AMBIENCE);
            break;
    }
    currentState = newState;
}

void AudioController::RefreshMuteState() {
    const GameSettings& settings = *GlobalData::GameSettings;
    bool isAudible = AudioMixer::Volume("volume_music") >= 0;
    if (isAudible == settings.MuteAudio) SwitchToMusicState(currentState, true);
    AudioMixer::SetVolume("volume_music", settings.MuteAudio ? Silent : 0);
    AudioMixer::SetVolume("volume_sounds", settings.MuteSounds ? Silent : 0);
}

}  // namespace Game
