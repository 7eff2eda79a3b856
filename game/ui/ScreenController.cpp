#include "game/ui/ScreenController.h"

#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

ENUM_VALUES(ScreenType, TutorialFirstClaimCar, Race, Map, Garage, GarageWithCarlist, CarLevelUp, Style, StyleParts,
            StyleWheels, StyleDecals, StyleBodyPaint, ShowcaseLeaderboard, Showcase, CarClaim, CarUpgradeCards,
            DebugTrack, Contracts, Donuts, Testdrive, DriftTrains, TimeTrials, CrowdRaces, DragRacers, Benchmark,
            BrakeMinigame, CarSelectionDonuts)

FIELDS(ScreenController)
HANDLERS(ScreenController, Close)

void ScreenController::Initialize(const ScreenData&) { isInited = true; }

void ScreenController::Close() { UiController::Instance()->CloseScreen(*this, true); }

void ScreenController::OnEnabled() {
    if (isInited && SplashScreenController::IsInstantiated()) SplashScreenController::Instance()->Hide();
}

namespace {
Task<> WaitFor(Hold<ScreenController> screen) {
    co_await Until([&] { return !screen.IsAlive() || screen->IsInit(); });
}
}  // namespace

Task<> ScreenController::WaitInitialization() { return WaitFor(this); }

}  // namespace Game
