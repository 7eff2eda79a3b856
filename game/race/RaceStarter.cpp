#include "game/race/RaceStarter.h"

#include <utility>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/LogAppEvents.h"
#include "game/frame/ResourcesManager.h"
#include "game/online/NetworkManager.h"
#include "game/online/NetworkUtils.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/MapSceneManager.h"
#include "game/race/PrerenderRaceCarPlaceController.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game::RaceStarter {

namespace {

struct Asked {
    RaceOrigin series;
    bool isFirst;  // the one that shows a new player how to drive, whatever he chose
};

bool running = false;
int holds = 0;
std::function<bool()> again;  // starts the last race once more, if it can

// Also ends when the start is dropped with its screen.
struct Guard {
    Guard() { running = true; }
    ~Guard() { running = false; }
    Guard(const Guard&) = delete;
};

bool HasMatchmaking() {
    auto* network = NetworkManager::Instance();
    return network->isOnline && network->isOnlineMatchmaking &&
           LeagueUtils::GetCurrentLeague()->index >=
               ConfigurationsExtensions::GetConstantInt("unlockOnlineMatchMakingFromArena");
}

Task<> FindRivals(Ptr<CarData> player, RaceOrigin series, Rivals rivals) {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::RIVALS_LOAD, true);
    if (rivals == Rivals::Fresh && HasMatchmaking())
        SeriesUtils::GenerateSeriesRivalsOnline(co_await NetworkUtils::GetSeriesRivals());
    else
        SeriesUtils::GenerateSeriesRivals(player, series);
}

// In the scene of the menu, so something has to cover it.
Task<> TakePicture(Ptr<RaceData> race) {
    const bool hasNewRivals = race->Origin == RaceOrigin::Tournament;
    co_await SplashScreenController::Instance()->ShowByType(hasNewRivals ? SplashScreenType::RIVALS_LOAD
                                                                         : SplashScreenType::DEFAULT);
    Ref<SceneObject> place = Instantiate(ResourcesManager::Load<Template>("Prefabs/PrerenderSpawners/Prerender"));
    co_await place->Get<PrerenderRaceCarPlaceController>().Shot(race);
    place->DestroyNow();
}

Task<> Open(Ptr<RaceData> race, SplashScreenType card, std::function<void()> begin = {}) {
    const bool isPictured = card != SplashScreenType::DEFAULT && !race->prerenderSettings.empty();
    if (isPictured && MapSceneManager::IsInstantiated()) co_await TakePicture(race);
    if (std::exchange(User().RetryCurrentRace, false)) co_await UiController::UnloadScenes();
    co_await SplashScreenController::Instance()->ShowByType(card, true, race);
    co_await NetworkUtils::UpdateTime();
    co_await Until([] { return holds == 0; });
    if (begin) begin();
    UiController::Instance()->ShowScreen(ScreenType::Race, race);
}

Task<> RunSeries(Asked asked, Rivals rivals) {
    Guard guard;
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::RaceLoading);
    Ptr<CarData> player = UserProfileExtensions::GetActiveCar(User());
    List<Ptr<RaceMember>> bots = SeriesUtils::HandOutRivals();
    if (rivals == Rivals::Fresh || bots.empty()) {
        co_await FindRivals(player, asked.series, rivals);
        bots = SeriesUtils::HandOutRivals();
    }

    const RaceKind& kind = RaceKinds::Of(asked.series);
    Ptr<RaceData> race = asked.isFirst ? RaceGenerators::GenerateRaceTutorial(player)
                                       : RaceGenerators::OfSeries(asked.series)(player, bots, false);
    co_await Open(race, asked.isFirst ? SplashScreenType::RACE_CROWD_SERIES : kind.card);
}

Task<> RunRace(Ptr<RaceData> race, SplashScreenType card, std::function<void()> begin) {
    Guard guard;
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::RaceLoading);
    co_await Open(race, card, begin);
}

void StartSeries(Asked asked, Rivals rivals) {
    if (running) return;
    again = [=] {
        StartSeries(asked, Rivals::Kept);
        return true;
    };
    // Before rivals and road are made, which both go by the wins in a row.
    SeriesUtils::Validate(*SeriesUtils::GetProgress(asked.series));
    SeriesUtils::Begin(asked.series);  // who leaves the game behind the card has lost them, too
    UiController::Instance()->GetCurrentScreen()->StartTask(RunSeries(asked, rivals));
    std::string name = UserProfileExtensions::GetMissionType(asked.series);
    if (!name.empty()) EventManager::DispatchEvent(LogAppBasicEvent(LogAppEventType::RaceStart, {{"name", name}}));
}

bool StartOne(const Maker& make, SplashScreenType card, const std::function<void()>& begin) {
    if (running) return true;
    again = [=] { return StartOne(make, card, begin); };
    Ptr<RaceData> race = make();
    if (race) UiController::Instance()->GetCurrentScreen()->StartTask(RunRace(race, card, begin));
    return race != nullptr;
}

}  // namespace

Hold::Hold() { ++holds; }
Hold::~Hold() { --holds; }

bool IsRunning() { return running; }

void Start(RaceOrigin series, Rivals rivals) {
    bool isFirst = Profile().TutorialProgress == TutorialStage::FIRST_RACE;
    StartSeries({series, isFirst}, rivals);
}

void Start(Maker make, SplashScreenType card, std::function<void()> begin) { StartOne(make, card, begin); }

bool Repeat() {
    if (!again || !User().RetryCurrentRace) return false;
    auto start = again;        // a copy, since it sets `again` anew
    if (start()) return true;  // Open() takes the wish back when it gets there
    User().RetryCurrentRace = false;
    return false;
}

}  // namespace Game::RaceStarter
