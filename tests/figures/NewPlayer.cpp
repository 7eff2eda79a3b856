#include "tests/figures/NewPlayer.h"

#include "engine/draw/Window.h"
#include "game/data/GlobalData.h"
#include "game/rules/ClaimRules.h"

using namespace Game;

namespace Figures {

NewPlayer::NewPlayer() {
    Engine::Window::Resize(160, 90);
    GameRun::Until([] { return GameRun::IsOn(ScreenType::CarClaim); });
    ClaimRules::Claim(GlobalData::Configurations->Cars.front()->id);
}

}  // namespace Figures
