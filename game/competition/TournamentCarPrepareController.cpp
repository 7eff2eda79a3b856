#include "game/competition/TournamentCarPrepareController.h"

#include "game/competition/TournamentUCardSelectionController.h"
#include "game/data/GlobalData.h"
#include "game/data/Rarity.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/hub/RaceStarter.h"
#include "game/presentation/CarRenders.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/Tournaments.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(TournamentCarPrepareSlot, HasCard, CanInstall, Type, Level, CanInstallText, Rarity, Icon)
HANDLERS(TournamentCarPrepareSlot, ClickHandler)
FIELDS(TournamentCarPrepareContext, CarImage, Name, CogText, CogMinText, CogMaxText, CanStart, Slots)
FIELDS(TournamentCarPrepareController)
HANDLERS(TournamentCarPrepareController, NextHandler)

namespace {

SplashScreenType CardOf(const std::string& raceType) {
    if (raceType == "race") return SplashScreenType::RACE_CROWD_SERIES;
    if (raceType == "dragnrace") return SplashScreenType::RACE_DRAGNRACE_SERIES;
    return SplashScreenType::RACE_DRAG_SERIES;
}

}  // namespace

void TournamentCarPrepareSlot::UpdateWith(const TournamentConfig& config, const std::string& id) {
    canInstallCards = Tournaments::CardsFor(config, slotIndex).Count();
    Type = LocalizationManager::Get(CarUpgradeCardsConfig::GetSlotType(slotIndex));
    CanInstallText = std::to_string(canInstallCards);
    auto card =
        First(GlobalData::UserProfile->UserProfileData->CarUpgradeCards, [&](auto& owned) { return owned.Id == id; });
    auto kind = card ? DataModelUtils::GetConfig(*card) : nullptr;
    HasCard = kind != nullptr;
    CanInstall = !kind && canInstallCards > 0;
    if (!kind) return;
    Level = std::to_string(DataModelUtils::GetLevel(*card));
    Rarity = RarityUtils::GetRaritySortingIndex(kind->rarity);
    Icon = ResourcesManager::Load<Sprite>("Sprites/{0}", kind->imgObject);
}

void TournamentCarPrepareSlot::ClickHandler() {
    if (clickHandler && canInstallCards > 0) clickHandler(slotIndex);
}

void TournamentCarPrepareController::Initialize(const Ptr<TournamentData>& of, const Ptr<CarData>& car) {
    context = ContextOf<TournamentCarPrepareContext>(Object());
    tournament = of;
    tournamentConfig = Tournaments::ConfigOf(tournament->TournamentID);
    carData = car;
    currentCards = Tournaments::LastCards(*tournament, *car);
    context->CarImage = CarUtils::GetCarRender(car);
    context->Name = LocalizationManager::Get(car->Model);
    for (int i = 0; i < currentCards.Count(); ++i) {
        auto slot = New<TournamentCarPrepareSlot>();
        slot->slotIndex = i;
        slot->UpdateWith(*tournamentConfig, currentCards[i]);
        slot->clickHandler = [this](int index) { SlotSelectionHandler(index); };
        context->Slots.Add(slot);
    }
    context->CogMinText = tournamentConfig->cogMin > 0 ? Format("MIN {0}", tournamentConfig->cogMin) : "";
    context->CogMaxText = tournamentConfig->cogMax > 0 ? Format("MAX {0}", tournamentConfig->cogMax) : "";
    UpdateCog();
}

void TournamentCarPrepareController::UpdateCog() {
    int cog = Tournaments::CogWith(*carData, currentCards);
    context->CanStart = Tournaments::AllowsCog(*tournamentConfig, cog);
    context->CogText = Format("{0} + {1}", cog, cog - Tournaments::CogWith(*carData, {}));
}

void TournamentCarPrepareController::SlotSelectionHandler(int slotIndex) {
    UiController::Instance()
        ->ShowDialog<TournamentUCardSelectionController>("TournamentUCardSelection")
        ->Initialize(tournament, slotIndex, currentCards, carData, [self = Ref(this)](auto& card, int index) {
            if (self) self->CardSelectedHandler(card, index);
        });
}

void TournamentCarPrepareController::CardSelectedHandler(const Ptr<CarCardData>& card, int slotIndex) {
    currentCards[slotIndex] = card ? card->Id : "";
    context->Slots[slotIndex]->UpdateWith(*tournamentConfig, currentCards[slotIndex]);
    UpdateCog();
}

void TournamentCarPrepareController::NextHandler() {
    if (!context->CanStart || RaceStarter::IsRunning()) return;
    auto make = [config = tournamentConfig, data = tournament, car = carData, cards = currentCards] {
        return Tournaments::MakeRace(config, *data, car, cards);
    };
    RaceStarter::Start(make, CardOf(tournamentConfig->raceType));
    Close(true);
}

}  // namespace Game
