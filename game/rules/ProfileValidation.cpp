#include "game/rules/ProfileValidation.h"

#include "game/data/GlobalData.h"
#include "game/rules/ProfileRepair.h"

namespace Game {

bool ProfileValidation::RemoveUnknownResources(ProfileData& profile) const {
    return std::erase_if(profile.Resources, [](const auto& held) {
        return !GlobalData::Configurations->Resources_dic.contains(held.first);
    });
}

bool ProfileValidation::Migrate(ProfileData& profile) const {
    int last = profile.LastGameClientVersion;
    if (last >= clientVersion) return false;
    if (last <= 10515) setResource(ResourceIdConstants::LEAGUE_RATING_POINTS, 0);
    if (last <= 10516) profile.PathToGloryClaimed.clear();
    profile.LastGameClientVersion = clientVersion;
    return true;
}

ProfileValidation::Result ProfileValidation::Validate(UserData& user) const {
    ProfileData& profile = *user.UserProfileData;
    Result result;
    List<Ptr<CarData>> cars = user.Cars;  // a car may leave the garage meanwhile
    for (const Ptr<CarData>& car : cars) result.save |= validateCar(car);
    result.save |= ProfileRepair::Cards(user);
    result.save |= ProfileRepair::Crates(profile);
    result.save |= ProfileRepair::Missions(profile);
    result.save |= ProfileRepair::Tasks(profile);
    result.save |= ProfileRepair::Offers(profile);
    result.save |= ProfileRepair::Amounts(profile);
    result.save |= RemoveUnknownResources(profile);

    if (profile.Flag.empty()) {
        auto isFlag = [](const AvatarConfig& avatar) { return avatar.group == AvatarConfig::FLAG_GROUP; };
        profile.Flag = First(GlobalData::Configurations->Avatars, isFlag)->name;
        result.flag = true;
    }
    auto isStarterPack = [](const auto& offer) { return offer.ItemId == BankItemConstants::STARTER_PACK_3; };
    if (!First(profile.Bank.SpecialOffers, isStarterPack))
        profile.Bank.SpecialOffers.push_back(createSpecialOffer(BankItemConstants::STARTER_PACK_3));

    auto isActive = [&](const CarData& car) { return car.Model == profile.ActiveCarModel; };
    if (!user.Cars.empty() && !First(user.Cars, isActive)) {
        profile.ActiveCarModel = user.Cars[0]->Model;
        result.save = true;
    }
    result.save |= Migrate(profile);
    if (profile.NewCarsPerDayReceivedUpdated < lastDayReset) {
        profile.NewCarsPerDayReceived = 0;
        profile.NewCarsPerDayReceivedUpdated = now;
        result.save = true;
    }
    return result;
}

}  // namespace Game
