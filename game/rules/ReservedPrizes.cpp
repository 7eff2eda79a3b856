#include "game/rules/ReservedPrizes.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/CrateSlotsUtils.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/StaticCrateRules.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::ReservedPrizes {

namespace {

bool Has(const std::string& id, const char* word) { return id.find(word) != std::string::npos; }

void PayCrate(const std::string& id, Payout& payout) {
    if (auto slot = PlaceCrate(id))
        payout.crates.push_back(slot);
    else
        payout.cratesWithoutPlace.push_back(id);
}

// The car's own experience, and its points on the racing tour.
void Teach(const UserData& user, int amount) {
    ProfileData& profile = *user.UserProfileData;
    if (Ptr<CarData> car = UserProfileExtensions::GetActiveCar(user)) CarDataExtensions::AddExperience(*car, amount);
    auto tour = First(profile.SeriesCarRewards, [&](auto& entry) { return entry.CarModel == profile.ActiveCarModel; });
    if (tour) tour->FinishCounter += amount;
}

}  // namespace

Ptr<CrateSlotData> PlaceCrate(const std::string& id) {
    int index = CrateSlotsUtils::GetFirstFreeIndex();
    if (index >= CrateSlotsUtils::Slots) return nullptr;
    auto slot = New<CrateSlotData>();
    slot->Id = id;
    slot->slotIndex = index;
    Profile().CrateSlots.push_back(slot);
    return slot;
}

void ForgetCrate(const std::string& id) {
    auto& waiting = Profile().ReservedPrizes;
    auto crate = waiting.find(id);
    if (crate != waiting.end() && --crate->second <= 0) waiting.erase(crate);
    SaveGame();
}

bool PlaceWaiting(const std::string& id) {
    if (!PlaceCrate(id)) return false;
    ForgetCrate(id);
    return true;
}

void Add(ProfileData& profile, const List<ResourceItem>& prizes) {
    for (const ResourceItem& prize : prizes) profile.ReservedPrizes[prize.Id] += prize.Amount;
}

void PayCar(const UserData& user) {
    auto experience = user.UserProfileData->ReservedPrizes.extract(ResourceIdConstants::EXPERIENCE_CAR);
    if (experience) Teach(user, experience.mapped());
}

Payout Pay(UserData& user) {
    ProfileData& profile = *user.UserProfileData;
    Payout payout;
    for (auto& [id, amount] : std::exchange(profile.ReservedPrizes, {}))
        if (Has(id, "crate") && !Has(id, ResourceIdConstants::LUCKY_CHIP))
            for (int i = 0; i < amount; ++i) PayCrate(id, payout);
        else if (amount != 0)
            DataModelUtils::AddOrUpdate(payout.prizes, {id, amount});
    for (const std::string& crate : payout.cratesWithoutPlace) ++profile.ReservedPrizes[crate];
    for (const ResourceItem& prize : payout.prizes) {
        if (prize.Id == ResourceIdConstants::EXPERIENCE_CAR)
            Teach(user, prize.Amount);
        else if (prize.Id == ResourceIdConstants::EXPERIENCE)
            payout.level = Purse::AddExperience(prize.Amount);
        else
            UserProfileExtensions::AddResource(user, prize);
        if (prize.Id == ResourceIdConstants::LEAGUE_RATING_POINTS) StaticCrateRules::AddCups(prize.Amount);
    }
    if (!payout.IsEmpty()) SaveGame();
    return payout;
}

}  // namespace Game::ReservedPrizes
