#include "game/hub/BetterCarPanel.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ClaimRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/UiController.h"
#include "game/ui/WayToHub.h"

namespace Game {

FIELDS(BetterCarContext, IsShown, Now, Before)
FIELDS(BetterCarPanel, isForWorse)
HANDLERS(BetterCarPanel, OnClickBack)

namespace {
constexpr const char* Reasons[] = {EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED, EventTypeConstants::CAR_TECH_UPDATED,
                                   EventTypeConstants::LOCALIZATION_CHANGED};
}

void BetterCarPanel::OnEnabled() {
    for (const char* reason : Reasons) Listen(EventManager::Instance(), reason, &BetterCarPanel::Update);
    Update();
}

Ptr<CarData> BetterCarPanel::Before() const {
    return isForWorse ? ClaimRules::GetCarBefore() : ClaimRules::GetBetterCarBefore();
}

void BetterCarPanel::Update() {
    auto context = ContextOf<BetterCarContext>(Object());
    Ptr<CarData> before = Before();
    context->IsShown = static_cast<bool>(before);
    if (!before) return;
    auto tell = [](const char* text, const CarData& car) {
        return LocalizationManager::Get(text, LocalizationManager::Get(car.Model), CarDataExtensions::GetCog(car));
    };
    context->Now = tell("better_car_now", *UserProfileExtensions::GetActiveCar(User()));
    context->Before = tell("better_car_back", *before);
}

void BetterCarPanel::OnClickBack() {
    if (Ptr<CarData> before = Before()) UiController::Instance()->StartTask(WayToHub::Open(before->Model));
}

}  // namespace Game
