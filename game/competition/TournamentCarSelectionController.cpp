#include "game/competition/TournamentCarSelectionController.h"

#include <algorithm>

#include "game/competition/TournamentCarPrepareController.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/presentation/CarRenders.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/Tournaments.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(TournamentCarSlotItem, HasCard, CardImage)
FIELDS(TournamentCarItem, Image, Name, CogText, IsSelected, Slots)
HANDLERS(TournamentCarItem, ClickHandler)
FIELDS(TournamentCarSelectionContext, Cars, CanGoOn)
FIELDS(TournamentCarSelectionController)
HANDLERS(TournamentCarSelectionController, NextHandler)

void TournamentCarSlotItem::Initialize(const std::string& id) {
    CarCardDataBase card;
    card.Id = id;
    auto config = DataModelUtils::GetConfig(card);
    HasCard = config != nullptr;
    if (config) CardImage = ResourcesManager::Load<Sprite>("Sprites/{0}", config->imgObject);
}

void TournamentCarItem::Initialize(const TournamentData& tournament, const Ptr<CarData>& car) {
    List<std::string> cards = Tournaments::LastCards(tournament, *car);
    carData = car;
    cogBase = Tournaments::CogWith(*car, cards);
    CogText = Format("{0} + {1}", cogBase, cogBase - Tournaments::CogWith(*car, {}));
    Name = LocalizationManager::Get(car->Model);
    Image = CarUtils::GetCarRender(car);
    for (auto& card : cards) {
        auto slot = New<TournamentCarSlotItem>();
        slot->Initialize(card);
        Slots.Add(slot);
    }
}

void TournamentCarItem::ClickHandler() {
    if (clickHandler) clickHandler(*this);
}

void TournamentCarSelectionController::Initialize() {
    ProfileData& profile = *GlobalData::UserProfile->UserProfileData;
    context = ContextOf<TournamentCarSelectionContext>(Object());
    tournament = UserProfileExtensions::GetCurrentTournamentData(profile, "", 0);
    tournamentConfig = Tournaments::ConfigOf(profile.CurrentTournamentID);
    FilterCars();
}

void TournamentCarSelectionController::FilterCars() {
    List<Ptr<TournamentCarItem>> items;
    for (auto& car : Tournaments::CarsFor(*tournamentConfig)) {
        auto item = New<TournamentCarItem>();
        item->Initialize(*tournament, car);
        item->clickHandler = [this](auto& chosen) { Select(chosen); };
        items.push_back(item);
    }
    std::ranges::stable_sort(items, std::greater(), [](auto& item) { return item->cogBase; });
    for (auto& item : items) context->Cars.Add(item);
    context->CanGoOn = !items.empty();
    if (!items.empty()) Select(*items[0]);
}

void TournamentCarSelectionController::Select(const TournamentCarItem& chosen) {
    for (auto& item : context->Cars) item->IsSelected = item.Get() == &chosen;
}

void TournamentCarSelectionController::NextHandler() {
    for (auto& item : context->Cars) {
        if (!item->IsSelected) continue;
        UiController::Instance()
            ->ShowDialog<TournamentCarPrepareController>("TournamentCarPrepare")
            ->Initialize(tournament, item->carData);
        Close(true);
        return;
    }
}

}  // namespace Game
