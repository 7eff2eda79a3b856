#include "game/ui/MilestoneContext.h"

#include "game/rules/ConfigurationsUtils.h"

namespace Game {

FIELDS(MilestoneContext, Title, Points, IsLeague, Progress, Prize, PrizeVip, HasVip, CanClaim, IsClaimed, IsNext)
HANDLERS(MilestoneContext, OnClaim)

static Ptr<ResourceContext> Picture(const std::string& prize) {
    return prize.empty() ? New<ResourceContext>() : New<ResourceContext>(ConfigurationsUtils::ParseResource(prize));
}

void MilestoneContext::Show(const std::string& prize, const std::string& prizeVip) {
    Prize = Picture(prize);
    PrizeVip = Picture(prizeVip);
}

}  // namespace Game
