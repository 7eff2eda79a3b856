#include "game/car/PlayerCarControl.h"
#include "game/data/CarDataExtensions.h"
#include "game/data/DataModelUtils.h"
#include "game/data/GlobalData.h"
#include "game/data/Seasons.h"
#include "game/data/UserProfileExtensions.h"
#include "game/economy/CrateSlotsUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/hub/SeriesUtils.h"
#include "game/online/LogAppEvents.h"
#include "game/presentation/AudioController.h"
#include "game/race/RaceController.h"
#include "game/race/RaceLooseController.h"
#include "game/race/RaceRewardGenerators.h"
#include "game/race/RaceRewardsController.h"
#include "game/race/RaceScreenController.h"
#include "game/race/RaceWinController.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

// What follows a race: its prizes and counts go into the profile, the result is shown, and the way leads back to the
// hub, where the prizes are handed out.
namespace Game {

namespace {

constexpr const char* CarExperience = "carXP";

ProfileData& Profile() { return *GlobalData::UserProfile->UserProfileData; }

void CountTournament(bool isWon, const std::string& model) {
    Ptr<TournamentData> tournament = UserProfileExtensions::GetCurrentTournamentData(Profile(), "", 0);
    if (isWon)
        ++tournament->Progress;
    else {
        ++tournament->Lose;
        if (!Extensions::Contains(tournament->UsedCars, model)) tournament->UsedCars.push_back(model);
    }
    tournament->UsedUCards[model] = tournament->lastUCardsSet;
}

}  // namespace

Task<> RaceScreenController::EndRace() {
    auto* race = RaceController::Instance();
    bool isWon = race->CheckRaceResult();
    bool isFinished = race->IsPlayerFinishedRace() || isWon;
    for (auto& bot : race->BotCars()) bot->controlComp->carParams->Recalculate();

    int wins = 0;  // of the series, before this race
    List<ResourceItem> prizes = TakePrizes(isWon, wins);
    for (auto& item : additionalPrizesCollected) DataModelUtils::AddOrUpdate(prizes, item);
    CountMissions(isWon, isFinished);
    if (isFinished) DataModelUtils::AddOrUpdate(prizes, {CarExperience, 1});
    if (isWon && raceData->Origin != RaceOrigin::Championship) ++Profile().DailyWinsTotal;
    Grant(prizes);
    EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME);

    context->IsVisibleGrayBackground = true;
    co_await ShowResult(isWon, wins);
    if (isWon && raceData->Origin != RaceOrigin::Championship) co_await ShowRewards(prizes);

    Started<> covered = SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    co_await covered;
    AudioController::Instance()->StopAll();
    AudioController::Instance()->AudioListenerSetActive(true);
    if (Profile().TutorialProgress == TutorialStage::FIRST_RACE) {
        Profile().TutorialProgress = TutorialStage::COMPLETED;
        EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME);
        EventManager::DispatchEvent(LogAppBasicEvent(LogAppEventType::TutorialComplete));
    }
    UiController::Instance()->ShowScreen(ScreenType::Map, {}, false);
}

List<ResourceItem> RaceScreenController::TakePrizes(bool isWon, int& wins) {
    using namespace RaceRewardGenerators;
    List<ResourceItem> prizes;
    bool isOldTutorial = raceData->IsTutorialEnabled && Profile().TutorialProgress != TutorialStage::FIRST_RACE;
    switch (raceData->Origin) {
        case RaceOrigin::Tournament:
            GenerateRewardTournament(prizes);
            CountTournament(isWon, raceData->PlayerMember()->CarData->Model);
            break;
        case RaceOrigin::Championship: break;
        case RaceOrigin::PVP:
            GenerateRewardPVP(prizes, isWon);
            Profile().PvpWins = isWon ? Profile().PvpWins + 1 : 0;
            break;
        default:
            if (isOldTutorial) break;
            GenerateRewardLeague(prizes, isWon, raceData->IsTutorialEnabled);
            if (auto crate = isWon ? CrateSlotsUtils::GetNextCrate() : nullptr) prizes.push_back({crate->id, 1});
    }
    if (SeriesProgressData* series = SeriesUtils::GetProgress(raceData->Origin)) {
        wins = series->Wins;
        if (isWon) SeriesUtils::CountWin(*series);
    }
    return prizes;
}

void RaceScreenController::CountMissions(bool isWon, bool isFinished) {
    RaceOrigin origin = raceData->Origin;
    DataModelUtils::UpdateRaceResultQuestsAndMissions(isWon, isFinished, *raceData->PlayerMember()->CarData, origin,
                                                      player->drifMetersTotal, RoundToInt(player->totalNitroLenght));
    auto count = [&](const char* action, float value) {
        UserProfileExtensions::UpdateMissionSponsoredDeltaProgress(Profile(), origin, isWon, action, value);
    };
    count("finish", isFinished ? 1 : 0);
    count("drift", player->drifMetersTotal);
    count("nitro", player->totalNitroSeconds);
    // Who leaves at the start has hit nothing, but drove no clean race either.
    if (isFinished) count("no_collision", static_cast<float>(RaceController::Instance()->PlayerDamage()));
    count("win", 0);
    count("win_in_a_row", 0);
}

// Most prizes wait in the profile until the hub hands them out.
void RaceScreenController::Grant(const List<ResourceItem>& prizes) {
    for (auto& prize : prizes) {
        bool isExperience = prize.Id == CarExperience;
        if (raceData->Origin != RaceOrigin::Tournament) {
            if (isExperience || raceData->Origin != RaceOrigin::Championship)
                Profile().ReservedPrizes[prize.Id] = prize.Amount;
        } else if (isExperience)
            CarDataExtensions::AddExperience(*raceData->PlayerMember()->CarData, prize.Amount);
        else
            UserProfileExtensions::AddResource(*GlobalData::UserProfile, prize);
    }
}

Task<> RaceScreenController::ShowResult(bool isWon, int wins) {
    auto* ui = UiController::Instance();
    const List<Ptr<Car>>& cars = RaceController::Instance()->CarsList();
    if (isWon) {
        auto dialog = ui->ShowDialog<RaceWinController>("RaceWin");
        dialog->Initialize(raceData, cars);
        co_await dialog->Wait();
    } else {
        auto dialog = ui->ShowDialog<RaceLooseController>("RaceLoose");
        dialog->Initialize(raceData, cars, wins);
        co_await dialog->Wait();
    }
}

Task<> RaceScreenController::ShowRewards(List<ResourceItem> prizes) {
    if (prizes.empty()) co_return;
    bool isTournament = raceData->Origin == RaceOrigin::Tournament;
    auto chips = Profile().ReservedPrizes.find("lucky_chip");
    if (!isTournament && chips != Profile().ReservedPrizes.end()) prizes.push_back({chips->first, chips->second});
    auto dialog = UiController::Instance()->ShowDialog<RaceRewardsController>(isTournament ? "RaceRewardsTournament"
                                                                                           : "RaceRewardsLeague");
    dialog->Initialize(prizes);
    co_await dialog->Wait();
}

}  // namespace Game
