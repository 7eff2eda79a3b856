#include "game/hub/SeriesAutoraceController.h"

#include "game/hub/AutoraceCutsceneController.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/MapSceneManager.h"
#include "game/race/RaceLooseController.h"
#include "game/race/RaceRewardsController.h"
#include "game/ui/KeyButton.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"
#include "game/ui/WayToHub.h"

namespace Game {

FIELDS(SeriesAutoraceController)

Task<> SeriesAutoraceController::Open(RaceOrigin series) {
    auto* splash = SplashScreenController::Instance();
    if (splash->IsActive()) co_return;
    auto race = Autoraces::Run(series);
    if (!race) {
        UiController::Instance()->ShowDialog("Alerts/AutopilotTicketAlert");
        co_return;
    }
    co_await splash->ShowByType(SplashScreenType::DEFAULT);
    UiController::Instance()->ShowScreen(ScreenType::DragRacers, *race, false);
}

void SeriesAutoraceController::Initialize(const ScreenData& data) {
    StartTask(Show(ScreenDataAs<Autoraces::AutoraceSeriesRaceData>(data)));
}

Task<> SeriesAutoraceController::Show(Autoraces::AutoraceSeriesRaceData race) {
    auto* ui = UiController::Instance();
    co_await UiController::LoadScene("Menu");
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::DRAG_RACERS);
    auto* place = AutoraceCutsceneController::Instance();
    place->SpawnCar(race.playerCar);
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::Silence);
    SetInit(true);
    co_await SplashScreenController::Instance()->Hide();
    co_await place->StartTask(place->Animate(race.isWon));
    KeyButton::Answer();  // who can't wait for the result hasn't read it
    if (race.isWon) {
        auto dialog = ui->ShowDialog<RaceRewardsController>("RaceRewardsLeague");
        dialog->Initialize(race.prizes);
        co_await dialog->Wait();
    } else {
        auto dialog = ui->ShowDialog<RaceLooseController>("RaceLoose");
        dialog->InitializeAuto(race.rating);
        co_await dialog->Wait();
    }
    ui->StartTask(WayToHub::Open());
}

}  // namespace Game
