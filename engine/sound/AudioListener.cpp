/*
 * Keeps the enabled listeners in the order they were switched on, and one pause flag for all;
 * sources read them as they update.
 */
#include "engine/sound/AudioListener.h"

#include <vector>

#include "engine/sound/AudioSource.h"
#include "engine/sound/SoundDevice.h"

namespace Engine {

FIELDS(AudioListener)

namespace {
std::vector<AudioListener*> listeners;  // the last one hears
bool isPaused = false;
}  // namespace

AudioListener* AudioListener::Current() { return listeners.empty() ? nullptr : listeners.back(); }
void AudioListener::OnEnabled() { listeners.push_back(this); }
void AudioListener::OnDisabled() { std::erase(listeners, this); }
void AudioListener::OnPause(bool paused) { SoundDevice::SetPaused(paused); }
bool AudioListener::IsPaused() { return isPaused; }

void AudioListener::SetPaused(bool paused) {
    isPaused = paused;
    // Lets the sounds follow the flag at once, not only at the end of the frame.
    AudioSource::HoldAll();
}

}  // namespace Engine
