#include "game/race/RaceScreenController.h"

#include <algorithm>
#include <cmath>

#include "engine/core/LoadingMemory.h"
#include "engine/draw/SceneRenderer.h"
#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/scene/Template.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/PlayerCarControl.h"
#include "game/car/RoadTriggers.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/BlurVig.h"
#include "game/race/RaceController.h"
#include "game/race/RaceEventMessageController.h"
#include "game/race/RaceLooseController.h"
#include "game/race/RaceMemberMarkerController.h"
#include "game/race/RaceTexts.h"
#include "game/rules/RaceKinds.h"
#include "game/ui/KeyButton.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(RaceScreenContext, IsFinished, IsRaceUiVisible, IsVisibleGrayBackground, IsDebug, JammerTargetVisible,
       JammerVisible, JammingAlpha, JammingProgress)
FIELDS(RaceScreenController, BlackStripes, memberMarkerParent, memberMarkerPrefab)
HANDLERS(RaceScreenController, OnPauseClick)
FIELDS(PauseDialogController)
HANDLERS(PauseDialogController, OnSettingsClick)

void PauseDialogController::OnSettingsClick() { UiController::Instance()->ShowDialog("SettingsRace"); }

void RaceScreenController::OnCreated() {
    AudioController::Instance()->AudioListenerSetActive(true);
    auto& bus = EventManager::Instance();
    Listen(bus, RaceMessageEvent::ID, &RaceScreenController::OnMessage);
    Listen(bus, RacePhaseChangedEvent::RACE_PHASE_CHANGED, &RaceScreenController::OnPhaseChanged);
    Listen(bus, PrizeObtainedEvent::PRIZE_OBTAINED, &RaceScreenController::OnPrize);
    Listen(bus, SlalomObtainedEvent::SLALOM_OBTAINED, &RaceScreenController::OnSlalom);
    Listen(bus, EventTypeConstants::RACE_UI_SHOW, &RaceScreenController::OnUiShow);
}
void RaceScreenController::OnDestroyed() { GameTime::ResetTimeDefaults(); }

// ------------------------------------------------------------------------------------------------------------- set-up

void RaceScreenController::Initialize(const ScreenData& data) {
    raceData = ScreenDataAs<Ptr<RaceData>>(data);
    context = ContextOf<RaceScreenContext>(Object());
    context->IsDebug = GlobalData::IsDebug;
    eventLog = FindInChildren<RaceEventMessageController>(true);
    auto* ui = UiController::Instance();
    bool keepsHub = RaceKinds::Of(raceData->Origin).keepsHub;
    auto* hub = keepsHub ? nullptr : ui->GetOpenedScreen<ScreenController>(ScreenType::Map);
    if (hub) ui->CloseScreen(*hub, false);
    StartTask(SetUp());
}

Task<> RaceScreenController::SetUp() {
    co_await UiController::LoadScene(raceData->Track->SceneName());
    auto* race = RaceController::Instance();
    race->Init(raceData);
    if (raceData->Type != RaceType::Drag) AddMarkers();
    player = dynamic_cast<PlayerCarControl&>(*race->PlayerCar()->controlComp);
    std::string panel = PanelName();
    if (!panel.empty()) UiController::Instance()->LoadPanel<Component>(panel, *this);
    co_await Seconds(0.5f);
    BlurVig::Of(*Camera::Main()).Warm();  // for the result
    // The cars' materials too: what the driver needs to build them is free afterwards.
    SceneRenderer::Warm(race->PlayerCar()->sceneObject.Get());
    LoadingMemory::GiveBack();
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::Race);
    race->SetPhase(RacePhase::StartAnimation);  // whose cutscene brings its own sounds
    co_await SplashScreenController::Instance()->Hide();
    SetInit(true);
    if (Input::IsHidden()) OnPauseClick();  // since it was loaded, when no pause was possible
}

std::string RaceScreenController::PanelName() const {
    std::string panel = RaceKinds::Of(raceData->Origin).panel;
    if (!panel.empty()) return panel;
    switch (raceData->Type) {
        case RaceType::Drag: return "RaceDrag";
        case RaceType::Drift: return "RaceDrift";
        case RaceType::Regular: return "RaceRegular";
        case RaceType::Brake: break;  // has a screen of its own
    }
    return "";
}

// The rival furthest ahead comes first.
void RaceScreenController::AddMarkers() {
    auto* race = RaceController::Instance();
    List<Ptr<RaceMember>> bots = raceData->BotMembers();
    std::ranges::stable_sort(bots, std::greater(), [](auto& member) { return member->TimeOffset; });
    for (auto& member : bots) {
        auto car =
            std::ranges::find_if(race->BotCars(), [&](auto& bot) { return bot->carData->Id == member->CarData->Id; });
        Instantiate(memberMarkerPrefab, memberMarkerParent.Get())
            .Get<RaceMemberMarkerController>()
            .Initialize(car == race->BotCars().end() ? nullptr : *car, race->PlayerCar(), member);
    }
}

// -------------------------------------------------------------------------------------------------------- every frame

void RaceScreenController::OnFrame() {
    if (!IsInit()) return;
    auto* race = RaceController::Instance();
    RacePhase phase = race->Phase();
    bool isBeforeStart = phase == RacePhase::StartAnimation || phase == RacePhase::StartMinigame ||
                         phase == RacePhase::Ready || phase == RacePhase::Steady;
    if (isBeforeStart && !IsPauseShown() && Keys::WentDown(Key::Backspace)) race->Restart();
    if (context->IsRaceUiVisible) ShowJammer();
    // The first race shows no button for it, and others only once they are on their way.
    bool hasButton = context->IsRaceUiVisible && !raceData->IsTutorialEnabled;
    if ((isBeforeStart || phase == RacePhase::Go) && !hasButton && !IsPauseShown() &&
        KeyButton::WentDown(KeyButtonRole::Pause)) {
        KeyButton::Answer();
        OnPauseClick();
    }
}

void RaceScreenController::ShowJammer() {
    constexpr float FullyShown = 0.5f;
    auto* race = RaceController::Instance();
    float charge = race->JammerCharge();
    context->JammerVisible = race->IsJammerEnabled();
    context->JammerTargetVisible = race->IsJammerEnabled() && charge > 0;
    if (!race->IsJammerEnabled()) return;
    context->JammingProgress = charge;
    context->JammingAlpha = Clamp01(charge / FullyShown);
}

// ------------------------------------------------------------------------------------------------------------- events

void RaceScreenController::Say(const std::string& text) { eventLog->Show(RaceEventMessageType::Simple, {text}); }

void RaceScreenController::OnUiShow() {
    context->IsRaceUiVisible = true;
    if (raceData->Type != RaceType::Drag) Say(RaceTexts::ToLocalizationGoal(*raceData));
}
void RaceScreenController::OnPhaseChanged(const RacePhaseChangedEvent& event) {
    if (event.Phase == RacePhase::FinishStarted) {
        Book();
        context->IsRaceUiVisible = false;
        eventLog->Object().SetActive(false);  // what it still says is over
    }
    if (event.Phase == RacePhase::FinishEndedWin || event.Phase == RacePhase::FinishEndedLose) Finish();
}
void RaceScreenController::OnMessage(const RaceMessageEvent& event) {
    if (raceData->Type != RaceType::Drag) eventLog->Show(event.messageType, event.parameters);
}
void RaceScreenController::OnSlalom() {
    if (raceData->Type == RaceType::Drag) return;
    eventLog->Show(RaceEventMessageType::Money, {LocalizationManager::Get("slalom_race_message"),
                                                 "10% " + LocalizationManager::Get("race_result_nitro")});
}

void RaceScreenController::OnPrize(const PrizeObtainedEvent& event) {
    if (RaceController::Instance()->IsDecided()) return;
    const RaceBonusPrize& prize = *event.Prize;
    int whole = static_cast<int>(prize.amount);
    std::string amount = ToText(Borrow(prize.amount));
    if (prize.id == RaceBonusPrize::SILVER || prize.id == RaceBonusPrize::GOLD) {
        bool isGold = prize.id == RaceBonusPrize::GOLD;
        additionalPrizesCollected.push_back({isGold ? "gold" : "silver", whole});
        Say((isGold ? "+G" : "+$") + amount);
    } else if (prize.id == RaceBonusPrize::NITRO) {
        auto nitro = player->GetCarModifier<NitroCarModifier>();
        if (!nitro) return;
        nitro->RestorePercents(prize.amount / 100);
        Say(LocalizationManager::Get("race_result_nitro") + " +" + std::to_string(whole) + "%");
    } else if (prize.id == RaceBonusPrize::NITRO_LANE)  // which fills it by itself
        Say(LocalizationManager::Get("race_result_nitro") + " +" + amount + "%");
    else if (prize.id == RaceBonusPrize::TIME && raceData->Goal.Type == RaceGoalType::TimeLimit) {
        raceData->Goal.SetParameter(0, raceData->Goal.GetParameterAsFloat(0) + prize.amount);
        Say(LocalizationManager::Get("race_message_time") + " +" +
            ToText(Borrow(std::trunc(prize.amount * 100) / 100)));
    } else if (prize.id == RaceBonusPrize::CHIP) {
        Say(LocalizationManager::Get("chips") + " +" + std::to_string(whole));
        chipsCollected += whole;
        Profile().ReservedPrizes["lucky_chip"] += whole;
        SaveGame();
    }
}

// -------------------------------------------------------------------------------------------------------------- pause

void RaceScreenController::OnPauseClick() { StartTask(ShowPauseDialog()); }

// A race that stands still already, for a hint of the tutorial, goes on to do so.
Task<> RaceScreenController::ShowPauseDialog() {
    bool isHeld = GameTime::IsPaused();
    if (!isHeld) RaceController::Instance()->Pause();
    auto dialog = UiController::Instance()->ShowDialog<PauseDialogController>("Pause");
    pause = dialog.Body();
    co_await dialog->Wait();
    if (!isHeld || !dialog->Result) RaceController::Instance()->Unpause();
    if (!dialog->Result) CancelRace();
}

void RaceScreenController::OnPause(bool paused) {
    if (paused && IsInit() && !context->IsFinished && !GameTime::IsPaused()) OnPauseClick();
}

void RaceScreenController::CancelRace() {
    RaceController::Instance()->Cancel();
    Finish();
}

void RaceScreenController::Finish() {
    if (context->IsFinished) return;
    context->IsFinished = true;
    GameTime::ResetTimeDefaults();
    StartTask(EndRace());
}

}  // namespace Game
