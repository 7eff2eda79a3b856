#include "game/race/RaceResultController.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Animator.h"
#include "game/car/CarControl.h"
#include "game/data/CarDataExtensions.h"
#include "game/data/ConfigurationsExtensions.h"
#include "game/data/GlobalData.h"
#include "game/data/ProgressionRules.h"
#include "game/data/Rarity.h"
#include "game/data/UserProfileExtensions.h"
#include "game/frame/ColorUtils.h"
#include "game/frame/Extensions.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/presentation/BlurVig.h"
#include "game/race/RaceHudController.h"

namespace Game {

FIELDS(RaceResultItem, Place, Name, Time, Flag, IsShowFlag, Level, Cog, CogProgress, CogColorImage, CarClass, CogIcon,
       StageColor1, StageColor2, IsPlayer, TextColor, IsShowRatingPrize, IsShowCupImage, RatingPrize, IsShowNumber,
       IsShowCOG, Avatar)
FIELDS(RaceResultContext, IsFalseStart, IsSeries, IsCareer, IsOther, IsTutorial, Details, Items, IsDrag, IsRegular,
       IsDebug, IsCanUpgradeCar)
FIELDS(RaceResultController)
HANDLERS(RaceResultController, AppearedHandler, HiddenHandler)

namespace {

Ptr<Sprite> Picture(const std::string& name) { return ResourcesManager::Load<Sprite>("Sprites/{0}", name); }

int RatingOf(const RaceMember& member, const RaceData& race) {
    if (member.MemberType != RaceMemberType::Player || race.Origin != RaceOrigin::Tournament)
        return CarDataExtensions::GetCog(member);
    const CarData& car = *member.CarData;
    auto run = UserProfileExtensions::GetCurrentTournamentData(*GlobalData::UserProfile->UserProfileData, "", 0);
    return CarDataExtensions::CalculateCogPlayer(*ConfigurationsExtensions::GetStockConfiguration(car), car.Stars,
                                                 run->UsedUCards[car.Model]);
}

void ShowRating(RaceResultItem& row, const CarData& car, int cog) {
    auto& tiers = GlobalData::Configurations->CarTechLevels;
    auto tier = ConfigurationsExtensions::GetTechLevelConfig(car, cog);
    auto next = First(tiers, [&](auto& entry) { return entry.cogMin > tier->cogMin; });
    row.Cog = std::to_string(cog);
    row.CogProgress =
        next ? static_cast<float>(cog - tier->cogMin) / static_cast<float>(next->cogMin - tier->cogMin) : 1;
    auto stock = ConfigurationsExtensions::GetStockConfiguration(car);
    if (auto blueprint = Extensions::Find(GlobalData::Configurations->Resources_dic, stock->blueprintId)) {
        row.CogColorImage = Picture(blueprint->imageBackground);
        row.StageColor1 = RarityUtils::GetRarityColor(blueprint->rarity);
    }
    row.CarClass = Picture(ConfigurationsExtensions::GetClassConfiguration(car)->icon);
    row.CogIcon = Picture(tier->cogImg);
    row.StageColor2 = ColorUtils::HexToColorRGB(tier->color2);
}

void ShowDriver(RaceResultItem& row, const RaceMember& member) {
    const ProfileData& profile = *GlobalData::UserProfile->UserProfileData;
    bool isPlayer = member.MemberType == RaceMemberType::Player;
    const std::string& flag = isPlayer ? profile.Flag : member.Info->Flag;
    row.IsShowFlag = !flag.empty();
    if (!flag.empty()) row.Flag = ResourcesManager::Load<Sprite>("Sprites/Avatars/{0}", flag);
    auto level = isPlayer ? ConfigurationsExtensions::GetLevelCurrent(*GlobalData::UserProfile)
                          : ConfigurationsExtensions::GetConfiguration(GlobalData::Configurations->Levels,
                                                                       member.Info->Experience);
    row.Level = level ? level->index : 1;
    row.Name = isPlayer ? profile.Nickname : member.Info->Nickname;
    row.IsPlayer = isPlayer;
    row.TextColor = isPlayer ? RaceResultItem::colorPlayer : RaceResultItem::colorRival;
    row.Avatar = member.Avatar;
}

}  // namespace

void RaceResultController::OnCreated() {
    context = ContextOf<RaceResultContext>(Object());
    context->IsDebug = GlobalData::IsDebug;
}

std::string RaceResultController::TimeText(float seconds) {
    return RaceHudController::Clock(seconds) + " " + LocalizationManager::Get("sec");
}

void RaceResultController::FillRows(const RaceData& race, const List<Ptr<Car>>& cars) {
    context->IsDrag =
        race.Type == RaceType::Drag || race.Type == RaceType::Drift || race.Origin == RaceOrigin::TimeTrials;
    context->IsRegular = !context->IsDrag && race.Type == RaceType::Regular;
    List<Ptr<Car>> order = cars;
    if (race.Type == RaceType::Drift)
        std::ranges::stable_sort(order, std::greater(), [](auto& car) { return car->controlComp->DriftingCounter(); });
    else if (race.Type != RaceType::Brake)
        std::ranges::stable_sort(order, {}, [](auto& car) { return car->controlComp->finishElapsedTime; });

    for (auto& car : order) {
        auto member = First(race.Members, [&](auto& entry) { return entry.CarData == car->carData; });
        auto row = New<RaceResultItem>();
        ShowDriver(*row, *member);
        ShowRating(*row, *car->carData, RatingOf(*member, race));
        row->IsShowCOG = race.Type != RaceType::Drift;
        row->Place = std::to_string(items.Count() + 1);
        FinishRow(*row, race, *car->controlComp);
        items.push_back(row);
    }
}

void RaceResultController::Appear() { Object().Get<Animator>().Play("appear"); }
void RaceResultController::Hide() { Object().Get<Animator>().Play("hide"); }

void RaceResultController::AppearedHandler() {
    StartTask(ShowRows());
    StartTask(BlurBackground());
}
Task<> RaceResultController::ShowRows() {
    for (size_t i = 0; i < items.size(); ++i) {
        if (context->IsFalseStart) items[i]->Place = items[i]->Time = std::string();
        context->Items.Add(items[i]);
        co_await RealSeconds(0.25f);
    }
}
Task<> RaceResultController::BlurBackground() {
    constexpr float Duration = 0.5f, Strength = 0.6f;
    auto* camera = Camera::Main();
    if (!camera) co_return;
    Ref<BlurVig> blur = camera->Find<BlurVig>();
    if (!blur) blur = camera->Object().Add<BlurVig>();
    for (float time = 0; time < Duration && blur; time += Time::RealDelta()) {
        blur->SetBlurSize(Strength * time / Duration);
        co_await NextFrame();
    }
}

}  // namespace Game
