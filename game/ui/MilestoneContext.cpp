#include "game/ui/MilestoneContext.h"

#include "game/rules/CardUtils.h"
#include "game/rules/ConfigurationsUtils.h"

namespace Game {

FIELDS(MilestoneContext, Title, Points, IsLeague, Progress, Prize, PrizeVip, HasVip, CanClaim, IsClaimed, IsNext,
       IsHere)
HANDLERS(MilestoneContext, OnClaim)

static Ptr<ResourceContext> Picture(const std::string& prize) {
    if (prize.empty()) return New<ResourceContext>();
    auto shown = New<ResourceContext>(ConfigurationsUtils::ParseResource(prize));
    const auto& source = shown->Source;
    // Their picture tells only the class of the car.
    if (source && source->type == ResourceTypeConstants::BLUEPRINT) shown->Name = CardUtils::GetTitlecard(*source);
    return shown;
}

void MilestoneContext::Show(const std::string& prize, const std::string& prizeVip) {
    Prize = Picture(prize);
    PrizeVip = Picture(prizeVip);
}

}  // namespace Game
