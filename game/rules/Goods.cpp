#include "game/rules/Goods.h"

#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/Blueprints.h"
#include "game/rules/BoostersUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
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
        DateTime now = GameDateTime::UtcNow(), started = now;
        // One that rests since its day's use is up gives way to the new one, which works at once and as much longer.
        if (auto resting = First(Profile().Boosters, [&](auto& own) { return own.Id == booster->id; }))
            started = std::max(now, resting->Started + TimeSpan::FromSeconds(booster->duration));
        BoostersUtils::DeleteBooster(booster->id);
        Profile().Boosters.push_back(
            New<BoosterData>(BoosterData{.Id = booster->id, .Started = started, .LastUpdate = now}));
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
    if (!handed.rewards.empty() && Dialogs.ShowRewards) Dialogs.ShowRewards(handed.rewards, reason);
    for (auto& show : handed.crates) show();
    return true;
}

// -------------------------------------------------------------------------------------------------- prizes as texts

namespace {

// "card_part_rare": a crate of such cards only. None for any other prize.
Ptr<LeagueCratesConfig> CrateOfCards(const ResourceItem& prize) {
    using namespace ResourceIdConstants;
    auto isOne = [&](auto& ids) { return std::ranges::find(ids, prize.Id) != ids.end(); };
    bool hasRarity = isOne(CARD_ALL_RARITY) || isOne(CARD_BLUEPRINT_ALL_RARITY) || isOne(CARD_PART_ALL_RARITY);
    bool isBlueprint = prize.Id == CARD_BLUEPRINT || isOne(CARD_BLUEPRINT_ALL_RARITY);
    bool isPart = prize.Id == CARD_PART || isOne(CARD_PART_ALL_RARITY);
    if (!hasRarity && !isBlueprint && !isPart && prize.Id != CARD) return nullptr;

    auto all = ConfigurationsExtensions::GetCrate("crate_cards_0");
    Ptr<LeagueCratesConfig> crate = LeagueCratesConfig::Copy(*all);
    crate->cardsTotalAmount = prize.Amount;
    crate->cardsGuaranty.clear();
    if (isBlueprint) crate->partsPool.clear();
    if (isPart) crate->blueprintsPool.clear();
    if (hasRarity) {
        auto isOther = [rarity = Blueprints::RarityOf(prize.Id)](const std::string& id) {
            return Blueprints::RarityOf(id) != rarity;
        };
        std::erase_if(crate->blueprintsPool, isOther);
        std::erase_if(crate->partsPool, isOther);
    }
    return crate;
}

Ptr<LeagueCratesConfig> CrateOf(const std::string& id, int league) {
    const auto& all = GlobalData::Configurations->LeagueCrates;
    if (id == ResourceIdConstants::CRATE)
        return Extensions::GetRandom(Where(all, [&](auto& crate) { return crate.leagueIndex == league; }));
    constexpr std::string_view Prefix = "crate_";
    std::string type = id.starts_with(Prefix) ? id.substr(Prefix.size()) : id;
    Ptr<LeagueCratesConfig> ofLeague = CratesUtils::GetLeagueCrate(type, league);
    // Some kinds are the same in all leagues.
    return ofLeague ? ofLeague : First(all, [&](auto& crate) { return crate.type == type; });
}

}  // namespace

Goods FindPrize(const std::string& prizeStr, const LeagueConfig& leagueConfig) {
    ResourceItem prize = ConfigurationsUtils::ParseResource(prizeStr);
    if (Ptr<LeagueCratesConfig> cards = CrateOfCards(prize)) return Goods(cards);
    Ptr<ResourceConfig> resource = ConfigurationsExtensions::GetConfiguration(prize);
    std::string type = resource ? resource->type : "";
    Ptr<LeagueCratesConfig> crate;
    if (type == ResourceTypeConstants::CRATE) crate = CrateOf(prize.Id, leagueConfig.index);
    if (crate) return Goods(crate);
    if (prize.Amount > 0 && type != ResourceTypeConstants::CRATE) return Goods(prize);
    Console::Error("[Goods] there is nothing for the prize " + prizeStr);
    return {};
}

bool GenerateCratePrizeAndShowDialog(const std::string& prizeStr, const LeagueConfig& leagueConfig,
                                     const std::function<void()>& mark) {
    return FindPrize(prizeStr, leagueConfig).Give(mark);
}

}  // namespace Game
