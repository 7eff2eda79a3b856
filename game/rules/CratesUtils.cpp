#include "game/rules/CratesUtils.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/data/Rarity.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/Blueprints.h"
#include "game/rules/BoostersUtils.h"
#include "game/rules/CarUtils.h"
#include "game/rules/CardUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::CratesUtils {

namespace {

using Blueprints::RarityOf;
using ResourceTypeConstants::BLUEPRINT;
using ResourceTypeConstants::UPGRADE_CARD;

int Held(const std::string& id) { return UserProfileExtensions::GetResource(User(), id); }

std::string TypeOf(const std::string& id) {
    auto config = ConfigurationsExtensions::GetConfiguration(ResourceItem(id, 0));
    return config ? config->type : "";
}

bool IsOwned(const CarConfig& config) { return static_cast<bool>(UserProfileExtensions::GetCar(User(), config.id)); }
bool IsBlueprintOfNewCar(const std::string& id) {
    if (TypeOf(id) != BLUEPRINT) return false;
    Ptr<CarConfig> car = ConfigurationsExtensions::GetCarOfBlueprint(id);
    return !car || !IsOwned(*car);
}

// ------------------------------------------------------------------------------------------------------- amounts

int Part(int whole, float by) { return static_cast<int>(std::ceil(static_cast<float>(whole) / by)); }

int BlueprintAmount(const std::string& id, int maxCount) {
    constexpr int Most = 5;
    Ptr<CarConfig> car = ConfigurationsExtensions::GetCarOfBlueprint(id);
    if (!car) return 0;
    int need = CarUtils::GetBlueprintsNeed(*car);
    if (!IsOwned(*car)) return std::min(maxCount, need);
    return std::max(1, std::min({need - Held(id), maxCount, Part(need, 3), Most}));
}

int CardAmount(const std::string& id, int maxCount) {
    auto card = CardUtils::GetCard(id);
    if (!card) {
        std::string rarity = RarityOf(id);
        bool isKnown = RarityUtils::GetRaritySortingIndex(rarity) > 0;
        int most = isKnown ? ConfigurationsExtensions::GetConstantInt(rarity + "_card_first_time_max") : 1;
        return Random::Range(1, std::min(maxCount, most) + 1);
    }
    int need = DataModelUtils::GetCardsNeed(*card);
    return std::max(1, std::min({need - Held(id), maxCount, Part(need, 1.5f)}));
}

// ---------------------------------------------------------------------------------------------------------- pool

// Blueprints that the bank sells in an offer of these days don't come out of crates.
bool IsOnOffer(const std::string& blueprint) {
    DateTime now = GameDateTime::UtcNow();
    for (const auto& offer : Profile().Bank.SpecialOffers) {
        if (offer->IsClaimed || offer->Expires <= now) continue;
        auto config = ConfigurationsExtensions::GetBankItem(offer->ItemId);
        if (config &&
            Extensions::Exists(config->otherPrizes, [&](auto& prize) { return prize.find(blueprint) != prize.npos; }))
            return true;
    }
    return false;
}

// Parts and blueprints take turns; what is left of the longer list follows.
List<std::string> PoolOf(const LeagueCratesConfig& crate) {
    List<std::string> pool;
    for (const std::string& id : crate.blueprintsPool) {
        Ptr<CarConfig> car = ConfigurationsExtensions::GetCarOfBlueprint(id);
        if (car && car->active > 0 && id != Profile().LeagueMarket.NewCarBlueprintId && !IsOnOffer(id))
            pool.push_back(id);
    }
    for (int i = 0; i < crate.partsPool.Count(); ++i)
        pool.insert(pool.begin() + std::min(2 * i, pool.Count()), crate.partsPool[i]);
    return pool;
}

// ---------------------------------------------------------------------------------------------------------- roll

class Roll {
public:
    explicit Roll(const LeagueCratesConfig& crate)
        : guaranties(GetGuaranties(crate)),
          pool(PoolOf(crate)),
          total(GetCardsTotal(crate)),
          left(total),
          steps(crate.maxSlots) {
        for (const Guaranty& entry : guaranties) guaranteed += entry.count;
        HoldBackNewCars();
    }

    List<ResourceItem> Run() {
        while (left >= 1 && steps >= 1) {
            TakeGuaranteed();
            if (steps < 1 || pool.empty() || left - guaranteed < 1) break;
            TakeAny();
        }
        TopUpGuaranteed();
        SpreadByRarity();
        SpreadEvenly();
        if (!newCar.empty()) ++Profile().NewCarsPerDayReceived;
        return std::move(result);
    }

private:
    void HoldBackNewCars() {
        if (Profile().NewCarsPerDayReceived < ConfigurationsExtensions::GetConstantInt("newCarsFromCratesPerDay"))
            return;
        isNewCarSettled = true;
        List<std::string> known = pool;
        ClearAllNewCars(known);
        if (!known.empty()) pool = known;
    }

    int CountOf(const std::string& rarity) const {
        int count = 0;
        for (const ResourceItem& item : result)
            if (RarityOf(item.Id) == rarity) count += item.Amount;
        return count;
    }

    void Take(const ResourceItem& prize) {
        left -= prize.Amount;
        --steps;
        DataModelUtils::AddOrUpdate(result, prize);
    }
    // A crate begins one new car at most.
    void NoteNewCar(const std::string& id) {
        if (isNewCarSettled || !CheckClearAllNewCars(id, pool)) return;
        isNewCarSettled = true;
        newCar = id;
    }

    void TakeGuaranteed() {
        for (const Guaranty& entry : guaranties) {
            if (steps <= 0 || pool.empty() || left <= 0) return;
            int missing = entry.count - CountOf(entry.rarity);
            if (missing <= 0) continue;
            auto isOfRarity = [&](const std::string& id) { return RarityOf(id) == entry.rarity; };
            List<std::string> fresh, known;
            std::ranges::copy_if(pool, std::back_inserter(fresh), isOfRarity);
            for (const ResourceItem& item : result)
                if (isOfRarity(item.Id)) known.push_back(item.Id);
            const std::string id = Extensions::GetRandom(fresh.empty() ? known : fresh);
            if (id.empty()) continue;

            ResourceItem prize = GenerateRandomPrizeAmount(id, std::max(left - guaranteed, missing));
            if (prize.Amount >= 1) {
                guaranteed -= std::min(missing, prize.Amount);
                Take(prize);
                if (!fresh.empty()) NoteNewCar(id);
            }
            std::erase(pool, id);
        }
    }

    void TakeAny() {
        List<ResourceItem> candidates;
        for (const std::string& id : pool) candidates.emplace_back(id, 1);
        const std::string id = ConfigurationsUtils::GetRandomPrize(candidates).Id;
        std::erase(pool, id);
        ResourceItem prize = GenerateRandomPrizeAmount(id, left - guaranteed);
        if (prize.Amount < 1) return;
        Take(prize);
        NoteNewCar(id);
    }

    // Cards of a guaranteed rarity that are still missing go to what came out, to the new car only when nothing else
    // can take them.
    void TopUpGuaranteed() {
        constexpr int Most = 5;
        for (const Guaranty& entry : guaranties) {
            int missing = entry.count - CountOf(entry.rarity);
            bool sparesNewCar = true;
            while (missing > 0) {
                int before = missing;
                for (ResourceItem& item : result) {
                    if (missing <= 0 || (sparesNewCar && item.Id == newCar) || RarityOf(item.Id) != entry.rarity)
                        continue;
                    int more = Random::Range(1, std::min(Most, missing));
                    item.Amount += more;
                    left -= more;
                    missing -= more;
                }
                if (missing != before) continue;
                if (!sparesNewCar) break;
                sparesNewCar = false;
            }
        }
    }

    struct Share {
        const char* rarity;
        int weight;
        int cards = 0;
    };
    // How many cards of each rarity the whole crate should hold.
    std::array<Share, 4> Shares() const {
        std::array<Share, 4> shares = {
            {{RarityUtils::COMMON, 320}, {RarityUtils::RARE, 80}, {RarityUtils::EPIC, 10}, {RarityUtils::LEGEND, 1}}};
        int weights = 0, sum = 0;
        for (const Share& share : shares) weights += share.weight;
        for (Share& share : shares) {
            bool isThere = std::ranges::any_of(
                result, [&](const ResourceItem& item) { return RarityOf(item.Id) == share.rarity; });
            float part = isThere ? static_cast<float>(share.weight) / static_cast<float>(weights) : 0;
            share.cards = RoundToInt(part * static_cast<float>(total));
            sum += share.cards;
        }
        auto first = std::ranges::find_if(shares, [](const Share& share) { return share.cards >= 1; });
        if (first != shares.end()) first->cards += total - sum;
        return shares;
    }

    void SpreadByRarity() {
        for (const Share& share : Shares()) {
            int rest = share.cards - CountOf(share.rarity);
            for (int before = 0; rest > 0 && left > 0 && rest != before;) {
                before = rest;
                for (ResourceItem& item : result) {
                    if (rest <= 0 || left <= 0) break;
                    if (item.Id == newCar || RarityOf(item.Id) != share.rarity) continue;
                    int more = Random::Range(1, std::min(rest, left) + 1);
                    item.Amount += more;
                    left -= more;
                    rest -= more;
                }
            }
        }
    }

    void SpreadEvenly() {
        for (int before = 0; left > 0 && left != before;) {
            before = left;
            for (ResourceItem& item : result)
                if (left > 0 && item.Id != newCar) ++item.Amount, --left;
        }
    }

    List<Guaranty> guaranties;
    List<std::string> pool;
    List<ResourceItem> result;
    int total, left;     // cards
    int guaranteed = 0;  // of those left
    int steps;           // kinds that may still come out
    bool isNewCarSettled = false;
    std::string newCar;  // its blueprint, when this crate began one
};

}  // namespace

List<Guaranty> GetGuaranties(const LeagueCratesConfig& config) {
    List<Guaranty> all;
    for (std::string text : config.cardsGuaranty) {
        std::erase(text, ' ');
        if (size_t minus = text.find('-'); minus != text.npos)
            all.push_back({text.substr(0, minus), ParseInt(std::string_view(text).substr(minus + 1))});
    }
    return all;
}

int GetCardsMultiplier() {
    const char* id = ResourceIdConstants::BOOSTER_CRATE_CARDS;
    auto booster = ConfigurationsExtensions::GetBooster(id);
    return booster && BoostersUtils::CheckActiveBooster(id) ? static_cast<int>(booster->value) : 1;
}

int GetCardsTotal(const LeagueCratesConfig& config) { return GetCardsMultiplier() * config.cardsTotalAmount; }

Ptr<LeagueCratesConfig> GetLeagueCrate(const std::string& type, int leagueIndex) {
    return First(GlobalData::Configurations->LeagueCrates,
                 [&](auto& crate) { return crate.type == type && crate.leagueIndex == leagueIndex; });
}
Ptr<LeagueCratesConfig> GetLeagueCrate(const std::string& type) {
    return GetLeagueCrate(type, LeagueUtils::GetCurrentLeague()->index);
}

Ptr<LeagueCratesConfig> GetMarketCrate(const std::string& resourceId) {
    return ConfigurationsExtensions::GetCrate(resourceId + "_" +
                                              std::to_string(LeagueUtils::GetCurrentLeague()->index));
}

Color GetTitleColor(const LeagueCratesConfig& config) {
    auto resource = ConfigurationsExtensions::GetConfiguration(ResourceItem(config.name, 1));
    return resource ? RarityUtils::GetRarityColor(resource->rarity) : Color(1, 1, 1);
}

std::string GetLeagueTitle(const LeagueCratesConfig& config) {
    if (config.type == LeagueCrateTypeConstants::TUTORIAL) return LocalizationManager::Get(config.name);
    auto league = LeagueUtils::GetLeagueByIndex(config.leagueIndex);
    return league ? LocalizationManager::Get(league->name) : "";
}

List<ResourceItem> Open(const LeagueCratesConfig& crate, const Ptr<CrateSlotData>& slot) {
    List<ResourceItem> prizes = GenerateRandomPrizes(crate);
    if (slot) std::erase(Profile().CrateSlots, slot);
    UserProfileExtensions::AddResources(User(), prizes);
    UserProfileExtensions::UpdateQuestDeltaProgress(Profile(), "open", {"crate", crate.type}, 1);
    SaveGame();
    EventManager::DispatchEvent(EventTypeConstants::LEAGUE_CRATES_UPDATED);
    return prizes;
}

List<ResourceItem> GenerateRandomPrizes(const LeagueCratesConfig& config) {
    List<ResourceItem> prizes = Roll(config).Run();
    if (config.money > 0) prizes.insert(prizes.begin(), {ResourceIdConstants::SILVER, config.money});
    return prizes;
}

ResourceItem GenerateRandomPrizeAmount(const std::string& resId, int maxCount) {
    std::string type = TypeOf(resId);
    if (type == BLUEPRINT) return {resId, BlueprintAmount(resId, maxCount)};
    if (type == UPGRADE_CARD) return {resId, CardAmount(resId, maxCount)};
    return {};
}

void ClearAllNewCars(List<std::string>& prizePool) { std::erase_if(prizePool, IsBlueprintOfNewCar); }

bool CheckClearAllNewCars(const std::string& droppedResId, List<std::string>& prizePool) {
    if (!IsBlueprintOfNewCar(droppedResId)) return false;
    ClearAllNewCars(prizePool);
    return true;
}

}  // namespace Game::CratesUtils
