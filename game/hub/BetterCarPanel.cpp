#include "game/hub/BetterCarPanel.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/hub/MapArenaScreenController.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ClaimRules.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(BetterCarContext, IsShown, Now, Before)
FIELDS(BetterCarPanel)
HANDLERS(BetterCarPanel, OnClickBack)

namespace {
constexpr const char* Reasons[] = {EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED, EventTypeConstants::CAR_TECH_UPDATED,
                                   EventTypeConstants::LOCALIZATION_CHANGED};
}

void BetterCarPanel::OnEnabled() {
    for (const char* reason : Reasons) EventManager::AddEventListener(reason, {this, &BetterCarPanel::Update});
    Update();
}
void BetterCarPanel::OnDisabled() {
    for (const char* reason : Reasons) EventManager::RemoveEventListener(reason, {this, &BetterCarPanel::Update});
}

void BetterCarPanel::Update() {
    auto context = ContextOf<BetterCarContext>(Object());
    Ptr<CarData> better = ClaimRules::GetBetterCarBefore();
    context->IsShown = static_cast<bool>(better);
    if (!better) return;
    auto tell = [](const char* text, const CarData& car) {
        return LocalizationManager::Get(text, LocalizationManager::Get(car.Model), CarDataExtensions::GetCog(car));
    };
    context->Now = tell("better_car_now", *UserProfileExtensions::GetActiveCar(*GlobalData::UserProfile));
    context->Before = tell("better_car_back", *better);
}

void BetterCarPanel::OnClickBack() {
    if (Ptr<CarData> better = ClaimRules::GetBetterCarBefore())
        FindInParents<MapArenaScreenController>()->OnShowSelectedCar(better->Model);
}

}  // namespace Game
