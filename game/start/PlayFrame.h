#pragma once

namespace Game {

// One frame as the player gets it: in real time, no shorter than his settings say.
void PlayFrame();

}  // namespace Game
