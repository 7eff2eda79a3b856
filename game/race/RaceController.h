#pragma once

#include "game/car/BotCar.h"
#include "game/car/PlayerCar.h"
#include "game/car/RaceActionData.h"
#include "game/frame/Singleton.h"
#include "game/race/RaceData.h"
#include "game/race/RaceEvents.h"

namespace Game {

class MinimapController;

// Runs a race: builds it from its description, holds its phase and its clock, counts what its goal counts, and decides
// who has won. Stands in every race scene.
class RaceController : public Singleton<RaceController> {
public:
    static bool IsRaceOf(RaceOrigin origin);  // false outside a race

    void Init(const Ptr<Game::RaceData>& race);
    void ResetParameters();  // everything back to the start
    void Restart();
    void Cancel() { SetPhase(RacePhase::FinishStarted); }
    void ClearCars();

    RacePhase Phase() const { return racePhase; }
    void SetPhase(RacePhase phase);  // tells everybody, when it really changes
    void Pause();
    void Unpause();
    bool isPaused = false;

    const Ptr<Game::RaceData>& RaceData() const { return raceData; }
    RaceStartType StartType() const { return raceData->StartType; }
    const List<Ptr<Car>>& CarsList() const { return carsList; }  // the rivals in their order, then the player
    const List<Ptr<BotCar>>& BotCars() const { return botsList; }
    Ptr<Game::PlayerCar> PlayerCar() const { return playerCar; }  // none before Init

    float ElapsedTime = 0, StartTime = 0;  // game seconds since it was built; and when the light became green
    float TrackTime() const { return ElapsedTime - StartTime; }
    float GetStartTime() const;  // of the player, on the centre line
    int PlayerPlace = 0;

    int Goal() const { return goalCounter; }
    int Slalom() const { return slalomCounter; }
    int PlayerDamage() const { return playerDamage; }
    int DriftPointsNeed() const { return raceData->Goal.GetParameterAsInt(0); }
    bool IsJammerEnabled() const { return jammerState; }
    float JammerCharge() const { return jammerCharge; }
    List<RaceActionData> RaceActionRecords;

    bool CheckRaceResult() const;  // whether the player has won
    bool IsPlayerFinishedRace() const;
    void ValidateFinishTime();  // the player is through: who still drives gets the time that it would need

    void OnStart() override;
    void OnFrame() override;
    void OnDestroyed() override;
    TYPE_OF(RaceController, Component)

private:
    template <class Change>
    void ForAllEvents(Change change);
    void OnSlalom();
    void OnCheckpoint();
    void OnPlayerDamage();
    void OnBotDamage();
    void OnPhaseChanged(const RacePhaseChangedEvent& event);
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

    Ptr<Game::RaceData> raceData;
    RacePhase racePhase = RacePhase::Init;
    RacePhaseChangedEvent racePhaseChangeEventCache;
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
