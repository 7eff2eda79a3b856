#pragma once

#include "game/frame/EventManager.h"

// Counts an event for as long as it lives.
struct Heard : Engine::Living {
    int times = 0;
    explicit Heard(const char* name) : name(name) { Game::EventManager::AddEventListener(name, {this, &Heard::Hear}); }
    ~Heard() { Game::EventManager::RemoveEventListener(name, {this, &Heard::Hear}); }
    void Hear() { ++times; }
    const char* name;
};
