#include "game/hub/RaceStarter.h"

#include <algorithm>
#include <optional>

#include "game/data/ConfigurationsExtensions.h"
#include "game/data/GlobalData.h"
#include "game/data/UserProfileExtensions.h"
#include "game/frame/ApplicationManager.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/hub/LeagueUtils.h"
#include "game/hub/MapSceneManager.h"
#include "game/hub/SeriesUtils.h"
#include "game/online/LogAppEvents.h"
#include "game/online/NetworkUtils.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/PrerenderRaceCarPlaceController.h"
#include "game/race/RaceGenerators.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game::RaceStarter {

namespace {

struct Kind {
    RaceOrigin origin;
    Ptr<RaceData> (*generate)(const Ptr<CarData>& player, const RaceGenerators::Rivals& rivals, bool autorace);
    SplashScreenType card;
};
constexpr Kind kinds[] = {
    {RaceOrigin::CrowdRaces, RaceGenerators::GenerateRaceCrowdRaces, SplashScreenType::RACE_CROWD_SERIES},
    {RaceOrigin::GhostRaces, RaceGenerators::GenerateGhostRun, SplashScreenType::RACE_GHOSTRACE_SERIES},
    {RaceOrigin::TimeTrials, RaceGenerators::GenerateRaceTimeTrials, SplashScreenType::RACE_TIMETRIALS_SERIES},
    {RaceOrigin::DragRacers, RaceGenerators::GenerateRaceDragRacers, SplashScreenType::RACE_DRAG_SERIES},
    {RaceOrigin::DragNRace, RaceGenerators::GenerateDragNRace, SplashScreenType::RACE_DRAGNRACE_SERIES},
    {RaceOrigin::DriftTrains, RaceGenerators::GenerateRaceDriftTrains, SplashScreenType::RACE_DRIFT_SERIES},
};

struct Asked {
    RaceOrigin series;
    bool isFirst;  // the one that shows a new player how to drive, whatever he chose
};

bool running = false;
std::optional<Asked> last;

// Also ends when the start is dropped with its screen.
struct Guard {
    Guard() { running = true; }
    ~Guard() { running = false; }
    Guard(const Guard&) = delete;
};

UserData& User() { return *GlobalData::UserProfile; }

bool HasMatchmaking() {
    auto* application = ApplicationManager::Instance();
    return application->isOnline && application->isOnlineMatchmaking &&
           LeagueUtils::GetCurrentLeague()->index >=
               ConfigurationsExtensions::GetConstantInt("unlockOnlineMatchMakingFromArena");
}

Task<> FindRivals(Ptr<CarData> player, RaceOrigin series, Rivals rivals) {
    Started<> covered = SplashScreenController::Instance()->ShowByType(SplashScreenType::RIVALS_LOAD, true);
    co_await covered;
    if (rivals == Rivals::Fresh && HasMatchmaking())
        co_await NetworkUtils::GenerateSeriesRivalsOnline();
    else
        SeriesUtils::GenerateSeriesRivals(player, series);
}

// In the scene of the menu, so something has to cover it.
Task<> TakePicture(Ptr<RaceData> race) {
    Started<> covered = SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    co_await covered;
    Ref<SceneObject> place = Instantiate(ResourcesManager::Load<Template>("Prefabs/PrerenderSpawners/Prerender"));
    co_await place->Get<PrerenderRaceCarPlaceController>().Shot(race);
    place->DestroyNow();
}

Task<> Open(Ptr<RaceData> race, SplashScreenType card) {
    if (MapSceneManager::IsInstantiated()) co_await TakePicture(race);
    if (std::exchange(User().LoadNextRace, false) | std::exchange(User().RetryCurrentRace, false)) {
        Started<> unloaded = UiController::UnloadScenes();
        co_await unloaded;
    }
    Started<> covered = SplashScreenController::Instance()->ShowByType(card, true, race);
    co_await covered;
    co_await NetworkUtils::UpdateTime();
    UiController::Instance()->ShowScreen(ScreenType::Race, race);
}

Task<> RunSeries(Asked asked, Rivals rivals) {
    Guard guard;
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::RaceLoading);
    Ptr<CarData> player = UserProfileExtensions::GetActiveCar(User());
    if (rivals == Rivals::Fresh || SeriesUtils::botsSeries.empty()) co_await FindRivals(player, asked.series, rivals);

    const Kind& kind = *std::ranges::find(kinds, asked.series, &Kind::origin);
    Ptr<RaceData> race = asked.isFirst ? RaceGenerators::GenerateRaceTutorial(player)
                                       : kind.generate(player, SeriesUtils::botsSeries, false);
    SeriesUtils::botsSeries.clear();
    EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME);
    SplashScreenType card = asked.isFirst ? SplashScreenType::RACE_CROWD_SERIES : kind.card;
    co_await Open(race, card);
}

Task<> RunRace(Ptr<RaceData> race, SplashScreenType card) {
    Guard guard;
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::RaceLoading);
    co_await Open(race, card);
}

void StartSeries(Asked asked, Rivals rivals) {
    if (running) return;
    last = asked;
    SeriesUtils::GetProgress(asked.series)->ResetWins = true;
    UiController::Instance()->GetCurrentScreen()->StartTask(RunSeries(asked, rivals));
    std::string name = UserProfileExtensions::GetMissionType(asked.series);
    if (!name.empty()) EventManager::DispatchEvent(LogAppBasicEvent(LogAppEventType::RaceStart, {{"name", name}}));
}

}  // namespace

bool IsRunning() { return running; }

void Start(RaceOrigin series, Rivals rivals) {
    bool isFirst = User().UserProfileData->TutorialProgress == TutorialStage::FIRST_RACE;
    StartSeries({series, isFirst}, rivals);
}

void Start(Ptr<RaceData> race, SplashScreenType card) {
    if (running) return;
    last = std::nullopt;
    UiController::Instance()->GetCurrentScreen()->StartTask(RunRace(std::move(race), card));
}

bool IsRepeatAsked() {
    return User().RetryCurrentChampionship || (last && (User().LoadNextRace || User().RetryCurrentRace));
}

void Repeat() {
    if (!std::exchange(User().RetryCurrentChampionship, false)) return StartSeries(*last, Rivals::Kept);
    Ptr<RaceData> race = User().RetryCurrentChampionshipRaceData;
    Start(race,
          race->Type == RaceType::Regular ? SplashScreenType::RACE_CROWD_SERIES : SplashScreenType::RACE_DRAG_SERIES);
}

}  // namespace Game::RaceStarter
