#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/DropDown.h"
#include "game/rules/DebugRace.h"
#include "game/ui/ScreenController.h"

namespace Game {

// A car of the set-up. Numbers are texts, as they are typed.
class MemberContext : public Context {
public:
    Property<bool> Enabled, IsGhost;
    Property<RaceMemberType> MemberType;
    Property<std::string> BotId, LaneNum, TimeOffset, ParametersDifference, WeightDifferece, Replay;
    Property<bool> IsBot;

    MemberContext() = default;
    explicit MemberContext(const DebugRaceMember& member);
    DebugRaceMember ToDebugRaceMember() const;

    void SetEnabled(bool on) { Enabled = on; }
    void SetGhost(bool on) { IsGhost = on; }
    void SetTimeOffset(const std::string& text) { TimeOffset = text; }
    void SetParametersDifference(const std::string& text) { ParametersDifference = text; }
    void SetWeightDifferece(const std::string& text) { WeightDifferece = text; }
    TYPE_OF(MemberContext, Context)
};

// The lists of a car's row: who drives, where, and by which replay.
class DebugRaceMemberRow : public Component {
public:
    Ref<DropDown> bots, lanes, replays;
    void OnStart() override;
    void OnChosen();
    TYPE_OF(DebugRaceMemberRow, Component)

private:
    Ptr<MemberContext> context;
};

class DebugTrackScreenContext : public Context {
public:
    Collection<MemberContext> Members;
    Property<std::string> TrackId;
    Property<Game::RaceType> RaceType;
    Property<RaceStartType> StartType;
    Property<TimesOfDayTypes> TimeOfDayType;
    Property<std::string> TrafficSet, ObstaclesSet, Goal, JammerChargeSpeed;
    Property<bool> BotParamsTrigger, IsDebug;

    void SetGoal(const std::string& text) { Goal = text; }
    void SetJammerChargeSpeed(const std::string& text) { JammerChargeSpeed = text; }
    void SetBotParamsTrigger(bool on) { BotParamsTrigger = on; }
    void SetDebug(bool on) { IsDebug = on; }
    TYPE_OF(DebugTrackScreenContext, Context)
};

// Sets up any race by hand and starts it. The last set-up that was raced is there again the next time.
class DebugTrackScreenController : public ScreenController {
public:
    Ref<DropDown> tracksDropdown, raceTypeDropdown, raceStartTypeDropdown, timesOfDayTypeDropdown;
    Ref<DropDown> trafficDropdown, obstaclesDropdown, goalDropdown;  // what the chosen road has

    void Initialize(const ScreenData& data) override;
    void OnTrackSelected();
    void OnRaceTypeSelected() { context->RaceType = raceTypeDropdown->Value<RaceType>(); }
    void OnStartTypeSelected() { context->StartType = raceStartTypeDropdown->Value<RaceStartType>(); }
    void OnTimesOfDaySelected() { context->TimeOfDayType = timesOfDayTypeDropdown->Value<TimesOfDayTypes>(); }
    void OnTrafficSelected() { context->TrafficSet = trafficDropdown->Value<std::string>(); }
    void OnObstaclesSelected() { context->ObstaclesSet = obstaclesDropdown->Value<std::string>(); }
    void OnGoalSelected() { context->Goal = goalDropdown->Value<std::string>(); }

    void OnStartRace() { StartRace(); }
    void StartRace() { StartTask(SelectedCar()); }
    Task<> OnBack();

    void OnEnabled() override;
    TYPE_OF(DebugTrackScreenController, ScreenController)

private:
    static std::string FilePath();
    static DebugRaceData LoadDebugRaceData();  // the default one where there is no file that can be read
    void SaveDebugRaceData();
    void FillDropDowns();
    void FillRoadDropDowns();
    DebugRaceData Chosen() const;
    Task<> SelectedCar();
    Task<> ComeBack();

    Ptr<DebugTrackScreenContext> context;
    DebugRaceData debugRaceData;
};

}  // namespace Game
