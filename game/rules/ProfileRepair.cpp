#include "game/rules/ProfileRepair.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/LeagueMarket.h"
#include "game/rules/SponsoredMissions.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::ProfileRepair {

namespace {

template <class T>
bool Set(T& value, T right) {
    if (value == right) return false;
    value = std::move(right);
    return true;
}
bool Limit(int& value, int low, int high) { return Set(value, std::clamp(value, low, std::max(low, high))); }

template <class T>
bool SetSize(List<T>& list, size_t size, const T& fill) {
    if (list.size() == size) return false;
    list.resize(size, fill);
    return true;
}

bool Slots(CarData& car, const List<Ptr<CarCardData>>& cards) {
    constexpr size_t Count = 6;
    bool changed = SetSize(car.SlotLevels, Count, 1);
    changed |= SetSize(car.UpgradeCards, Count, std::string());
    for (size_t slot = 0; slot < Count; ++slot) {
        auto card = First(cards, [&](auto& own) { return own.Id == car.UpgradeCards[slot]; });
        if (!card) changed |= Set(car.UpgradeCards[slot], std::string());
        changed |= Limit(car.SlotLevels[slot], 1, std::numeric_limits<int>::max());
    }
    return changed;
}

// Every kind of part has its entry, or the car can't be built.
bool Parts(CarData& car, const CarConfig& config) {
    size_t before = car.ExternalParts.size();
    Ptr<CarData> stock = CarBuilding::ToCarData(config);
    for (const auto& part : stock->ExternalParts)
        if (!First(car.ExternalParts, [&](auto& own) { return own.PartType == part->PartType; }))
            car.ExternalParts.push_back(part);
    return car.ExternalParts.size() > before;
}

}  // namespace

bool Cards(UserData& user) {
    auto& cards = user.UserProfileData->CarUpgradeCards;
    bool changed = std::erase_if(cards, [](auto& card) { return !DataModelUtils::GetConfig(*card); }) > 0;
    for (const auto& card : cards) {
        auto config = DataModelUtils::GetConfig(*card);
        changed |= Limit(card->Level, 1, std::min(config->cardsPerLevel.Count() + 1, config->multPerLevel.Count()));
    }
    for (const auto& car : user.Cars) {
        auto config = ConfigurationsExtensions::GetStockConfiguration(*car);
        bool mended = Slots(*car, cards);
        if (config) {
            mended |= Limit(car->Stars, 1, config->skillsMultPerStar.Count());
            mended |= Parts(*car, *config);
        }
        if (mended) car->ClearCache();
        changed |= mended;
    }
    return changed;
}

// An unknown crate would fill its place without being seen, and none could be opened beside it.
bool Crates(ProfileData& profile) {
    auto isUnknown = [](const std::string& id) { return !ConfigurationsExtensions::GetCrate(id); };
    return std::erase_if(profile.CrateSlots, [&](auto& slot) { return isUnknown(slot->Id); }) > 0;
}

bool Missions(ProfileData& profile) {
    bool changed = std::erase_if(profile.MissionsSponsored, [](auto& mission) {
                       auto config = SponsoredMissions::ConfigOf(*mission);
                       return !config || config->prize.empty();
                   }) > 0;
    for (const auto& mission : profile.MissionsSponsored) {
        auto config = SponsoredMissions::ConfigOf(*mission);
        changed |= Limit(mission->option, 0, config->prize.Count() - 1);
        // A running one asks for what the configuration has by now; one that is done keeps its prize.
        if (SponsoredMissions::IsDone(*mission) || mission->option >= config->counterMax.Count()) continue;
        const auto target = static_cast<float>(config->counterMax[mission->option]);
        changed |= std::exchange(mission->maxProgress, target) != target;
    }
    return changed;
}

bool Tasks(ProfileData& profile) {
    const Configurations& all = *GlobalData::Configurations;
    auto isUnknown = [](auto& list, int id) { return !First(list, [id](auto& config) { return config.id == id; }); };
    return std::erase_if(profile.CrateQuest.Quests, [&](auto& quest) { return isUnknown(all.Quests, quest->Id); }) +
               std::erase_if(profile.Contracts,
                             [&](auto& contract) { return isUnknown(all.Contracts, contract->contractId); }) >
           0;
}

bool Offers(ProfileData& profile) {
    const Configurations& all = *GlobalData::Configurations;
    auto isUnknown = [&](const std::string& id) { return !all.Resources_dic.contains(id); };
    MarketData& market = profile.LeagueMarket;
    bool changed = false;
    if ((!market.NewCarBlueprintId.empty() && isUnknown(market.NewCarBlueprintId)) ||
        std::ranges::any_of(market.Items,
                            [&](auto& item) { return isUnknown(item->ResourceId) || isUnknown(item->PriceId); })) {
        market.NewCarBlueprintId.clear();
        market.Items.clear();
        changed = true;
    }
    auto isKnownCar = [](const Ptr<CarData>& car) {
        auto config = car ? ConfigurationsExtensions::GetStockConfiguration(*car) : nullptr;
        return config && car->Stars > 0 && car->Stars <= config->skillsMultPerStar.Count();
    };
    if (std::ranges::any_of(profile.PvpSlots,
                            [&](auto& rival) { return !isKnownCar(rival->carData) || isUnknown(rival->rate.Id); })) {
        profile.PvpSlots.clear();
        changed = true;
    }
    return changed;
}

bool Amounts(ProfileData& profile) {
    bool changed = false;
    for (auto& [id, amount] : profile.Resources) changed |= Set(amount, std::max(amount, 0));
    for (auto& slot : profile.CrateStaticSlots) changed |= Set(slot->cups, std::max(slot->cups, 0));
    for (auto& run : profile.SeriesTournaments) changed |= Set(run->Progress, std::max(run->Progress, 0));
    return changed;
}

bool Resources(ProfileData& profile) {
    return std::erase_if(profile.Resources, [](const auto& held) {
        return !GlobalData::Configurations->Resources_dic.contains(held.first);
    });
}

bool Flag(ProfileData& profile) {
    if (!profile.Flag.empty()) return false;
    auto isFlag = [](const AvatarConfig& avatar) { return avatar.group == AvatarConfig::FLAG_GROUP; };
    profile.Flag = First(GlobalData::Configurations->Avatars, isFlag)->name;
    return true;
}

bool ActiveCar(UserData& user) {
    if (user.Cars.empty() || UserProfileExtensions::GetActiveCar(user)) return false;
    user.UserProfileData->ActiveCarModel = user.Cars[0]->Model;
    return true;
}

bool StarterPack(ProfileData& profile) {
    auto isStarterPack = [](const auto& offer) { return offer.ItemId == BankItemConstants::STARTER_PACK_3; };
    if (First(profile.Bank.SpecialOffers, isStarterPack)) return false;
    profile.Bank.SpecialOffers.push_back(LeagueMarket::CreateSpecialOfferData(BankItemConstants::STARTER_PACK_3));
    return true;
}

bool Migrate(ProfileData& profile) {
    int last = profile.LastGameClientVersion;
    if (last >= GlobalData::ClientVersion) return false;
    if (last <= 10515) UserProfileExtensions::SetResource(profile, ResourceIdConstants::LEAGUE_RATING_POINTS, 0);
    if (last <= 10516) profile.PathToGloryClaimed.clear();
    profile.LastGameClientVersion = GlobalData::ClientVersion;
    return true;
}

bool CountNewCarsAnew(ProfileData& profile) {
    if (profile.NewCarsPerDayReceivedUpdated >= GameDateTime::GetLastDayResetTime()) return false;
    profile.NewCarsPerDayReceived = 0;
    profile.NewCarsPerDayReceivedUpdated = GameDateTime::UtcNow();
    return true;
}

void Validate(UserData& user) {
    ProfileData& profile = *user.UserProfileData;
    bool changed = false;
    List<Ptr<CarData>> cars = user.Cars;  // a car may leave the garage meanwhile
    for (const Ptr<CarData>& car : cars) changed |= CarDataExtensions::Validate(car);
    changed |= Cards(user);
    changed |= Crates(profile);
    changed |= Missions(profile);
    changed |= Tasks(profile);
    changed |= Offers(profile);
    changed |= Amounts(profile);
    changed |= Resources(profile);
    bool hasNewFlag = Flag(profile);
    StarterPack(profile);
    changed |= ActiveCar(user);
    changed |= Migrate(profile);
    changed |= CountNewCarsAnew(profile);
    if (hasNewFlag) EventManager::DispatchEvent(EventTypeConstants::AVATAR_CHANGED);
    if (changed) SaveGame();
}

}  // namespace Game::ProfileRepair
