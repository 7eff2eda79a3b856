#include "game/ui/MilestoneContext.h"

#include "engine/scene/Template.h"
#include "game/rules/CardUtils.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/ui/ScrollItems.h"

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

void ShowPlace(ScrollView& ladder, const Collection<MilestoneContext>& steps) {
    for (auto& step : steps) {
        SceneObject* row = ladder.FindInChildren<Rows>()->ObjectOf(*step);
        if (row && step->IsHere) ladder.Centre(RectTransform::Of(*row));
    }
    for (auto& step : steps)
        if (step->CanClaim) return RevealRow(ladder, *step);
}

}  // namespace Game
