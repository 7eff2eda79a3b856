#pragma once

#include "engine/core/DateTime.h"
#include "game/data/CarData.h"

// Sponsors pay silver for every owned car and full hour, by the rank that the car has reached in races.
namespace Game::SponsoredReward {

struct Share {
    Ptr<CarData> car;
    int rank = 0;
    int reward = 0;
};
struct Payout {
    int hours = 0;
    int total = 0;
    List<Share> shares;  // the largest first
};

int GetRank(const CarData& car);
bool IsWaiting();           // a full hour has passed
TimeSpan GetWaitingTime();  // until the next hour is full
Payout Pay();               // for at most 12 hours; what is more is lost, a part of an hour stays for the next time

}  // namespace Game::SponsoredReward
