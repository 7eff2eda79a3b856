#pragma once

#include <optional>

#include "game/car/BotCar.h"
#include "game/car/PlayerCar.h"
#include "game/car/RaceActionData.h"
#include "game/car/RaceEvents.h"
#include "game/car/RaceRun.h"
#include "game/frame/Singleton.h"
#include "game/rules/RaceData.h"

namespace Game {

class MinimapController;
class TutorialTriggerEvent;

// Runs a race on a road: builds it from its description, holds its clock, counts what its goal counts, and decides who
// has won. Stands in every race scene.
class RaceController : public Singleton<RaceController>, public RaceRun {
public:
    static bool IsRaceOf(RaceOrigin origin);  // false outside a race

    void Init(const Ptr<Game::RaceData>& race);
    void ResetParameters();  // everything back to the start
    void Restart();
    void Cancel();  // the player leaves it
    void ClearCars();
    using RaceRun::Pause;  // a component has the name, too

    const Ptr<Game::RaceData>& RaceData() const { return raceData; }
    const List<Ptr<Car>>& CarsList() const { return carsList; }  // the rivals in their order, then the player
    const List<Ptr<BotCar>>& BotCars() const { return botsList; }
    Ptr<Game::PlayerCar> PlayerCar() const { return playerCar; }  // none before Init

    float ElapsedTime = 0, StartTime = 0;  // game seconds since it was built; and when the light became green
    float TrackTime() const override { return ElapsedTime - StartTime; }
    float GetStartTime() const;  // of the player, on the centre line
    int PlayerPlace = 0;

    // How much of what the goal counts a car has reached, and how much it needs to win. Metres, where the goal asks for
    // a part of the road.
    struct GoalCount {
        float reached = 0, asked = 0;
        bool isOfDrift = false;
    };
    std::optional<GoalCount> CountGoal(const CarControl& car) const;  // none for a goal about time or place
    int Goal() const { return goalCounter; }
    int Slalom() const { return slalomCounter; }
    int PlayerDamage() const { return playerDamage; }
    int DriftPointsNeed() const { return raceData->Goal.GetParameterAsInt(0); }
    bool IsJammerEnabled() const { return jammerState; }
    float JammerCharge() const { return jammerCharge; }
    List<RaceActionData> RaceActionRecords;

    bool CheckRaceResult() const;  // whether the player has won
    bool IsPlayerFinishedRace() const;
    void Finish(Car& car) override;

    void OnEnabled() override { Enter(); }
    void OnStart() override;
    void OnFixedStep() override;
    void OnFrame() override;
    void OnDisabled() override { Leave(); }
    void OnDestroyed() override;
    TYPE_OF(RaceController, Component)

private:
    const Game::RaceData& Description() const override { return *raceData; }
    Ptr<Car> Player() const override { return playerCar; }
    const List<Ptr<BotCar>>& Rivals() const override { return botsList; }
    const Trajectory* Centre() const override;
    const Trajectory* Bumps() const override;
    float FinishTime() const override;
    void HideTraffic() override;
    bool IsWon() const override { return CheckRaceResult(); }

    bool Count(std::initializer_list<RaceGoalType> goals);  // false: it is too late
    void OnSlalom();
    void OnCheckpoint();
    void OnPlayerDamage();
    void OnBotDamage();
    void OnPhaseChanged(const RacePhaseChangedEvent& event);
    void OnTutorialStep(const TutorialTriggerEvent& event);
    void OnRecordAction(const RaceActionRecordEvent& event);

    // Building
    CarVisualSettings VisualSettings() const;
    void AddBot(const Ptr<RaceMember>& member);
    void AddPlayer(const Ptr<RaceMember>& member);
    void Prepare(Car& car, const RaceMember& member, const Ptr<Trajectory>& lane);
    void AddDynamicCheckpoints();
    void AddMinimap();
    void UpdateMinimap();

    void CheckGoalInTime();
    void CountPlace();
    void UpdateJammer();
    void EndPlayersRace();
    void ValidateFinishTime();
    float SinceLine(const Car& car) const;
    float TimeAtFinish(const Car& car) const;
    float OwnTime(float time) const;

    Ptr<Game::RaceData> raceData;
    List<Ptr<Car>> carsList;
    List<Ptr<BotCar>> botsList;
    Ptr<Game::PlayerCar> playerCar;
    Ref<MinimapController> minimap;

    int goalCounter = 0, slalomCounter = 0, playerDamage = 0;
    static constexpr float jammerLooseSpeed = 1.5f, jammerOnTime = 10, jammerOffTime = 5;
    float jammerChargeSpeed = 0.3f, jammerStateChangedTime = 0, jammerCharge = 0, jammerOffset = 0;
    bool jammerState = false;
};

}  // namespace Game
