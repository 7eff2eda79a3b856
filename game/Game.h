#pragma once

// Every header of the game stands on this: the engine's names can be used as they are. A game class of the same name
// as one of the engine hides it within the game.
namespace Engine {}
namespace Game {
using namespace Engine;
}
