#pragma once

namespace Game {

// What a player touches while a race waits for him: any key or finger, but none that a pause was opened or ended with.
// Ask the same one in every frame.
class RaceKeys {
public:
    bool AnyHeld();
    bool AnyWentDown();  // none in the first frame: that was meant for what was there before

private:
    bool isOfPause = false, wasForOthers = true;
};

}  // namespace Game
