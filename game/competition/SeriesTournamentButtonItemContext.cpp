#include "game/competition/SeriesTournamentButtonItemContext.h"

#include "game/data/GlobalData.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/Tournaments.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(SeriesTournamentButtonItemContext, IsUnlocked, IsStarted, NoCurrent, HasPrize, UnlockPoints, Progress, Wins,
       WinsCaption, Title, PrizeSilver, PrizeCards, NoCurrentAlert, Width)
HANDLERS(SeriesTournamentButtonItemContext, OnClick)

void SeriesTournamentButtonItemContext::Initialize(const Ptr<TournamentConfig>& of, int day) {
    config = of;
    deltaDays = day;
    UpdateContext();
}

void SeriesTournamentButtonItemContext::UpdateContext() {
    data = UserProfileExtensions::GetCurrentTournamentData(Profile(), std::to_string(config->id), deltaDays);
    IsUnlocked = Tournaments::IsUnlocked(*config, *data);
    UnlockPoints = LocalizationManager::Get("level_needed", config->userLevel);
    IsStarted = data->IsStarted;
    NoCurrent = deltaDays != 0;
    const int stages = Tournaments::Stages(*config), reached = Tournaments::StagesReached(*config, *data);
    HasPrize =
        data->IsStarted && reached > 0 && !(Tournaments::IsToday(*config) && Tournaments::CanGoOn(*config, *data));
    UpdateContextTimer();

    Wins = Format("{0}/{1}", reached, stages);
    Progress = stages ? static_cast<float>(reached) / static_cast<float>(stages) : 0;
    WinsCaption = LocalizationManager::Get(HasPrize ? "tournament_prize_ready" : "tournament_reached");
    Title = LocalizationManager::Get(config->raceType);
    ShowTerms(Entry::Of(*config));
}

void SeriesTournamentButtonItemContext::UpdateContextTimer() {
    const int stages = HasPrize ? Tournaments::StagesReached(*config, *data) : Tournaments::Stages(*config);
    const Tournaments::Payout payout = Tournaments::PayoutAfter(*config, stages);
    PrizeSilver = std::to_string(payout.silver);
    PrizeCards = std::to_string(payout.cards);
    if (data->IsStarted || deltaDays == 0 || !Tournaments::IsUnlocked(*config, *data)) return;
    IsUnlocked = false;
    if (deltaDays < 0) {
        UnlockPoints = LocalizationManager::Get("tournament_over");
        return;
    }
    TimeSpan left = GameDateTime::GetNextDayResetTimer() + TimeSpan::FromDays(deltaDays - 1);
    UnlockPoints = Format("{0}: {1}", LocalizationManager::Get("tournament_will_start"), TimeUtils::ToLowString(left));
}

void SeriesTournamentButtonItemContext::OnClick() {
    if (OnSelect) OnSelect(*this);
}

}  // namespace Game
