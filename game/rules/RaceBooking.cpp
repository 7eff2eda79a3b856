#include "game/rules/RaceBooking.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/LogAppEvents.h"
#include "game/rules/Blueprints.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/DailyWins.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/MissionsIdsConstants.h"
#include "game/rules/RacePayment.h"
#include "game/rules/ReservedPrizes.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::RaceBooking {

void UpdateRaceResultQuestsAndMissions(bool raceResult, bool finished, const CarData& carData, RaceOrigin, float drift,
                                       float nitro) {
    using namespace MissionsIdsConstants;
    ProfileData& profile = Profile();
    UserProfileExtensions::UpdateAchievementsDeltaProgress(profile, raceResult ? WIN_RACE : LOOSE_RACE, 1);
    UserProfileExtensions::UpdateAchievementsDeltaProgress(profile, TOTAL_RACES, 1);

    auto car = ConfigurationsExtensions::GetStockConfiguration(carData);
    std::string classId = ConfigurationsExtensions::GetClassConfiguration(carData)->id;
    std::string rarity = Blueprints::RarityOf(car->blueprintId);
    const std::pair<const char*, float> actions[] = {
        {"win", raceResult}, {"finish", raceResult || finished}, {"drift", drift}, {"nitro", nitro}};
    for (auto& [action, amount] : actions) {
        if (!(amount > 0)) continue;
        UserProfileExtensions::UpdateQuestDeltaProgress(profile, action, {"car", classId}, amount);
        UserProfileExtensions::UpdateQuestDeltaProgress(profile, action, {"car", rarity}, 1);  // races, never metres
    }
}

using ResourceIdConstants::EXPERIENCE_CAR;

namespace {

std::optional<int> RatingIn(const List<ResourceItem>& prizes) {
    for (auto& prize : prizes)
        if (prize.Id == ResourceIdConstants::LEAGUE_RATING_POINTS || prize.Id == ResourceIdConstants::PVP_POINTS)
            return prize.Amount;
    return {};
}

int CountSeries(RaceOrigin origin, const RaceFigures& figures) {
    SeriesProgressData* series = SeriesUtils::GetProgress(origin);
    if (!series) return 0;
    int before = series->Wins;
    if (figures.isWon) SeriesUtils::CountWin(*series);
    return before;
}

void CountMissions(const RaceData& race, const RaceFigures& figures, bool isFinished) {
    UpdateRaceResultQuestsAndMissions(figures.isWon, isFinished, *race.PlayerMember()->CarData, race.Origin,
                                      figures.driftMetres, static_cast<float>(RoundToInt(figures.nitroMetres)));
    auto count = [&](const char* action, float value) {
        UserProfileExtensions::UpdateMissionSponsoredDeltaProgress(Profile(), race.Origin, figures.isWon, action,
                                                                   value);
    };
    count("finish", isFinished);
    count("drift", figures.driftMetres);
    count("nitro", figures.nitroSeconds);
    // Who leaves at the start has hit nothing, but drove no clean race either.
    if (isFinished) count("no_collision", static_cast<float>(figures.hits));
    count("win", 0);
    count("win_in_a_row", 0);
}

void GiveAtOnce(const List<ResourceItem>& prizes, CarData& car) {
    for (auto& prize : prizes)
        if (prize.Id == EXPERIENCE_CAR)
            CarDataExtensions::AddExperience(car, prize.Amount);
        else
            UserProfileExtensions::AddResource(User(), prize);
}

// After the prizes, which are others for the first race of all.
void EndTutorial() {
    if (Profile().TutorialProgress != TutorialStage::FIRST_RACE) return;
    Profile().TutorialProgress = TutorialStage::COMPLETED;
    EventManager::DispatchEvent(LogAppBasicEvent(LogAppEventType::TutorialComplete));
}

}  // namespace

Booked Book(const RaceData& race, const RaceFigures& figures) {
    SeriesUtils::End();
    const bool isFinished = figures.isFinished || figures.isWon;
    RacePayment payment = RacePayments::Of(race, figures.isWon);
    Booked booked{.prizes = payment.prizes, .rating = RatingIn(payment.prizes)};
    if (payment.paysPickups)
        for (auto& pickup : figures.pickups) DataModelUtils::AddOrUpdate(booked.prizes, pickup);
    if (isFinished && !payment.isMinigame) DataModelUtils::AddOrUpdate(booked.prizes, {EXPERIENCE_CAR, 1});

    if (payment.count) payment.count();
    if (payment.keepTime)
        booked.secondsBefore = payment.keepTime(figures.isWon ? figures.seconds : 0, *race.PlayerMember()->CarData);
    booked.winsBefore = CountSeries(race.Origin, figures);
    if (figures.isWon && payment.isDailyWin) DailyWins::CountWin();
    CountMissions(race, figures, isFinished);
    if (payment.isAtOnce)
        GiveAtOnce(booked.prizes, *race.PlayerMember()->CarData);
    else
        ReservedPrizes::Add(Profile(), booked.prizes);
    if (!payment.isMinigame) EndTutorial();
    SaveGame();
    EventManager::DispatchEvent(EventTypeConstants::RACE_BOOKED);
    return booked;
}

}  // namespace Game::RaceBooking
