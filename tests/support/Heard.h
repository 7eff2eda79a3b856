#pragma once

#include <algorithm>
#include <string>

#include "engine/scene/Scene.h"
#include "engine/sound/AudioSource.h"
#include "game/frame/EventManager.h"

// Counts an event for as long as it lives.
struct Heard : Engine::Living {
    int times = 0;
    explicit Heard(const char* name) : name(name) { Game::EventManager::AddEventListener(name, {this, &Heard::Hear}); }
    ~Heard() { Game::EventManager::RemoveEventListener(name, {this, &Heard::Hear}); }
    void Hear() { ++times; }
    const char* name;
};

// Whether a sound, "launch_start", plays now.
inline bool IsHeard(const std::string& sound) {
    return std::ranges::any_of(Engine::Scenes::FindAll<Engine::AudioSource>(), [&](Engine::AudioSource* source) {
        return source->IsPlaying() && source->clip->name == "Sounds/" + sound;
    });
}
