#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/data/UserData.h"

// What no profile may ever look like, whatever the player does.
class ProfileCheck {
public:
    // What is wrong with it now, or about the way here from the profile of the last call.
    std::vector<std::string> Look(const Game::UserData& user);

    // The same text for the same progress: without the times of the last save and of the last look at the
    // challenges, and without what there is none of.
    static std::string Progress(const Game::UserData& user, bool withMoney = true);

private:
    std::map<std::string, int> money;
    std::string goods;
};
