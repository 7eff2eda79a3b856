#pragma once

#include <functional>

#include "engine/core/List.h"
#include "game/Game.h"
#include "game/data/ResourceItem.h"

namespace Game {

struct RaceData;

// What a race pays by where it comes from, and what else is different there.
struct RacePayment {
    List<ResourceItem> prizes;                   // beside what lay on the road and the car's experience
    std::function<void()> count;                 // changes the records that this origin keeps; none for most
    float (*keepTime)(float seconds) = nullptr;  // of a won race, and gives the time before; none for most
    bool isAtOnce = false;                       // else the hub hands the prizes out
    bool paysPickups = true;
    bool isDailyWin = true;
    bool isMinigame = false;  // the car learns nothing, and no tutorial ends with it
};

// A rule may fail and leaves the player's wealth alone: nothing is booked yet.
namespace RacePayments {

RacePayment Of(const RaceData& race, bool isWon);  // by the rule of its kind

RacePayment League(const RaceData& race, bool isWon);  // rating, silver and the next crate: series and most others
RacePayment Duel(const RaceData& race, bool isWon);
RacePayment Tournament(const RaceData& race, bool isWon);
RacePayment Championship(const RaceData& race, bool isWon);
RacePayment TestDrive(const RaceData& race, bool isWon);  // also the prize of the step, and the next one
RacePayment Minigame(const RaceData& race, bool isWon);

}  // namespace RacePayments

}  // namespace Game
