#pragma once

#include <functional>

#include "engine/core/List.h"
#include "game/Game.h"
#include "game/data/ResourceItem.h"

namespace Game {

struct CarData;
struct RaceData;

// What a race pays by where it comes from, and what else is different there.
struct RacePayment {
    List<ResourceItem> prizes;    // beside what lay on the road and the car's experience
    std::function<void()> count;  // changes the records that this origin keeps; none for most
    // Of a won race, and gives the time before; none for most.
    float (*keepTime)(float seconds, const CarData& car) = nullptr;
    bool isAtOnce = false;  // else the hub hands the prizes out
    bool paysPickups = true;
    bool isDailyWin = true;
    bool isMinigame = false;  // the car learns nothing, and no tutorial ends with it
};

namespace RacePayments {

// May fail and leaves the player's wealth alone: nothing is booked yet.
RacePayment Of(const RaceData& race, bool isWon);

}  // namespace RacePayments

}  // namespace Game
