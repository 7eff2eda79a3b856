#pragma once

namespace Game {

// Content lies beside the program, or above it in a source tree. False when it is nowhere there.
bool FindContent();

}  // namespace Game
