#pragma once

namespace Game {

// What a player holds while a race waits for him: any key or finger, but none that a pause was opened or ended with.
class RaceKeys {
public:
    bool AnyHeld();  // ask it in every frame

private:
    bool isOfPause = false;
};

}  // namespace Game
