#include "game/rules/Goods.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/ProfileDialogs.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

static const UserData& User() { return *GlobalData::UserProfile; }

Goods::Goods(const ResourceItem& item) {
    handOver = [item]() -> Show {
        UserProfileExtensions::AddResource(User(), item);
        return [item] {
            if (Dialogs.ShowRewards) Dialogs.ShowRewards({item});
        };
    };
}

Goods::Goods(const Ptr<LeagueCratesConfig>& crate, const Ptr<CrateSlotData>& slot) {
    if (!crate) return;
    handOver = [crate, slot]() -> Show {
        List<ResourceItem> prizes = CratesUtils::Open(*crate, slot);
        return [crate, prizes] {
            if (Dialogs.ShowCrate) Dialogs.ShowCrate(crate, prizes);
        };
    };
}

Goods::Goods(const Ptr<BoosterConfig>& booster) {
    if (!booster) return;
    handOver = [booster]() -> Show {
        DateTime now = GameDateTime::UtcNow();
        User().UserProfileData->Boosters.push_back(
            New<BoosterData>(BoosterData{.Id = booster->id, .Started = now, .LastUpdate = now}));
        EventManager::DispatchEvent(EventTypeConstants::BOOSTER_REFRESHED);
        return {};
    };
}

bool Goods::Sell(const Purse::Price& price, const std::function<void()>& mark) const {
    if (!handOver) return false;
    Show show;
    auto deliver = [&] {
        if (mark) mark();
        show = handOver();
    };
    if (!Purse::Pay(price, deliver)) return false;
    if (show) show();
    return true;
}

}  // namespace Game
