#include "game/race/RaceExit.h"

#include "game/ui/UiController.h"

namespace Game::RaceExit {

ScreenType Screen() {
    bool isSetUp = UiController::Instance()->GetOpenedScreen<ScreenController>(ScreenType::DebugTrack);
    return isSetUp ? ScreenType::DebugTrack : ScreenType::Map;
}

}  // namespace Game::RaceExit
