#pragma once

namespace Game {

// Lets the rules open dialogs and screens, which they don't know.
void AnswerRules();

}  // namespace Game
