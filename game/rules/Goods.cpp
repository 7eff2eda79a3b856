#include "game/rules/Goods.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/BoostersUtils.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/ProfileDialogs.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

Goods::Goods(const ResourceItem& item) {
    parts = {[item](Handed& handed) {
        UserProfileExtensions::AddResource(User(), item);
        handed.rewards.push_back(item);
    }};
}

Goods::Goods(const Ptr<LeagueCratesConfig>& crate, const Ptr<CrateSlotData>& slot) {
    if (!crate) return;
    parts = {[crate, slot](Handed& handed) {
        List<ResourceItem> prizes = CratesUtils::Open(*crate, slot);
        handed.crates.push_back([crate, prizes] {
            if (Dialogs.ShowCrate) Dialogs.ShowCrate(crate, prizes);
        });
    }};
}

Goods::Goods(const Ptr<BoosterConfig>& booster) {
    if (!booster) return;
    parts = {[booster](Handed&) {
        DateTime now = GameDateTime::UtcNow();
        // One that rests since its day's use is up would stand before the new one, and this would do nothing.
        BoostersUtils::DeleteBooster(booster->id);
        Profile().Boosters.push_back(
            New<BoosterData>(BoosterData{.Id = booster->id, .Started = now, .LastUpdate = now}));
        EventManager::DispatchEvent(EventTypeConstants::BOOSTER_REFRESHED);
    }};
}

Goods& Goods::operator+=(const Goods& more) {
    parts.insert(parts.end(), more.parts.begin(), more.parts.end());
    return *this;
}

bool Goods::Sell(const Purse::Price& price, const std::function<void()>& mark) const {
    if (parts.empty()) return false;
    Handed handed;
    auto deliver = [&] {
        if (mark) mark();
        for (auto& part : parts) part(handed);
    };
    if (!Purse::Pay(price, deliver)) return false;
    if (!handed.rewards.empty() && Dialogs.ShowRewards) Dialogs.ShowRewards(handed.rewards);
    for (auto& show : handed.crates) show();
    return true;
}

}  // namespace Game
