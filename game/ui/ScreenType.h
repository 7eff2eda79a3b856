#pragma once

#include "engine/core/Type.h"
#include "game/Game.h"

namespace Game {

// The member's name is the name of the screen's template: "Ui/Screens/{0}".
enum class ScreenType {
    TutorialFirstClaimCar,
    Race,
    Map,  // the hub and the usual bottom of the stack
    Garage,
    GarageWithCarlist,
    CarLevelUp,
    Style,
    StyleParts,
    StyleWheels,
    StyleDecals,
    StyleBodyPaint,
    ShowcaseLeaderboard,
    Showcase,
    CarClaim,
    CarUpgradeCards,
    DebugTrack,
    Contracts,
    Donuts,
    Testdrive,
    DriftTrains,
    TimeTrials,
    CrowdRaces,
    DragRacers,
    Benchmark,
    BrakeMinigame,
    CarSelectionDonuts,
};
ENUM(ScreenType)

}  // namespace Game
