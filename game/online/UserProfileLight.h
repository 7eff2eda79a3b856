#pragma once

#include "engine/draw/Texture.h"
#include "game/data/ProfileProgress.h"

namespace Game {

// What the platform tells about another player in a leaderboard; empty until it has.
struct UserProfileLight {
    SocialAccountsData SocialProfile;
    std::string userName;
    Ptr<Texture> image;
};

}  // namespace Game
