#include "game/race/RaceRewardsController.h"

#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/rules/CardUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/CrateSlotsUtils.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/Tournaments.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(RaceRewardsContext, Items, IsLeagueCrate, CanTakeLeagueCrate, LeagueCrateTitle, LeagueTitle, CrateImage,
       NextSilver, NextCards)
FIELDS(RaceRewardsController)
HANDLERS(RaceRewardsController, OnClickToNext)

namespace {
bool IsCrate(const ResourceItem& item) { return item.Id.find("crate") != std::string::npos; }
}  // namespace

void RaceRewardsController::Initialize(const List<ResourceItem>& prizes, bool isTournament) {
    context = ContextOf<RaceRewardsContext>(Object());
    if (isTournament) ShowTournament();
    StartTask(ShowPrizes(prizes));
}

Task<> RaceRewardsController::ShowPrizes(List<ResourceItem> prizes) {
    for (auto& item : prizes) {
        if (IsCrate(item)) continue;
        auto prize = New<ResourceContext>(item);
        if (prize->Source) prize->Name = CardUtils::GetTitlecard(*prize->Source, item.Amount);
        context->Items.Add(prize);
        co_await Seconds(0.1f);
    }
    for (auto& item : prizes)
        if (IsCrate(item) && !context->IsLeagueCrate) ShowCrate(item);
}

void RaceRewardsController::ShowCrate(const ResourceItem& crate) {
    auto config = ConfigurationsExtensions::GetCrate(crate.Id);
    if (!config) return;
    auto league = LeagueUtils::GetLeagueByIndex(config->leagueIndex);
    context->IsLeagueCrate = true;
    context->LeagueCrateTitle = LocalizationManager::Get(config->name);
    context->LeagueTitle = LocalizationManager::Get(league ? league->name : "");
    context->CrateImage = ResourcesManager::Load<Sprite>("Sprites/{0}", config->img);
    context->CanTakeLeagueCrate = Profile().CrateSlots.Count() < CrateSlotsUtils::Slots;
}

void RaceRewardsController::ShowTournament() {
    ProfileData& profile = Profile();
    auto config = Tournaments::ConfigOf(profile.CurrentTournamentID);
    const int stage = UserProfileExtensions::GetCurrentTournamentData(profile, "", 0)->Progress;
    if (!config || stage == 0) return;
    const auto now = Tournaments::PayoutAfter(*config, stage), before = Tournaments::PayoutAfter(*config, stage - 1);
    const bool isLast = stage == Tournaments::Stages(*config);
    auto more = [&](int all, int held) { return isLast ? std::to_string(all) : "+" + std::to_string(all - held); };
    context->NextSilver = more(now.silver, before.silver);
    context->NextCards = more(now.cards, before.cards);
}

}  // namespace Game
