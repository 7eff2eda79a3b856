#include "game/ui/WayToHub.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/CarContextManager.h"
#include "game/rules/UpgradeRules.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

Task<> WayToHub::Open(std::string model, bool closesWindows) {
    auto* ui = UiController::Instance();
    auto* shown = ui->GetCurrentScreen();
    if (shown && shown->Type == ScreenType::Map) {
        if (!model.empty()) shown->Renew(model);
    } else {
        co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
        auto car = CarContextManager::Instance()->GetCarGlobal(model);
        if (car && car->GetCarData()) UpgradeRules::Choose(model);
        ui->ShowScreen(ScreenType::Map, model, false);
    }
    if (closesWindows) EventManager::DispatchEvent(EventTypeConstants::CLOSE_ALL_DIALOGS);
}

std::string WayToHub::TextFor(const std::string& model) {
    return LocalizationManager::Get(model == Profile().ActiveCarModel ? "to_hub" : "cars_show");
}

}  // namespace Game
