#pragma once

#include <functional>
#include <string>

#include "game/data/CarData.h"
#include "game/data/ConfigRaces.h"

// What a minigame is, before it is run: handed to its screen. Without one the screen takes the values that stand here.
namespace Game {

enum class DonutsType { OnePoint, TwoPoints };  // two: a figure eight
ENUM(DonutsType)

struct DonutsData {
    int id = 1;  // of the challenge
    DonutsType type = DonutsType::OnePoint;
    int toWin = 5;                 // full rounds
    bool startMinigameNow = true;  // false: it waits for a press
    bool isChallenge = false;
    Ptr<CarData> car;  // none: the active one
};

struct BrakeRacesData {
    int id = 1;       // of the challenge
    float toWin = 3;  // seconds from the green light
    bool isChallenge = false;
    Ptr<CarData> car;  // none: the active one
};

struct CarFilter {             // for screens that let the player choose a car
    List<std::string> models;  // that are listed
    int techDemand = 0;        // the rating that a car needs
    std::function<void(const std::string& model)> onSelected;
};

}  // namespace Game
