#include "game/garage/CarContext.h"

#include "engine/core/TextTools.h"
#include "game/car/CarRenders.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/CarBadge.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/RankRules.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(CarContext, Name, IsClaimed, Cog, TechIcon, TechColor, CogProgress, RankLvl, RankProgress, Image, LockedImage,
       ClassIcon, RarityColor, Stars, BlueprintsHint, LockedText, BlueprintsProgress, HasNextStar, IsLeagueLocked,
       CanClaim, CanStarsUpgrade, IsRankWaiting, CanUpgrade, Waiting, IsSelected, IsActiveCar)
HANDLERS(CarContext, OnClick)

CarContext::CarContext(const CarContextGlobal& car) : Source(car.Source) { UpdateProperties(); }

void CarContext::UpdateProperties() {
    auto car = CarContextManager::Instance()->GetCarGlobal(Source->id);
    if (!car) return;
    Ptr<CarData> own = car->GetCarData();
    Name = LocalizationManager::Get(Source->id);
    IsClaimed = car->IsClaimed;
    const CarBadge badge(*Source, car->cog);
    Cog = badge.cog;
    TechIcon = LoadPicture(badge.levelIcon);
    TechColor = badge.levelColor1;
    CogProgress = own ? badge.levelProgress : 0;
    ClassIcon = LoadPicture(badge.classIcon);
    RarityColor = badge.rarityColor;
    RankLvl = own ? own->FinishCount : 0;
    RankProgress = RankRules::GetProgress(RankRules::Next(RankLvl), RankLvl);
    Stars = own ? own->Stars : Source->starsDefault;
    if (own)
        Image = CarRenders::GetCarRender(own);
    else
        LockedImage = LoadPicture("CarLocked/" + ToLower(Source->id));

    BlueprintsHint = car->BlueprintsHint();
    BlueprintsProgress = car->BlueprintsProgress();
    HasNextStar = car->BlueprintsNeed > 0;
    Ptr<LeagueConfig> reached = LeagueUtils::GetCurrentLeague();
    auto league = LeagueUtils::GetLeagueByIndex(Source->leagueLock);
    IsLeagueLocked = !own && !car->CanClaim && league && reached && reached->index < league->index;
    LockedText = IsLeagueLocked ? LocalizationManager::Get(league->name) : "";
    CanClaim = car->CanClaim;
    CanStarsUpgrade = car->CanStarsUpgrade;
    IsRankWaiting = car->IsRankWaiting;
    Waiting = car->CardsWaiting();
    CanUpgrade = Waiting > 0;
}

void CarContext::OnClick() {
    if (CarSelected) CarSelected(*this);
}

}  // namespace Game
