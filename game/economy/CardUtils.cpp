#include "game/economy/CardUtils.h"

#include <algorithm>

#include "game/data/DataModelUtils.h"

namespace Game::CardUtils {

int GetCardMetaLevel(const std::string& cardID, int visualLevel) {
    CarCardDataBase card;
    card.Id = cardID;
    int first = DataModelUtils::GetLevel(card);  // what players see on a new card
    return std::max(1, visualLevel - first + 1);
}

}  // namespace Game::CardUtils
