#pragma once

#include "game/frame/Singleton.h"

namespace Game {

// Remembers for the hub, which may be gone while he races, that the player comes back to choose another race.
class WayBackToRaces : public Singleton<WayBackToRaces> {
public:
    static bool Take();  // once
    void OnCreated() override;
    TYPE_OF(WayBackToRaces, Component)

private:
    void OnKeepTabOpen() { isWanted = true; }
    bool isWanted = false;
};

}  // namespace Game
