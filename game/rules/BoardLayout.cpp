#include "game/rules/BoardLayout.h"

#include <algorithm>

namespace Game {

BoardLayout::BoardLayout(const List<int>& ranges, int listed, int ownPlace) {
    int entry = 0;
    for (int last : ranges) {
        rows.push_back({BoardRow::Kind::Title, last});
        for (; entry < std::min(last, listed); ++entry) rows.push_back({BoardRow::Kind::Entry, entry});
        if (ownPlace <= listed || ownPlace > last) continue;
        rows.push_back({BoardRow::Kind::Own, ownPlace});
        ownPlace = 0;
    }
}

int BoardLayout::RowOf(int place) const {
    auto row = std::ranges::find_if(rows, [&](const BoardRow& one) {
        return one.kind == BoardRow::Kind::Entry ? one.number == place - 1
                                                 : one.kind == BoardRow::Kind::Own && one.number == place;
    });
    return row == rows.end() || place < 1 ? -1 : static_cast<int>(row - rows.begin());
}

}  // namespace Game
