#pragma once

#include "engine/core/List.h"
#include "game/Game.h"

namespace Game {

// The rows of a leaderboard: its entries in the order of their places, each range of places that is paid alike under a
// title, and the player's own entry in its range when it isn't among the listed ones.
struct BoardRow {
    enum class Kind { Title, Entry, Own };
    Kind kind;
    int number;  // of a title the last place of its range, of an entry its index from 0, of the own one its place
    bool operator==(const BoardRow&) const = default;
};

struct BoardLayout {
    List<BoardRow> rows;
    BoardLayout() = default;
    BoardLayout(const List<int>& ranges, int listed, int ownPlace);  // own place 0: the player has none
    int RowOf(int place) const;                                      // -1 when there is none
};

}  // namespace Game
