#pragma once

// A player who is so far: his experience, and the same share of all cars, cards, stars, league points and money. With
// the last level he has everything, as good as it gets. Asked for in the hub; what is offered is made for him.
namespace Career {
void Reach(int level);
}
