#include <algorithm>

#include "game/car/PlayerCarControl.h"
#include "game/data/GlobalData.h"
#include "game/online/NetworkUtils.h"
#include "game/presentation/AudioController.h"
#include "game/race/ChampionshipResultController.h"
#include "game/race/RaceController.h"
#include "game/race/RaceExit.h"
#include "game/race/RaceLooseController.h"
#include "game/race/RaceRewardsController.h"
#include "game/race/RaceScreenController.h"
#include "game/race/RaceWinController.h"
#include "game/rules/RaceBooking.h"
#include "game/ui/KeyButton.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

// A race is booked in the moment that decides it. Later its result is shown, and the way leads back to the hub, where
// the prizes are handed out.
namespace Game {

namespace {

int StuckInGear(const CarControl& car) {
    constexpr float Nearly = 0.97f;
    bool isLast = car.currentGearIndex + 1 >= car.carParams->transmission->NumOfGears();
    return isLast || car.Speed() < Nearly * car.CurrentGear().MaxSpeed ? 0 : car.currentGearIndex + 1;
}

}  // namespace

void RaceScreenController::Book() {
    driven = Figures();
    booked = RaceBooking::Book(*raceData, driven);
    if (raceData->Origin == RaceOrigin::Championship && driven.isWon && driven.seconds > 0)
        NetworkUtils::UpdateTopPlayerChampTime(Profile().ChampionshipLastID, driven.seconds,
                                               raceData->PlayerMember()->CarData);
}

Task<> RaceScreenController::EndRace() {
    // What the road's switches changed of the rivals ends with the race.
    for (auto& bot : RaceController::Instance()->BotCars()) bot->controlComp->carParams->Recalculate();

    context->IsVisibleGrayBackground = true;
    KeyButton::Answer();  // who still drives by a key doesn't mean the result
    if (raceData->Origin == RaceOrigin::Championship)
        co_await ShowTime();
    else
        co_await ShowResult();
    if (driven.isWon && raceData->Origin != RaceOrigin::Championship) co_await ShowRewards(booked.prizes);

    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    AudioController::Instance()->StopAll();
    AudioController::Instance()->AudioListenerSetActive(true);
    UiController::Instance()->ShowScreen(RaceExit::Screen(), {}, false);  // prizes wait for the hub
}

RaceFigures RaceScreenController::Figures() const {
    auto* race = RaceController::Instance();
    RaceFigures figures{.isWon = race->CheckRaceResult(), .isFinished = race->IsPlayerFinishedRace()};
    if (player->isFinished) figures.seconds = player->finishElapsedTime;
    figures.driftMetres = player->drifMetersTotal;
    figures.nitroMetres = player->totalNitroLenght;
    figures.nitroSeconds = player->totalNitroSeconds;
    figures.hits = race->PlayerDamage();
    figures.pickups = additionalPrizesCollected;

    const Car& winner =
        **std::ranges::min_element(race->CarsList(), {}, [](auto& car) { return car->controlComp->finishElapsedTime; });
    auto ratingOf = [&](const Car& car) {
        auto member = First(raceData->Members, [&](auto& entry) { return entry.CarData == car.carData; });
        return RaceMemberContext::RatingOf(*member, *raceData);
    };
    figures.secondsBehind = player->finishElapsedTime - winner.controlComp->finishElapsedTime;
    figures.rating = ratingOf(*race->PlayerCar());
    figures.winnersRating = ratingOf(winner);
    figures.slowingHits = player->slowingHits;
    figures.startedLate = player->startedLate;
    figures.isDrag = raceData->Type == RaceType::Drag;
    if (figures.isDrag) figures.stuckInGear = StuckInGear(*player);
    return figures;
}

Task<> RaceScreenController::ShowResult() {
    auto* ui = UiController::Instance();
    const List<Ptr<Car>>& cars = RaceController::Instance()->CarsList();
    if (driven.isWon) {
        auto dialog = ui->ShowDialog<RaceWinController>("RaceWin");
        dialog->Initialize(raceData, cars);
        co_await dialog->Wait();
    } else {
        auto dialog = ui->ShowDialog<RaceLooseController>("RaceLoose");
        dialog->Initialize(raceData, cars, driven, booked);
        co_await dialog->Wait();
    }
}

// Of a championship: what counts is the place among the players of the day.
Task<> RaceScreenController::ShowTime() {
    auto dialog = UiController::Instance()->ShowDialog<ChampionshipResultController>("ChampionshipResult");
    dialog->Initialize(driven.isWon, driven.seconds, booked.secondsBefore);
    co_await dialog->Wait();
}

Task<> RaceScreenController::ShowRewards(List<ResourceItem> prizes) {
    if (prizes.empty()) co_return;
    bool isTournament = raceData->Origin == RaceOrigin::Tournament;
    if (!isTournament && chipsCollected > 0) prizes.push_back({"lucky_chip", chipsCollected});
    auto dialog = UiController::Instance()->ShowDialog<RaceRewardsController>(isTournament ? "RaceRewardsTournament"
                                                                                           : "RaceRewardsLeague");
    dialog->Initialize(prizes, isTournament);
    co_await dialog->Wait();
}

}  // namespace Game
