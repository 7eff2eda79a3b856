#include "game/race/RaceController.h"

#include <algorithm>
#include <cmath>

#include "engine/core/LoadingMemory.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/input/Device.h"
#include "game/camera/RaceCamera.h"
#include "game/car/BotCarControl.h"
#include "game/car/CarCollider.h"
#include "game/car/CarInput.h"
#include "game/car/CarSeparation.h"
#include "game/car/JammingHitEvent.h"
#include "game/car/ParrotModifiers.h"
#include "game/car/PlayerCarControl.h"
#include "game/car/PlayerCarDamageEvent.h"
#include "game/car/TrajectoryController.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameTime.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/SettingsManager.h"
#include "game/race/MinimapController.h"
#include "game/race/ObstaclesController.h"
#include "game/race/RaceRoad.h"
#include "game/race/ReflectionProbesController.h"
#include "game/race/TrafficController.h"
#include "game/race/TriggersController.h"
#include "game/race/TutorialUtils.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/RaceKinds.h"

namespace Game {

FIELDS(RaceController)

bool RaceController::IsRaceOf(RaceOrigin origin) {
    return IsInstantiated() && Instance()->raceData && Instance()->raceData->Origin == origin;
}

// ------------------------------------------------------------------------------------------------------------ events

void RaceController::OnStart() {
    auto& bus = EventManager::Instance();
    Listen(bus, SlalomObtainedEvent::SLALOM_OBTAINED, &RaceController::OnSlalom);
    Listen(bus, CheckpointObtainedEvent::CHECKPOINT_OBTAINED, &RaceController::OnCheckpoint);
    Listen(bus, PlayerCarDamageEvent::ID, &RaceController::OnPlayerDamage);
    Listen(bus, EventTypeConstants::BOT_CAR_DAMAGE, &RaceController::OnBotDamage);
    Listen(bus, RacePhaseChangedEvent::RACE_PHASE_CHANGED, &RaceController::OnPhaseChanged);
    Listen(bus, RaceActionRecordEvent::RACE_RECORD_ACTION, &RaceController::OnRecordAction);
    Listen(bus, TutorialTriggerEvent::ID, &RaceController::OnTutorialStep);
}
void RaceController::OnDestroyed() {
    ClearCars();
    Singleton::OnDestroyed();
}

// Behind the line the car drives by itself, and the race is booked.
bool RaceController::Count(std::initializer_list<RaceGoalType> goals) {
    if (IsDecided()) return false;
    if (std::ranges::count(goals, raceData->Goal.Type)) ++goalCounter;
    return true;
}
void RaceController::OnSlalom() {
    if (Count({RaceGoalType::SlalomScore})) ++slalomCounter;
}
void RaceController::OnCheckpoint() { Count({RaceGoalType::CheckpointsStatic, RaceGoalType::CheckpointsDynamic}); }
void RaceController::OnPlayerDamage() {
    if (!Count({RaceGoalType::LimitDamage})) return;
    ++playerDamage;
    if (!GlobalData::GameSettings->Vibration) return;
    Console::Log("Vibration!");
    Device::Vibrate();
}
void RaceController::OnBotDamage() { Count({RaceGoalType::DestroyRivals}); }
void RaceController::OnPhaseChanged(const RacePhaseChangedEvent& event) {
    if (event.Phase == RacePhase::Go) StartTime = ElapsedTime;
}
void RaceController::OnTutorialStep(const TutorialTriggerEvent& event) { TutorialUtils::Execute(event.Step); }
void RaceController::OnRecordAction(const RaceActionRecordEvent& event) {
    RaceActionRecords.push_back({event.Time, event.CarAction});
}

const Trajectory* RaceController::Centre() const { return TrajectoryController::Instance()->CentralTrajectory().Get(); }
const Trajectory* RaceController::Bumps() const { return TrajectoryController::Instance()->JitterTrajectory().Get(); }

// ---------------------------------------------------------------------------------------------------------- building

float RaceController::FinishTime() const { return TriggersController::Instance()->triggersData.finishRoadTrigger.time; }
void RaceController::HideTraffic() {
    if (auto* traffic = TrafficController::Instance()) traffic->HideAllTraffic();
}

void RaceController::Init(const Ptr<Game::RaceData>& race) {
    LoadingMemory memory;
    double begun = Device::SecondsSinceStart();
    raceData = race;
    jammerChargeSpeed = race->Track->JammerChargeSpeed;
    if (auto* road = Scenes::FindFirst<RaceRoad>()) road->Show(race->Track->Road);
    if (auto* probes = Scenes::FindFirst<ReflectionProbesController>()) probes->Init(*race);
    TrajectoryController::Instance()->Init(*race);
    TriggersController::Instance()->Init(*race);
    ClearCars();
    for (auto& member : race->BotMembers())
        if (member->LoadInRace) AddBot(member);
    if (race->Goal.Type == RaceGoalType::CheckpointsDynamic) AddDynamicCheckpoints();
    AddPlayer(race->PlayerMember());
    RaceCamera::Instance()->target = playerCar->controlComp;
    RaceCamera::Instance()->Initialize(race->Type);
    if (auto* traffic = TrafficController::Instance()) traffic->Init(*race);
    if (auto* obstacles = ObstaclesController::Instance()) obstacles->Init(*race);
    AddMinimap();
    RaceActionRecords.clear();
    SettingsManager::ApplyConditional(*GlobalData::GameSettings, true);
    float seconds = static_cast<float>(Device::SecondsSinceStart() - begun);
    Console::Info("<color=#dddddd>Init RaceController time: <b>" + Format("{0:N3}", seconds) + "s.</b></color>",
                  Console::Channel::Stopwatch);
    ResetParameters();
}

CarVisualSettings RaceController::VisualSettings() const {
    TimesOfDayTypes time = raceData->Track->TimesOfDay;
    CarVisualSettings settings = SoftLamps;
    settings.carLightMode = Extensions::GetCarLightMode(time);
    settings.shadowTransparent = Extensions::GetCarShadowTransparent(time);
    settings.vinylTextureScale = 0.5f;
    return settings;
}

void RaceController::Prepare(Car& car, const RaceMember& member, const Ptr<Trajectory>& lane) {
    auto* trajectories = TrajectoryController::Instance();
    const TriggersData& triggers = TriggersController::Instance()->triggersData;
    CarControl& control = *car.controlComp;
    control.Trajectory = lane;
    control.startTime =
        trajectories->CentralToTrajectoryTime(triggers.startRoadTrigger.time + member.TimeOffset, *lane);
    control.finishTime = trajectories->CentralToTrajectoryTime(triggers.finishRoadTrigger.time, *lane);
    control.SetParams(New<CarParams>(member));
    control.ResetPositionAndRotation(control.startTime);
    control.InitModifiers();
    control.isCanDriveLeftRight = raceData->Type != RaceType::Drag;
    car.inputComp->LoadReplay(
        ResourcesManager::ToPath("Replays/{0}/{1}/{2}", raceData->Track->Scene, raceData->Track->Road, member.Replay));
}

void RaceController::AddBot(const Ptr<RaceMember>& member) {
    Ptr<Trajectory> lane = TrajectoryController::Instance()->GetLaneTrajectory(member->TrajectoryId);
    member->TimeOffset += std::exchange(member->MetersOffset, 0.f) / lane->Distance();
    CarVisualSettings settings = VisualSettings();
    settings.isGhost = settings.disableCollisionCollider = member->IsGhost;
    auto car = New<BotCar>(member->CarData, settings);
    car->Compile();
    auto& control = dynamic_cast<BotCarControl&>(*car->controlComp);
    control.id = carsList.Count();
    control.startDelay = Random::Range(0.f, 0.5f);
    Prepare(*car, *member, lane);
    carsList.push_back(car);
    botsList.push_back(car);
    Log::Info("Bot" + std::to_string(control.id) + ": cog(" + std::to_string(member->GetCog()) + ") replay(" +
              member->Replay + ") offset(" + ToText(Borrow(member->TimeOffset)) + ")");
}

void RaceController::AddPlayer(const Ptr<RaceMember>& member) {
    Ptr<Trajectory> lane = TrajectoryController::Instance()->GetLaneTrajectory(member->TrajectoryId);
    member->TimeOffset -= std::exchange(member->MetersOffset, 0.f) / lane->Distance();
    playerCar = New<Game::PlayerCar>(member->CarData, VisualSettings());
    playerCar->Compile();
    Prepare(*playerCar, *member, lane);
    playerCar->controlComp->isManualTransmissionControl = raceData->Type == RaceType::Drag;
    carsList.push_back(playerCar);
    Log::Info("Player: cog(" + std::to_string(CarDataExtensions::GetCog(member->CarData)) + ")");
}

// The first rival drops them on its way.
void RaceController::AddDynamicCheckpoints() {
    auto& leader = dynamic_cast<BotCarControl&>(*botsList[0]->controlComp);
    int count = raceData->Goal.GetParameterAsInt(0);
    float start = TriggersController::Instance()->triggersData.startRoadTrigger.time;
    for (int i = 0; i < count; ++i)
        leader.checkpoints.push_back(start + (leader.finishTime - leader.startTime) * static_cast<float>(i) /
                                                 static_cast<float>(count));
}

void RaceController::ClearCars() {
    for (auto& car : carsList) car->Destroy();
    carsList.clear();
    botsList.clear();
    playerCar = nullptr;
}

void RaceController::ResetParameters() {
    TriggersController::Instance()->Reset();
    RaceCamera::Instance()->Reset();
    if (auto* traffic = TrafficController::Instance()) traffic->Reset();
    if (auto* obstacles = ObstaclesController::Instance()) obstacles->Reset();
    for (auto& car : carsList)
        for (auto& modifier : car->controlComp->carModifiers) modifier->Stop();
    ElapsedTime = 0;
    goalCounter = slalomCounter = playerDamage = 0;
    jammerCharge = 0;
    for (auto& car : carsList) {
        car->sceneObject->SetActive(true);
        car->controlComp->ResetParams();
        car->inputComp->ResetReplay();
        car->controlComp->ResetPositionAndRotation(car->controlComp->startTime);
        for (auto* side : car->sceneObject->FindAll<CarCollider>(true)) side->Forget();
    }
}

void RaceController::Restart() {
    ResetParameters();
    // Whatever opens the race has to begin anew, too: it was stopped with the camera.
    if (Phase() == RacePhase::StartAnimation) SetPhase(RacePhase::Init);
    SetPhase(RacePhase::StartAnimation);
}

float RaceController::GetStartTime() const {
    auto* trajectories = TrajectoryController::Instance();
    return trajectories->CentralToTrajectoryTime(
        TriggersController::Instance()->triggersData.startRoadTrigger.time + raceData->PlayerMember()->TimeOffset,
        *trajectories->CentralTrajectory());
}

// ----------------------------------------------------------------------------------------------------------- minimap

void RaceController::AddMinimap() {
    if (!RaceKinds::HasMinimap(raceData->Origin)) return;
    minimap = ResourcesManager::InstantiatePrefab(Object(), "Prefabs/Minimap").Find<MinimapController>();
    InvokeRepeating(&RaceController::UpdateMinimap, 0, 0.05f);
}

void RaceController::UpdateMinimap() {
    if (!minimap || !playerCar) return;
    const TriggersData& triggers = TriggersController::Instance()->triggersData;
    minimap->UpdateSegmented(*TrajectoryController::Instance()->CentralTrajectory(),
                             playerCar->controlComp->trackProgressTime, triggers.startRoadTrigger.time,
                             triggers.finishRoadTrigger.time);
}

// ------------------------------------------------------------------------------------------------------- every frame

// Counted in steps, as the cars move: several of them may lie in one picture, and who finishes in the last is later.
void RaceController::OnFixedStep() {
    if (carsList.empty()) return;
    ElapsedTime += Time::Delta();
    CarSeparation::KeepApart(carsList);
}

void RaceController::OnFrame() {
    if (carsList.empty()) return;
    CheckGoalInTime();
    if (!GameTime::IsPaused() && Phase() == RacePhase::Go) {
        CountPlace();
        if (raceData->Track->Jammer && RaceCamera::Instance()->IsFollowing) UpdateJammer();
    }
    if (minimap) minimap->Object().SetActive(Phase() == RacePhase::Go);
}

void RaceController::CheckGoalInTime() {
    if (Phase() != RacePhase::Go) return;
    const RaceGoal& goal = raceData->Goal;
    if (goal.Type == RaceGoalType::TimeLimit && TrackTime() >= goal.GetParameterAsFloat(0)) EndPlayersRace();
    if (goal.Type == RaceGoalType::Parrot) {
        float progress = playerCar->controlComp->trackProgressTime;
        auto passed = std::ranges::count_if(TriggersController::Instance()->triggersData.botNichtRoadTriggers,
                                            [&](auto& trigger) { return trigger.time < progress; });
        if (goalCounter == passed) return;
        auto following = playerCar->controlComp->GetCarModifier<ParrotPlayerModifier>();
        if (following && following->Mode() == ParrotMoveMode::normal)
            ++goalCounter;  // neither too close to the leader nor too far away
        else
            EndPlayersRace();
    }
}

void RaceController::EndPlayersRace() {
    playerCar->controlComp->isFinished = true;
    SetPhase(RacePhase::FinishStarted);
}

void RaceController::CountPlace() {
    float progress = playerCar->controlComp->trackProgressTime;
    PlayerPlace = 1 + static_cast<int>(std::ranges::count_if(
                          carsList, [&](auto& car) { return car->controlComp->trackProgressTime > progress; }));
}

// While it is on it charges as long as the player keeps a line.
void RaceController::UpdateJammer() {
    constexpr float Line = 3;  // metres to either side
    float since = ElapsedTime - jammerStateChangedTime;
    if (since >= (jammerState ? jammerOnTime : jammerOffTime)) {
        jammerState = !jammerState;
        jammerStateChangedTime = ElapsedTime;
    }
    CarControl& player = *playerCar->controlComp;
    if (!jammerState || !player.IsRunning()) return;
    if (jammerCharge == 0 && player.steeringInput == 0) jammerOffset = player.currentTrajectoryOffset;
    bool isOffLine = std::abs(player.currentTrajectoryOffset - jammerOffset) >= Line;
    jammerCharge = Clamp01(jammerCharge + Time::Delta() * (isOffLine ? -jammerLooseSpeed : jammerChargeSpeed));
    if (jammerCharge < 1) return;
    jammerStateChangedTime = ElapsedTime;
    jammerCharge = 0;
    jammerState = false;
    EventManager::DispatchEvent(JammingHitEvent());
}

// ------------------------------------------------------------------------------------------------------------ result

void RaceController::Cancel() {
    if (!IsDecided()) SetPhase(RacePhase::FinishStarted);
}

namespace {
constexpr float LeastBehind = 0.001f;  // seconds: the last digit that is shown
}

// Seconds ago that its nose came to the line: a part of the last step. Less than zero before it and anywhere else.
float RaceController::SinceLine(const Car& car) const {
    const FinishRoadTrigger& finish = TriggersController::Instance()->triggersData.finishRoadTrigger;
    const auto line = Centre()->GetTransformByTime(finish.time);
    const Vector3 place = Inverse(line.rotation) * (car.controlComp->MainPosition() - line.position);
    const float beyond = place.z + car.controlComp->nose + finish.size.z / 2;
    const bool isAtLine = std::abs(place.x) < finish.size.x && beyond < finish.size.z;
    return isAtLine ? beyond / std::max(car.controlComp->Speed(), 1.f) : -1;
}

float RaceController::TimeAtFinish(const Car& car) const {
    return OwnTime(TrackTime() - Clamp(SinceLine(car), 0.f, Time::FixedStep()));
}

// In the digits that are shown, where no two are alike.
float RaceController::OwnTime(float time) const {
    time = std::round(time / LeastBehind) * LeastBehind;
    auto isTaken = [&](auto& other) {
        return std::abs(other->controlComp->finishElapsedTime - time) < LeastBehind / 2;
    };
    while (std::ranges::any_of(carsList, isTaken)) time += LeastBehind;
    return time;
}

void RaceController::Finish(Car& car) {
    if (&car == playerCar.Get() && IsDecided()) return;  // who has left rolls on over the line
    CarControl& control = *car.controlComp;
    control.finishElapsedTime = TimeAtFinish(car);
    control.isFinished = true;
    if (&car != playerCar.Get()) return;
    ValidateFinishTime();
    SetPhase(RacePhase::FinishStarted);
}

// Who still drives gets the time that it would need: a later one, however close it is. But who came to the line in the
// same step may have been there before the player.
void RaceController::ValidateFinishTime() {
    const CarControl& player = *playerCar->controlComp;
    for (auto& car : carsList) {
        CarControl& control = *car->controlComp;
        if (control.isFinished) continue;
        control.isFinished = true;
        if (SinceLine(*car) > 0) {
            control.finishElapsedTime = TimeAtFinish(*car);
            continue;
        }
        float behind = player.finishElapsedTime * std::abs(control.trackProgressTime - player.trackProgressTime);
        control.finishElapsedTime = OwnTime(player.finishElapsedTime + behind);
    }
}

// Not within a time limit: that race is won, which counts as finished, too.
bool RaceController::IsPlayerFinishedRace() const {
    const CarControl& player = *playerCar->controlComp;
    if (!player.isFinished || player.isFalseStart) return false;
    return raceData->Goal.Type != RaceGoalType::TimeLimit ||
           player.finishElapsedTime > raceData->Goal.GetParameterAsFloat(0);
}

std::optional<RaceController::GoalCount> RaceController::CountGoal(const CarControl& car) const {
    const RaceGoal& goal = raceData->Goal;
    const float counted = static_cast<float>(goalCounter);
    auto metres = [&] {  // whole ones, as players read them
        return std::trunc(TrajectoryController::Instance()->TrackDistance() * goal.GetParameterAsFloat(0) / 100);
    };
    switch (goal.Type) {
        case RaceGoalType::SlalomScore:
        case RaceGoalType::CheckpointsStatic:
        case RaceGoalType::DestroyRivals:
        case RaceGoalType::LimitDamage: return GoalCount{counted, goal.GetParameterAsFloat(0)};
        case RaceGoalType::CheckpointsDynamic: return GoalCount{counted, goal.GetParameterAsFloat(1)};
        case RaceGoalType::Parrot: {
            int triggers = TriggersController::Instance()->triggersData.botNichtRoadTriggers.Count();
            return GoalCount{counted, static_cast<float>(triggers)};
        }
        case RaceGoalType::DriftPoints:
            return GoalCount{static_cast<float>(car.DriftingCounter()), static_cast<float>(DriftPointsNeed()), true};
        case RaceGoalType::DriftZigZag:
            return GoalCount{static_cast<float>(car.zigZagCount), goal.GetParameterAsFloat(0), true};
        case RaceGoalType::DriftMetersContinuous: return GoalCount{car.drifMetersContinuousMax, metres(), true};
        case RaceGoalType::DriftMetersTotal: return GoalCount{car.drifMetersTotal, metres(), true};
        case RaceGoalType::FinishFirst:
        case RaceGoalType::TimeLimit:
        case RaceGoalType::Autorace: break;
    }
    return std::nullopt;
}

bool RaceController::CheckRaceResult() const {
    const CarControl& player = *playerCar->controlComp;
    if (!player.isFinished || player.isFalseStart) return false;
    const RaceGoal& goal = raceData->Goal;
    if (auto count = CountGoal(player))
        return goal.Type == RaceGoalType::LimitDamage ? count->reached < count->asked : count->reached >= count->asked;
    if (goal.Type == RaceGoalType::TimeLimit) return player.finishElapsedTime < goal.GetParameterAsFloat(0);
    return std::ranges::none_of(botsList, [&](auto& bot) {  // a tie is lost
        return bot->controlComp->finishElapsedTime <= player.finishElapsedTime;
    });
}

}  // namespace Game
