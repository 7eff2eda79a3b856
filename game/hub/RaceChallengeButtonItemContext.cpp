#include "game/hub/RaceChallengeButtonItemContext.h"

#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/DayRotation.h"
#include "game/rules/ProgressionRules.h"

namespace Game {

FIELDS(RaceChallengeButtonItemContext, Title, Icon, IsUnlocked, IsComplete, UnlockPoints, Prizes)
HANDLERS(RaceChallengeButtonItemContext, OnClick)

void RaceChallengeButtonItemContext::Initialize(const Ptr<ChallengeConfig>& of) {
    config = of;
    terms = Challenges::GetTerms(*config);
    const int goal = static_cast<int>(terms.goal);
    if (terms.origin == RaceOrigin::BrakeRaces)
        Title = LocalizationManager::Get("start_stop");
    else if (terms.origin != RaceOrigin::Random)
        Title = Format(
            "{0} x{1}",
            LocalizationManager::Get(terms.origin == RaceOrigin::Eight ? "eight_minigame" : "donuts_minigame"), goal);
    if (terms.origin != RaceOrigin::Random) Icon = LoadPicture("nav/challenge");
    UpdateContext();
}

void RaceChallengeButtonItemContext::UpdateContext() {
    const bool isOpen = Challenges::IsUnlocked(*config);
    IsComplete = Challenges::IsComplete(*config);
    IsUnlocked = isOpen && !IsComplete;
    if (!isOpen)
        UnlockPoints = LocalizationManager::Get("level_needed", DayRotation::GetChallengeUnlockLevel(*config));
    else if (IsComplete)
        UnlockPoints = LocalizationManager::Get("challenge_is_complete");
    Prizes.Clear();
    for (const ResourceItem& prize : ProgressionRules::GetPrizes(*config)) Prizes.Add(New<ResourceContext>(prize));
}

void RaceChallengeButtonItemContext::OnClick() {
    if ((IsUnlocked || GlobalData::IsDebug) && OnSelect) OnSelect(*this);
}

}  // namespace Game
