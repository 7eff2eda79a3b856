#include <algorithm>

#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/frame/ConvertUtils.h"
#include "game/frame/DataErrors.h"
#include "game/frame/Extensions.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/RaceLineUp.h"
#include "game/rules/SeriesUtils.h"

// Races that are told by a record of the configuration: career, first race, test drive, championship, brake and debug.
namespace Game::RaceGenerators {

using namespace RaceLineUp;

namespace {

void ShowMissing(const std::string& what) { ShowDataError("error_config_not_found", what); }

Ptr<RaceMember> AddPlayer(RaceData& race, const Ptr<CarData>& car, const std::string& lane, float startTime = 0) {
    auto player = RaceMember::Make(car, RaceMemberType::Player);
    player->TrajectoryId = lane;
    player->TimeOffset = startTime;
    race.Members.push_back(player);
    return player;
}

Ptr<RaceMember> MakeBot(const std::string& id) {
    Ptr<BotConfig> config = ConfigurationsExtensions::GetBot(id);
    Ptr<RaceMemberInfo> info = RaceMemberInfo::GenerateBot();
    info->Nickname = config->name;
    auto bot = RaceMember::Make(CarBuilding::ToCarData(*config), RaceMemberType::Bot, info);
    bot->AvatarName = config->icon;
    return bot;
}

}  // namespace

// ----------------------------------------------------------------------------------------------------------- career

Ptr<RaceData> GenerateRace(const Ptr<CareerConfig>& career, const Ptr<CarData>& player) {
    auto race = New<RaceData>();
    race->StartType = static_cast<RaceStartType>(career->startType);
    AddPlayer(*race, player, career->playerTrajectory, career->startTime);
    race->MetaData = career;
    race->Origin = RaceOrigin::Career;
    race->TitleKey = career->title;
    race->DescriptionKey = career->text;
    race->Goal = GenerateRaceGoal(career->goal);

    race->Track = GenerateTrackData(career->trackId, RaceOrigin::CrowdRaces);
    race->Track->TrafficSet = Extensions::GetRandom(career->trafficSet);
    race->Track->ObstaclesSet = Extensions::GetRandom(career->obstaclesSet);
    race->Track->CheckpointSet = CheckpointsOf(race->Goal);
    race->Track->Jammer = career->police.Count() > 1;
    if (race->Track->Jammer) race->Track->JammerChargeSpeed = ParseFloatOr(career->police[1], 0);
    race->Track->TimesOfDay = career->timesOfDay;
    race->Track->BotParametersTrigger = true;
    return race;
}

Rivals GenerateRivals(const CareerConfig& career, const CarData& player) {
    Rivals rivals;
    for (const RivalConfig& config : career.GetAllRivalsConfig()) {
        Ptr<RaceMember> rival = MakeBot(config.botId);
        rival->TimeOffset = config.startTime;
        rival->TrajectoryId = config.trajectoryName;
        rival->Replay = config.replay;
        // They drive the player's car, better or worse.
        rival->Parameters = New<RaceMemberParameters>(player);
        RaceMemberParameters& p = *rival->Parameters;
        p.PowerCoeff = p.NitroCoeff = p.GripCoeff = p.GearboxCoeff = config.parameters[0];
        p.WeightCoeff = config.parameters[1];
        rivals.push_back(rival);
    }
    return rivals;
}

Ptr<RaceData> GenerateRaceTutorial(const Ptr<CarData>& player) {
    Ptr<CareerConfig> first = GlobalData::Configurations->Career.front();
    Ptr<RaceData> race = GenerateRace(first, player);
    race->IsTutorialEnabled = true;
    race->StartType = RaceStartType::CameraOnTail;
    race->PlayerMember()->Replay = "lane_3_tutorial";
    race->Track->BotParametersTrigger = false;
    race->Track->TrafficSet = "tutorial";
    race->prerenderSettings = "CrowdRaces4";
    for (auto& rival : GenerateRivals(*first, *player)) race->Members.push_back(rival);
    return race;
}

// ------------------------------------------------------------------------------------------------------- test drive

Ptr<RaceData> GenerateRace(const Ptr<TestDriveConfig>& testDrive) {
    auto race = New<RaceData>();
    const auto& cars = GlobalData::Configurations->Cars;
    Ptr<CarConfig> config = First(cars, [&](auto& car) { return car.id == testDrive->car; });
    if (!config) {
        ShowMissing("car " + testDrive->car);
        return race;
    }
    Ptr<CarData> car = CarBuilding::ToCarData(*config);
    auto level = First(GlobalData::Configurations->CarLevels, [](auto& entry) { return entry.index == 50; });
    if (level)
        car->FinishCount = level->minExp;
    else
        ShowMissing("level 50 for test drive ");
    car->Stars = TestDriveConfig::STARS;
    CarDataExtensions::ClearCogCache(*car);

    AddPlayer(*race, car, Lane4);
    auto same = New<CarData>(*car);
    same->Id = "bot";
    auto rival = RaceMember::Make(same, RaceMemberType::Bot);
    rival->TrajectoryId = Lane3;
    rival->Replay = "lane_4_to_34_01";
    race->Members.push_back(rival);

    race->Origin = RaceOrigin::TestDrive;
    race->MetaData = testDrive;
    race->Track = GenerateTrackData("", RaceOrigin::CrowdRaces);
    race->Track->TrafficSet = "all_lanes_00";
    return race;
}

// ----------------------------------------------------------------------------------------------------------- others

Ptr<RaceData> GenerateChampionshipRace(const ChampionshipConfig& championship, const Ptr<CarData>& player) {
    auto race = New<RaceData>();
    race->StartType = static_cast<RaceStartType>(championship.startType);
    race->Origin = RaceOrigin::Championship;
    AddPlayer(*race, player, championship.playerTrajectory, championship.startTime);
    std::string title = LocalizationManager::Get(championship.title);
    std::ranges::replace(title, '\n', ' ');
    race->TitleKey = ToUpper(title);
    race->DescriptionKey = "championship_race_description";
    race->Track = GenerateTrackData(championship.track, RaceOrigin::CrowdRaces);
    race->Track->TrafficSet = Extensions::GetRandom(championship.trafficSet);
    race->Track->ObstaclesSet = Extensions::GetRandom(championship.obstaclesSet);
    bool isDrag = championship.raceType == "drag";
    if (isDrag) race->Type = RaceType::Drag;
    if (isDrag || championship.raceType == "crowdrace") race->prerenderSettings = "TimeLimit";
    return race;
}

Ptr<RaceData> GenerateRaceBrake(const Ptr<CarData>& player) {
    auto race = New<RaceData>();
    race->Members.push_back(RaceMember::Make(player, RaceMemberType::Player));
    race->Type = RaceType::Brake;
    race->Origin = RaceOrigin::BrakeRaces;
    race->Track = GenerateTrackData("", RaceOrigin::BrakeRaces);
    race->MetaData = SeriesUtils::GetProgress(RaceOrigin::BrakeRaces)->Wins;
    return race;
}

Ptr<DonutsConfig> GetDonutsStage() {
    const int reached = SeriesUtils::GetProgress(RaceOrigin::Donuts)->Wins + 1;
    const auto& stages = GlobalData::Configurations->Donuts;
    Ptr<DonutsConfig> stage = First(stages, [&](auto& entry) { return entry.id == reached; });
    return stage ? stage : stages.back();
}

Ptr<DonutsData> GenerateRaceDonuts() {
    Ptr<DonutsConfig> stage = GetDonutsStage();
    auto run = New<DonutsData>();
    if (!stage->type.empty()) run->type = ConvertUtils::ConvertToEnum<DonutsType>(stage->type);
    run->toWin = stage->nDonut;
    return run;
}

CarFilter GenerateFilterDonuts() {
    CarFilter filter;
    for (auto& car : User().Cars)
        if (car->IsActive) filter.models.push_back(car->Model);
    return filter;
}

Ptr<RaceData> GenerateDebugRace(const std::string& trackId, const Ptr<CarData>& player, const List<std::string>& bots) {
    auto race = New<RaceData>();
    AddPlayer(*race, player, Lane(1));
    for (auto& id : bots) {
        Ptr<RaceMember> bot = MakeBot(id);
        bot->CarData->Id = id;
        bot->TrajectoryId = Lane(1);
        race->Members.push_back(bot);
    }
    race->Track = GenerateTrackData(trackId, RaceOrigin::CrowdRaces);
    race->TitleKey = "randomrace_title_debug";
    race->DescriptionKey = "randomrace_text_debug";
    return race;
}

}  // namespace Game::RaceGenerators
