#include "tests/figures/NewPlayer.h"

#include <algorithm>
#include <functional>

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
void FitCards(CarData& car, bool pays) {
    for (int slot = 0; slot < static_cast<int>(car.UpgradeCards.size()); ++slot)
        for (auto& card : UpgradeRules::GetCardsBestFirst(slot)) {
            if (card->Id == car.UpgradeCards[slot]) break;
            if (pays && !UpgradeRules::Fits(car, *card))
                UpgradeRules::RaiseSlot(car, slot, DataModelUtils::GetLevel(*card));
            if (!UpgradeRules::Fits(car, *card)) continue;
            UpgradeRules::Install(car, card->Id);
            break;
        }
}

// All stars and levels that can be paid.
void Improve(CarData& car, bool spendsGold) {
    while (auto star = UpgradeRules::GetNextStar(car))
        if ((star->price.Id == ResourceIdConstants::GOLD && !spendsGold) || !UpgradeRules::AddStar(car)) break;
    FitCards(car, true);
    for (const std::string& id : List<std::string>(car.UpgradeCards))
        if (Ptr<CarCardData> card = CardUtils::GetCard(id))
            while (UpgradeRules::RaiseCard(*card)) continue;
    FitCards(car, true);
}

// New cars, the one that can become the best before the others, and the best one to race with.
void ImproveAll(bool spendsGold) {
    constexpr int Reserve = 20000;  // silver, for each better car
    for (auto& config : GlobalData::Configurations->Cars)
        if (CarUtils::GetCanClaimCar(config->blueprintId)) ClaimRules::Claim(config->id);
    List<Ptr<CarData>> cars = User().Cars;
    std::ranges::stable_sort(cars, std::greater(), [](auto& car) { return CarDataExtensions::GetCogMax(*car); });
    auto isRich = [](int reserves) {
        return UserProfileExtensions::GetResource(User(), ResourceIdConstants::SILVER) >= reserves * Reserve;
    };
    for (int i = 0; i < cars.Count(); ++i)
        if (isRich(i))
            Improve(*cars[i], spendsGold);
        else
            FitCards(*cars[i], false);
    for (auto& card : List<Ptr<CarCardData>>(Profile().CarUpgradeCards))
        while (isRich(3) && UpgradeRules::RaiseCard(*card)) continue;
    auto best = std::ranges::max_element(cars, {}, [](auto& car) { return CarDataExtensions::GetCog(*car, true); });
    UpgradeRules::Choose((*best)->Model);
}

}  // namespace

void CloseDialogs() {
    for (auto* dialog : Scenes::FindAll<DialogController>()) dialog->Close(false);
    GameRun::Wait(0.01f);  // they go with the frame
}

NewPlayer::NewPlayer() {
    Engine::Window::Resize(160, 90);
    GameRun::Until([] { return GameRun::IsOn(ScreenType::CarClaim); });
}

ReservedPrizes::Payout NewPlayer::TendGarage() {
    constexpr double Minutes = 3;
    ReservedPrizes::Payout payout = ReservedPrizes::Pay(User());
    GameDateTime::Initialize(GameDateTime::UtcNow() + TimeSpan::FromSeconds(Minutes * 60));
    if (takesPrizes) {
        for (int i = 0; i < GlobalData::Configurations->PathToGlory.Count(); ++i) PathToGlory::Claim(i);
        TendCrates();
    }
    ImproveAll(spendsGold);
    CloseDialogs();
    return payout;
}

}  // namespace Figures
