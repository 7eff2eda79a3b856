#pragma once

#include "engine/scene/Component.h"

namespace Engine {

// Where the player's ears are. One is on at a time; of several the one switched on last counts.
class AudioListener : public Component {
public:
    static AudioListener* Current();  // none: only what has no place is heard
    // Holds all sounds, except those that ignore it; they go on where they were.
    static void SetPaused(bool paused);
    static bool IsPaused();

    void OnEnabled() override;
    void OnDisabled() override;
    void OnPause(bool paused) override;
    TYPE_OF(AudioListener, Component)
};

}  // namespace Engine
