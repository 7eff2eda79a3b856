#include "game/race/RaceHudController.h"

#include <cmath>

#include "engine/core/Time.h"
#include "game/car/Car.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/TrajectoryController.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/race/RaceController.h"
#include "game/race/RaceScreenController.h"
#include "game/race/RaceTexts.h"
#include "game/race/TriggersController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(RaceHudContext, IsUiVisisble, TrackProgress, ProgressPlayer, WinStatus, PlayerPlace, Racers, PlayerDiff,
       IsGoodDiff, IsBadDiff, IsChampionshipUI, ChampionshipTime)
FIELDS(RaceHudController)
HANDLERS(RaceHudController, OnPauseButton)
FIELDS(RaceNitroHudController, chargeText, timeAnimation, nitroColor, superNitroColor, nitroIco, nitroProgress,
       tachometer, content)

void RaceHudController::OnCreated() {
    auto* race = RaceController::Instance();
    context = ContextOf<RaceHudContext>(Object());
    context->IsChampionshipUI = race->RaceData()->Origin == RaceOrigin::Championship;
    context->Racers = "/" + std::to_string(race->CarsList().Count());
    player = dynamic_cast<PlayerCarControl&>(*race->PlayerCar()->controlComp);
    nitro = player->GetCarModifier<NitroCarModifier>();
    Listen(EventManager::Instance(), EventTypeConstants::RACE_UI_SHOW, &RaceHudController::OnRaceUiShowHandler);
    Listen(EventManager::Instance(), RacePhaseChangedEvent::RACE_PHASE_CHANGED,
           &RaceHudController::OnRacePhaseChagedHandler);
}
void RaceHudController::OnRacePhaseChagedHandler(const RacePhaseChangedEvent& event) {
    if (event.Phase == RacePhase::FinishStarted) context->IsUiVisisble = false;
}

void RaceHudController::OnPauseButton() { FindInParents<RaceScreenController>()->OnPauseClick(); }

float RaceHudController::ProgressOf(const CarControl& car) {
    const TriggersData& triggers = TriggersController::Instance()->triggersData;
    float start = triggers.startRoadTrigger.time;
    return (car.trajectoryTime - start) / (triggers.finishRoadTrigger.time - start);
}

// Minutes stay seconds: a time above one minute mustn't look like a better one.
std::string RaceHudController::Clock(float seconds) {
    int milliseconds = static_cast<int>(std::lround(seconds * 1000));
    return Format("{0:00}.{1:000}", milliseconds / 1000, milliseconds % 1000);
}
std::string RaceHudController::TimeLeft() {
    auto* race = RaceController::Instance();
    return RaceTexts::ToTimeLeft(race->RaceData()->Goal.GetParameterAsFloat(0) - race->TrackTime());
}

void RaceHudController::ShowProgress() {
    float share = ProgressOf(*player);
    context->TrackProgress = static_cast<int>(share * 100);
    context->ProgressPlayer = share;
}

void RaceHudController::ShowPlace(int place, const CarControl* other) {
    context->PlayerPlace = place;
    context->IsBadDiff = place > 1;
    context->IsGoodDiff = place <= 1;
    if (!other) return;
    float metres = std::abs(player->trackProgressTime - other->trackProgressTime) *
                   TrajectoryController::Instance()->TrackDistance();
    context->PlayerDiff = std::to_string(static_cast<int>(metres));
}

void RaceHudController::ShowChampionshipTime() {
    if (context->IsChampionshipUI)
        context->ChampionshipTime =
            Clock(RaceController::Instance()->TrackTime()) + " " + LocalizationManager::Get("sec");
}

// ------------------------------------------------------------------------------------------------------------- nitro

void RaceNitroHudController::OnCreated() {
    RaceHudController::OnCreated();
    nitroBar = FindInChildren<ProgressBar>(true);
    player->NitroActivated = [this] { driftNitroMessageState = Told::Nitro; };
    player->DriftActivated = [this] { driftNitroMessageState = Told::Drift; };
    UiController::Instance()->LoadPanel<Component>("RaceInputButtons", *content);
    chargeText->Object().SetActive(false);
    tachometer->player = player;
    Listen(*player->car.Lock(), NitroActiveEvent::ID, &RaceNitroHudController::OnNitroEventHandler);
}
void RaceNitroHudController::OnDestroyed() {
    if (player) player->NitroActivated = player->DriftActivated = nullptr;
}

void RaceNitroHudController::UpdateNitro() {
    if (!nitroBar) return;
    nitroBar->Fill(nitro->Percents());
    if (nitro->Percents() < 1 || isSuperNitro || nitro->Enabled()) return;
    isSuperNitro = true;
    TurnTo(superNitroColor);
    StartTask(ShowMessage());
}
void RaceNitroHudController::OnNitroEventHandler(const NitroActiveEvent& event) {
    if (event.Active || !event.Super) return;
    isSuperNitro = false;
    TurnTo(nitroColor);
}

void RaceNitroHudController::TurnTo(Color color) {
    colouring.Stop();
    colouring = StartTask(AnimateBar(color));
}
Task<> RaceNitroHudController::AnimateBar(Color color) {
    std::function<void(float)> turn = [this, color](float share) {  // from what it is by now: fast at first
        const Color next = Lerp(nitroProgress->colour, color, share);
        nitroIco->SetColour(next);
        nitroProgress->SetColour(next);
    };
    co_await CoroutineUtils::DoWithUpdate(timeAnimation, turn);
}
Task<> RaceNitroHudController::ShowMessage() {
    chargeText->Object().SetActive(true);
    co_await chargeText->Animate(0, 0, 1);
    for (float time = 0; time < 1 && !nitro->Enabled(); time += Time::Delta()) co_await NextFrame();
    co_await chargeText->Animate(1, 0, 1);
}

void RaceNitroHudController::UpdateDriftNitroMessages() {
    if ((!player->isDrifting && !nitro->Enabled()) || RaceController::Instance()->RaceData()->IsTutorialEnabled)
        driftNitroMessageState = Told::Nothing;
    if (driftNitroMessageState == Told::Nothing) return;
    using L = LocalizationManager;
    bool isDrift = driftNitroMessageState == Told::Drift;
    float value = isDrift ? player->drifMetersTotal : player->totalNitroSeconds;
    EventManager::DispatchEvent(RaceMessageEvent(RaceEventMessageType::Counter,
                                                 {L::Get(isDrift ? "drift_trains" : "nitro") + ":",
                                                  Format("{0:f2} ", value) + L::Get(isDrift ? "meters" : "sec")}));
}

}  // namespace Game
