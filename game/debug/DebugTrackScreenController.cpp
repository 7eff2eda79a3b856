#include "game/debug/DebugTrackScreenController.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/TextTools.h"
#include "engine/files/JsonFile.h"
#include "engine/files/SafeFile.h"
#include "game/car/TrafficData.h"
#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/debug/RaceCarSelectionController.h"
#include "game/frame/Console.h"
#include "game/frame/ResourcesManager.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/MapSceneManager.h"
#include "game/race/RaceStarter.h"
#include "game/race/TriggersData.h"
#include "game/rules/MinigameData.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/MenuDialogs.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(MemberContext, Enabled, IsGhost, MemberType, BotId, LaneNum, TimeOffset, ParametersDifference, WeightDifferece,
       Replay, IsBot)
HANDLERS(MemberContext, SetEnabled, SetGhost, SetTimeOffset, SetParametersDifference, SetWeightDifferece)
FIELDS(DebugRaceMemberRow, bots, lanes, replays)
HANDLERS(DebugRaceMemberRow, OnChosen)
FIELDS(DebugTrackScreenContext, Members, TrackId, RaceType, StartType, TimeOfDayType, TrafficSet, ObstaclesSet, Goal,
       JammerChargeSpeed, BotParamsTrigger, IsDebug)
HANDLERS(DebugTrackScreenContext, SetGoal, SetJammerChargeSpeed, SetBotParamsTrigger, SetDebug)
FIELDS(DebugTrackScreenController, tracksDropdown, raceTypeDropdown, raceStartTypeDropdown, timesOfDayTypeDropdown,
       trafficDropdown, obstaclesDropdown, goalDropdown)
HANDLERS(DebugTrackScreenController, OnTrackSelected, OnRaceTypeSelected, OnStartTypeSelected, OnTimesOfDaySelected,
         OnTrafficSelected, OnObstaclesSelected, OnGoalSelected, OnStartRace, OnBack)

namespace {

template <class T>
void Choose(DropDown& list, const T& value) {  // the first one where it isn't in the list
    int index = 0;
    for (int i = 0; i < list.Options().Count(); ++i)
        if (Cast<ValueOption<T>>(list.Options()[i])->value == value) index = i;
    list.SelectQuietly(index);
}

template <class E>
void FillEnum(DropDown& list, E chosen) {
    list.Clear();
    for (auto& entry : EnumNames<E>::List())
        list.Add(New<ValueOption<E>>(std::string(entry.name), static_cast<E>(entry.value)));
    Choose(list, chosen);
}

void FillTexts(DropDown& list, const List<std::string>& texts, const std::string& chosen) {
    list.Clear();
    for (auto& text : texts) list.Add(New<ValueOption<std::string>>(text.empty() ? "-" : text, text));
    Choose(list, chosen);
}

template <class Variants>
List<std::string> NamesOf(const Variants& variants) {
    List<std::string> names = {""};
    for (auto& variant : variants) names.push_back(variant.name);
    return names;
}

}  // namespace

// -------------------------------------------------------------------------------------------------------------- a car

MemberContext::MemberContext(const DebugRaceMember& member)
    : Enabled(member.Enabled),
      IsGhost(member.IsGhost),
      MemberType(member.MemberType),
      BotId(member.BotId),
      LaneNum(member.LaneNum),
      TimeOffset(ToText(Borrow(member.TimeOffset))),
      ParametersDifference(ToText(Borrow(member.ParametersDifference))),
      WeightDifferece(ToText(Borrow(member.WeightDifferece))),
      Replay(member.Replay),
      IsBot(member.MemberType == RaceMemberType::Bot) {}

DebugRaceMember MemberContext::ToDebugRaceMember() const {
    return {.Enabled = Enabled,
            .BotId = BotId,
            .MemberType = MemberType,
            .LaneNum = LaneNum,
            .TimeOffset = ParseFloatOr(TimeOffset.Get(), 0),
            .ParametersDifference = ParseFloatOr(ParametersDifference.Get(), 0),
            .WeightDifferece = ParseFloatOr(WeightDifferece.Get(), 0),
            .Replay = Replay,
            .IsGhost = IsGhost};
}

// Roads have the same lanes and replays.
void DebugRaceMemberRow::OnStart() {
    context = ContextOf<MemberContext>(Object());
    List<std::string> ids, names = {""};
    for (auto& bot : GlobalData::Configurations->Bots) ids.push_back(bot->id);
    FillTexts(*bots, ids, context->BotId);
    FillTexts(*lanes, {"lane_1", "lane_2", "lane_3", "lane_4"}, context->LaneNum);
    auto& track = GlobalData::Configurations->Tracks.front();
    std::string folder = ResourcesManager::ToPath("Replays/{0}/{1}/", track->scene, track->road);
    for (auto& name : Resources::Names(ResourceKind::Data, folder)) names.push_back(name.substr(folder.size()));
    FillTexts(*replays, names, context->Replay);
    OnChosen();
}

void DebugRaceMemberRow::OnChosen() {
    if (context->IsBot) context->BotId = bots->Value<std::string>();
    context->LaneNum = lanes->Value<std::string>();
    context->Replay = replays->Value<std::string>();
}

// ------------------------------------------------------------------------------------------------------------- set-up

std::string DebugTrackScreenController::FilePath() { return GlobalSettings::PATH_DATA + "DebugRaceData"; }

DebugRaceData DebugTrackScreenController::LoadDebugRaceData() {
    try {
        if (auto text = ReadWhole(FilePath())) return FromJson<DebugRaceData>(*text);
    } catch (const Error& error) {
        Console::Error(error.what());
    }
    return DefaultDebugRace();
}

void DebugTrackScreenController::SaveDebugRaceData() {
    debugRaceData = Chosen();
    WriteSafely(FilePath(), ToJson(debugRaceData, JsonStyle::Indented));
}

void DebugTrackScreenController::Initialize(const ScreenData& data) {
    context = ContextOf<DebugTrackScreenContext>(Object());
    debugRaceData = LoadDebugRaceData();
    context->TrafficSet = debugRaceData.trafficVariant;
    context->ObstaclesSet = debugRaceData.obstacleVariant;
    context->Goal = debugRaceData.goal;
    context->JammerChargeSpeed = debugRaceData.jammerChargeSpeed;
    context->BotParamsTrigger = debugRaceData.botParametersTrigger;
    context->IsDebug = GlobalData::IsDebug;
    for (auto& member : debugRaceData.members) context->Members.Add(New<MemberContext>(member));
    FillDropDowns();
    ScreenController::Initialize(data);
}

void DebugTrackScreenController::FillDropDowns() {
    List<std::string> tracks;
    for (auto& track : GlobalData::Configurations->Tracks) tracks.push_back(track->id);
    FillTexts(*tracksDropdown, tracks, debugRaceData.trackId);
    FillEnum(*raceTypeDropdown, debugRaceData.raceType);
    FillEnum(*raceStartTypeDropdown, debugRaceData.raceStartType);
    FillEnum(*timesOfDayTypeDropdown, debugRaceData.timesOfDayType);
    OnTrackSelected();
    OnRaceTypeSelected();
    OnStartTypeSelected();
    OnTimesOfDaySelected();
}

void DebugTrackScreenController::OnTrackSelected() {
    context->TrackId = tracksDropdown->Value<std::string>();
    FillRoadDropDowns();
}

void DebugTrackScreenController::FillRoadDropDowns() {
    Ptr<TrackConfig> track =
        First(GlobalData::Configurations->Tracks, [&](auto& one) { return one.id == context->TrackId.Get(); });
    std::string folder = ResourcesManager::ToPath("Trajectories/{0}/{1}/", track->scene, track->road);
    FillTexts(*trafficDropdown, NamesOf(TryJsonFile<TrafficData>(folder + "traffic").trafficVariants),
              context->TrafficSet);
    FillTexts(*obstaclesDropdown, NamesOf(TryJsonFile<ObstaclesData>(folder + "obstacles").obstacleVariants),
              context->ObstaclesSet);
    OnTrafficSelected();
    OnObstaclesSelected();

    List<std::string> goals = {"", "timelimit,60", "slalom,5", "harvest,10,5", "damage,3", "killbots,1", "drift,300"};
    for (auto& variant : TryJsonFile<TriggersData>(folder + "data").checkpointVariants) {
        goals.push_back("checkpoint,3," + variant.name);
        goals.push_back("parrot," + variant.name);
    }
    if (!std::ranges::count(goals, context->Goal.Get())) goals.push_back(context->Goal);
    FillTexts(*goalDropdown, goals, context->Goal);
}

DebugRaceData DebugTrackScreenController::Chosen() const {
    DebugRaceData chosen;
    chosen.trackId = context->TrackId;
    chosen.trafficVariant = context->TrafficSet;
    chosen.obstacleVariant = context->ObstaclesSet;
    chosen.botParametersTrigger = context->BotParamsTrigger;
    chosen.raceType = context->RaceType;
    chosen.goal = context->Goal;
    chosen.jammerChargeSpeed = context->JammerChargeSpeed;
    chosen.raceStartType = context->StartType;
    chosen.timesOfDayType = context->TimeOfDayType;
    for (auto& member : context->Members) chosen.members.push_back(member->ToDebugRaceMember());
    return chosen;
}

// --------------------------------------------------------------------------------------------------------------- race

Task<> DebugTrackScreenController::SelectedCar() {
    std::string fault = WhatIsWrong(Chosen());
    if (!fault.empty()) {
        MenuDialogs::Tell(fault);
        co_return;
    }
    CarFilter filter;
    for (auto& car : User().Cars) filter.models.push_back(car->Model);
    auto dialog = UiController::Instance()->ShowDialog<RaceCarSelectionController>("RaceCarSelection");
    dialog->Initialize(filter);
    co_await dialog->Wait();
    if (!dialog->Result) co_return;
    Ptr<CarData> car = UserProfileExtensions::GetCar(User(), dialog->Selected);
    SaveDebugRaceData();
    if (debugRaceData.raceType == RaceType::Brake) {  // on a track of its own, alone
        co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
        UiController::Instance()->ShowScreen(ScreenType::BrakeMinigame,
                                             New<BrakeRacesData>(BrakeRacesData{.car = car}));
        co_return;
    }
    bool isDebug = context->IsDebug;
    auto make = [setup = debugRaceData, car, isDebug] {
        Ptr<RaceData> race = BuildDebugRace(setup, car);
        race->Debug = isDebug;
        return race;
    };
    RaceStarter::Start(make, SplashScreenType::RACE);
}

void DebugTrackScreenController::OnEnabled() {
    if (isInited) StartTask(ComeBack());
}

Task<> DebugTrackScreenController::ComeBack() {
    if (!UiController::IsSceneLoaded("Menu")) {
        co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
        co_await UiController::LoadScene("Menu");  // pictures of cars are made there
    }
    if (RaceStarter::Repeat()) co_return;
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::Menu);
    co_await SplashScreenController::Instance()->Hide();
}

Task<> DebugTrackScreenController::OnBack() {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    UiController::Instance()->ShowScreen(ScreenType::Map, {}, false);
}

}  // namespace Game
