#include "game/hub/RaceTypeButtonItemContext.h"

#include "game/data/GlobalData.h"
#include "game/frame/ConvertUtils.h"
#include "game/frame/Extensions.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/TimeUtils.h"
#include "game/race/RaceTexts.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/NavigationMarkers.h"
#include "game/rules/ProfileDialogs.h"
#include "game/rules/SponsoredMissions.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(RaceTypeContext, Title, RaceIcon, HasMission, TitleMissionsSponsored, Counter, Progress, IsUnlockedPrize,
       PrizeText, PrizeIcon, TimerMissionsSponsored, TimerProgress)
FIELDS(RaceTypeButtonItemContext, IsSelected, IsUnlocked, IsShowNewMarker, IsBarred, UnlockPoints)
HANDLERS(RaceTypeButtonItemContext, OnClick, OnPrize)

namespace {

Ptr<Sprite> Picture(const std::string& name) { return ResourcesManager::Load<Sprite>("Sprites/{0}", name); }

}  // namespace

void RaceTypeContext::Show(RaceOrigin kind) {
    const ProfileData& profile = Profile();
    type = kind;
    Title = RaceTexts::ToLocalizationKind(kind);
    if (auto mode = ConfigurationsExtensions::GetRaceMode(ConvertUtils::ConvertToString(kind)))
        RaceIcon = Picture(mode->icon);

    data = UserProfileExtensions::GetMissionSponsoredData(profile, kind);
    if (data && !SponsoredMissions::ConfigOf(*data)) data = nullptr;
    HasMission = data != nullptr;
    IsUnlockedPrize = data && SponsoredMissions::IsDone(*data);
    if (!data) return;
    ResourceItem prize = SponsoredMissions::PrizeOf(*data);
    TitleMissionsSponsored = LocalizationManager::Get("sponsored_" + data->action);
    Counter = Format("{0}/{1}", static_cast<int>(data->progress), static_cast<int>(data->maxProgress));
    Progress = data->maxProgress > 0 ? Clamp01(data->progress / data->maxProgress) : 0;
    PrizeText = std::to_string(prize.Amount);
    if (auto resource = Extensions::Find(GlobalData::Configurations->Resources_dic, prize.Id))
        PrizeIcon = Picture(resource->image);
    UpdateTimer();
}

void RaceTypeContext::UpdateTimer() {
    if (!data) return;
    const TimeSpan left = SponsoredMissions::TimeLeft(*data);
    TimerMissionsSponsored = TimeUtils::ToTimerString(left);
    TimerProgress = 1 - InverseLerp(0, static_cast<float>(data->duration), static_cast<float>(left.TotalSeconds()));
}

bool RaceTypeContext::IsMissionOver() const {
    return data && !SponsoredMissions::IsDone(*data) && SponsoredMissions::TimeLeft(*data) <= TimeSpan();
}

// ------------------------------------------------------------------------------------------------------ in a dialog

void RaceTypeButtonItemContext::Initialize(RaceOrigin kind) {
    IsUnlocked = UserProfileExtensions::IsRaceUnlocked(User(), kind);
    UnlockPoints = std::to_string(UserProfileExtensions::GetRaceUnlockRating(kind));
    type = kind;
    UpdateContext();
}

void RaceTypeButtonItemContext::UpdateContext() {
    Show(type);
    IsBarred = !IsUnlocked && !IsUnlockedPrize;
    IsShowNewMarker = NavigationMarkers::IsKindNew(User(), type);
}

void RaceTypeButtonItemContext::OnClick() {
    if (IsUnlockedPrize) return OnPrize();
    if ((IsUnlocked || GlobalData::IsDebug) && OnSelect) OnSelect(type);
}

void RaceTypeButtonItemContext::OnPrize() {
    if (!IsUnlockedPrize) return;
    ResourceItem prize = SponsoredMissions::PrizeOf(*data);
    SponsoredMissions::Claim(User(), *data);
    if (Dialogs.ShowRewards) Dialogs.ShowRewards({prize}, "");
    if (actionUpdateButtons) actionUpdateButtons();
}

}  // namespace Game
