#pragma once

#include <functional>
#include <string>

#include "game/data/UserData.h"

namespace Game {

// Repairs a loaded profile against the current configuration and brings those of older clients up to date. It only
// computes: the caller raises the events.
struct ProfileValidation {
    // What belongs to the rules of cars, of the market and of the wallet.
    std::function<bool(const Ptr<CarData>&)> validateCar;  // may remove the car from the garage; true when it changed
    std::function<Ptr<BankSpecialOfferData>(const std::string& itemId)> createSpecialOffer;
    std::function<void(const std::string& resource, int amount)> setResource;

    int clientVersion = 0;
    DateTime now;
    DateTime lastDayReset;

    struct Result {
        bool save = false;  // SAVE_GAME
        bool flag = false;  // AVATAR_CHANGED
    };
    Result Validate(UserData& user) const;

private:
    bool RemoveUnknownResources(ProfileData& profile) const;
    bool Migrate(ProfileData& profile) const;
};

}  // namespace Game
