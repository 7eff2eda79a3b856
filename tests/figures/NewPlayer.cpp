#include "tests/figures/NewPlayer.h"

#include <algorithm>

#include "engine/draw/Window.h"
#include "game/data/GlobalData.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/CarUtils.h"
#include "game/rules/CardUtils.h"
#include "game/rules/ClaimRules.h"
#include "game/rules/CrateSlotsUtils.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/PathToGlory.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/DialogController.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

// Opens what is ready, and starts the next one.
void TendCrates() {
    List<Ptr<CrateSlotData>> slots = Profile().CrateSlots;
    for (auto& slot : slots) {
        int seconds = CrateSlotsUtils::GetUnlockTime(*CrateSlotsUtils::GetConfig(*slot));
        if (slot->IsProcess && CrateSlotsUtils::GetRemaining(*slot, seconds).TotalSeconds() <= 0) {
            slot->SetIsOpen(true);
            CrateSlotsUtils::Open(slot);
        }
    }
    if (Profile().CrateSlots.empty() || !UserProfileExtensions::CheckCanStartOpeningCrateSlot(Profile())) return;
    Profile().CrateSlots.front()->IsProcess = true;
    Profile().CrateSlots.front()->StartTime = GameDateTime::UtcNow();
}

// The best card that each slot takes; better ones as far as silver reaches.
void FitCards(CarData& car) {
    for (int slot = 0; slot < static_cast<int>(car.UpgradeCards.size()); ++slot)
        for (auto& card : UpgradeRules::GetCardsBestFirst(slot)) {
            if (!UpgradeRules::Fits(car, *card)) UpgradeRules::RaiseSlot(car, slot, DataModelUtils::GetLevel(*card));
            if (!UpgradeRules::Fits(car, *card)) continue;
            UpgradeRules::Install(car, card->Id);
            break;
        }
}

// New cars, the best one to race with, and for that one all stars and levels that can be paid.
void Improve() {
    for (auto& config : GlobalData::Configurations->Cars)
        if (CarUtils::GetCanClaimCar(config->blueprintId)) ClaimRules::Claim(config->id);
    FitCards(*UserProfileExtensions::GetActiveCar(User()));
    for (auto& car : User().Cars) FitCards(*car);
    auto best =
        std::ranges::max_element(User().Cars, {}, [](auto& car) { return CarDataExtensions::GetCog(*car, true); });
    CarData& car = **best;
    UpgradeRules::Choose(car.Model);
    UpgradeRules::AddStar(car);
    for (const std::string& id : car.UpgradeCards)
        if (Ptr<CarCardData> card = CardUtils::GetCard(id))
            while (UpgradeRules::RaiseCard(*card)) continue;
    FitCards(car);
}

}  // namespace

NewPlayer::NewPlayer() {
    Engine::Window::Resize(160, 90);
    GameRun::Until([] { return GameRun::IsOn(ScreenType::CarClaim); });
    ClaimRules::Claim(GlobalData::Configurations->Cars.front()->id);
}

ReservedPrizes::Payout NewPlayer::TendGarage() {
    constexpr double Minutes = 3;
    ReservedPrizes::Payout payout = ReservedPrizes::Pay(User());
    GameDateTime::Initialize(GameDateTime::UtcNow() + TimeSpan::FromSeconds(Minutes * 60));
    for (int i = 0; i < GlobalData::Configurations->PathToGlory.Count(); ++i) PathToGlory::Claim(i);
    TendCrates();
    Improve();
    for (auto* dialog : Scenes::FindAll<DialogController>()) dialog->Close(false);  // "No silver", and what crates held
    GameRun::Wait(0.01f);                                                           // they go with the frame
    return payout;
}

}  // namespace Figures
