#include "tests/random/ProfileCheck.h"

#include <set>

#include "engine/core/Json.h"
#include "game/data/ProfileFiles.h"

using namespace Game;

namespace {

constexpr const char* Currencies[] = {"gold", "silver"};

class Look {
public:
    explicit Look(const UserData& user) : user(user), profile(*user.UserProfileData) {}

    std::vector<std::string> All() {
        for (auto& [id, amount] : profile.Resources)
            if (amount < 0) Say("below zero: " + id);
        std::set<std::string> models, cars, cards;
        for (auto& car : user.Cars) {
            if (!models.insert(car->Model).second) Say("a car twice: " + car->Model);
            if (!cars.insert(car->Id).second) Say("one id for two cars: " + car->Id);
        }
        for (auto& card : profile.CarUpgradeCards)
            if (!cards.insert(card->Id).second) Say("a card twice: " + card->Id);
        for (auto& car : user.Cars)
            for (const std::string& id : car->UpgradeCards)
                if (!id.empty() && !cards.contains(id)) Say("fitted and not owned: " + id);
        if (!models.empty() && !models.contains(profile.ActiveCarModel)) Say("the active car is missing");
        std::set<int> places;
        for (auto& slot : profile.CrateSlots)
            if (!places.insert(slot->slotIndex).second) Say("two crates in one place");
        return std::move(found);
    }

private:
    void Say(const std::string& text) { found.push_back(text); }
    const UserData& user;
    const ProfileData& profile;
    std::vector<std::string> found;
};

}  // namespace

std::string ProfileCheck::Progress(const UserData& user, bool withMoney) {
    UserData copy;
    copy.UserProfileData = New<ProfileData>(*user.UserProfileData);  // its lists are shared, and only read
    copy.Cars = user.Cars;
    copy.UserProfileData->Updated = copy.UserProfileData->LastChallengeUpdate = {};
    auto& resources = copy.UserProfileData->Resources;
    std::erase_if(resources, [](auto& held) { return held.second == 0; });
    for (const char* currency : Currencies)
        if (!withMoney) resources.erase(currency);
    return ProfileFiles::ToText(copy);
}

std::vector<std::string> ProfileCheck::Look(const UserData& user) {
    std::vector<std::string> found = ::Look(user).All();
    std::string now = Progress(user, false);
    auto& resources = user.UserProfileData->Resources;
    bool isSpent = false, isEarned = false;  // silver is sold for gold
    for (const char* currency : Currencies) {
        auto held = resources.find(currency);
        int amount = held == resources.end() ? 0 : held->second;
        isSpent |= amount < money[currency];
        isEarned |= amount > money[currency];
        money[currency] = amount;
    }
    if (isSpent && !isEarned && now == goods) found.push_back("paid for nothing");
    goods = now;
    return found;
}
