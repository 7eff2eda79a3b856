#include "game/rules/RacePayment.h"

#include "game/data/GlobalData.h"
#include "game/frame/Extensions.h"
#include "game/rules/Championships.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/CrateSlotsUtils.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/RaceData.h"
#include "game/rules/RaceRewardGenerators.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::RacePayments {

namespace {

void CountTournament(bool isWon, const std::string& model) {
    Ptr<TournamentData> tournament = UserProfileExtensions::GetCurrentTournamentData(Profile(), "", 0);
    tournament->IsStarted = true;  // a new day forgets a run without a win, also while its race is prepared
    if (isWon)
        ++tournament->Progress;
    else {
        ++tournament->Lose;
        if (!Extensions::Contains(tournament->UsedCars, model)) tournament->UsedCars.push_back(model);
    }
    tournament->UsedUCards[model] = tournament->lastUCardsSet;
}

// Rating, silver and the next crate: series and most others.
RacePayment League(const RaceData& race, bool isWon) {
    RacePayment payment;
    // Who drives the tutorial once more does it for the fun.
    if (race.IsTutorialEnabled && Profile().TutorialProgress != TutorialStage::FIRST_RACE) return payment;
    RaceRewardGenerators::GenerateRewardLeague(payment.prizes, isWon, race.IsTutorialEnabled);
    if (auto crate = isWon ? CrateSlotsUtils::GetNextCrate() : nullptr) payment.prizes.push_back({crate->id, 1});
    return payment;
}

// Also the prize of the step, and the next one.
RacePayment TestDrive(const RaceData& race, bool isWon) {
    RacePayment payment = League(race, isWon);
    auto* step = std::get_if<Ptr<TestDriveConfig>>(&race.MetaData);
    if (!isWon || !step || !*step) return payment;
    for (auto& prize : ConfigurationsUtils::ParseResources((*step)->prize))
        DataModelUtils::AddOrUpdate(payment.prizes, prize);
    payment.count = [] { ++Profile().TestDriveProgress; };
    return payment;
}

RacePayment Duel(const RaceData&, bool isWon) {
    RacePayment payment{.count = [isWon] { Profile().PvpWins = isWon ? Profile().PvpWins + 1 : 0; }};
    RaceRewardGenerators::GenerateRewardPVP(payment.prizes, isWon);
    return payment;
}

RacePayment Tournament(const RaceData& race, bool isWon) {
    RacePayment payment{
        .count = [isWon, model = race.PlayerMember()->CarData->Model] { CountTournament(isWon, model); },
        .isAtOnce = true};
    RaceRewardGenerators::GenerateRewardTournament(payment.prizes);
    return payment;
}

RacePayment Championship(const RaceData&, bool) {
    return {.keepTime = Championships::StoreTime, .paysPickups = false, .isDailyWin = false};
}

RacePayment Minigame(const RaceData&, bool) { return {.isMinigame = true}; }

}  // namespace

RacePayment Of(const RaceData& race, bool isWon) {
    switch (race.Origin) {
        case RaceOrigin::BrakeRaces:
        case RaceOrigin::Donuts: return Minigame(race, isWon);
        case RaceOrigin::Tournament: return Tournament(race, isWon);
        case RaceOrigin::Championship: return Championship(race, isWon);
        case RaceOrigin::PVP: return Duel(race, isWon);
        case RaceOrigin::TestDrive: return TestDrive(race, isWon);
        default: return League(race, isWon);
    }
}

}  // namespace Game::RacePayments
