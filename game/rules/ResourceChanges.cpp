#include "game/data/GlobalData.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/LeagueMarket.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/MissionsIdsConstants.h"
#include "game/rules/ShedulledUpdates.h"
#include "game/rules/UserProfileExtensions.h"

// What follows from a changed amount.
namespace Game::ShedulledUpdates {

static void MoveTimer(const ProfileResourcesChangedEvent& change) {
    auto config = ConfigurationsExtensions::GetRecharge(change.ResourceId);
    if (!config) return;
    auto& timers = Profile().ResourcesTimers;
    int most = config->maxAmount;
    if (config->regen > 0) {
        if (change.Previous >= most || change.Current >= most) timers.erase(change.ResourceId);
        if (change.Current < most) timers.try_emplace(change.ResourceId, GameDateTime::UtcNow());
    } else if (change.Current < change.Previous && config->cooldown > 0)
        timers[change.ResourceId] = GameDateTime::UtcNow();
}

// Offers that a league brings, once each.
static void OfferPacks() {
    constexpr std::pair<const char*, int> packs[] = {{BankItemConstants::STARTER_PACK_4, 2},
                                                     {BankItemConstants::STARTER_PACK_5, 3}};
    Ptr<LeagueConfig> league = LeagueUtils::GetCurrentLeague();
    auto& offers = Profile().Bank.SpecialOffers;
    for (auto& [pack, leagueIndex] : packs)
        if (league && league->index == leagueIndex && !First(offers, [&](auto& offer) { return offer.ItemId == pack; }))
            offers.push_back(LeagueMarket::CreateSpecialOfferData(pack));
}

static void KeepCard(const std::string& id) {
    auto& cards = Profile().CarUpgradeCards;
    if (!First(cards, [&](auto& entry) { return entry.Id == id; }))
        cards.push_back(New<CarCardData>(CarCardDataBase{.Id = id}));
}

static void CountCollected(const ResourceConfig& resource, int gain) {
    using namespace ResourceTypeConstants;
    const std::string &type = resource.type, &id = resource.id;
    auto count = [&](const List<std::string>& subject) {
        UserProfileExtensions::UpdateQuestDeltaProgress(Profile(), "collect", subject, static_cast<float>(gain));
    };
    if (type == UPGRADE_CARD) {
        count({type, resource.rarity});
        count({type, DataModelUtils::GetConfig(CarCardDataBase{.Id = id})->brand});
    } else if (type == BLUEPRINT)
        count({type, resource.rarity});
    else if (type == EXPERIENCE || type == CURRENCY)
        count({id});
}

void ApplyResourceChange(const ProfileResourcesChangedEvent& event) {
    using namespace ResourceIdConstants;
    if (!GlobalData::UserProfile) return;
    UserData& user = User();
    const std::string& id = event.ResourceId;

    MoveTimer(event);
    if (id == CHAMPIONSHIP_POINTS) user.UpdateChampPointsRank = true;
    if (id == LEAGUE_RATING_POINTS) {
        OfferPacks();
        user.UpdateLeaguePRank = true;
    }
    Ptr<ResourceConfig> resource = ConfigurationsExtensions::GetConfiguration(ResourceItem(id, 0));
    if (!resource) return;
    int gain = event.Current - event.Previous;
    if (resource->type == ResourceTypeConstants::UPGRADE_CARD) KeepCard(id);
    if (gain > 0) CountCollected(*resource, gain);
    if (id == EXPERIENCE) {
        int level = ConfigurationsExtensions::GetLevelCurrent(user, event.Current)->index;
        UserProfileExtensions::UpdateAchievementsFinalProgress(Profile(), MissionsIdsConstants::XP_LEVEL,
                                                               static_cast<float>(level));
        if (gain > 0) user.UpdateExpRank = true;
    }
}

}  // namespace Game::ShedulledUpdates
