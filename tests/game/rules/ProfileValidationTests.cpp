#include <gtest/gtest.h>

#include "game/data/GlobalData.h"
#include "game/rules/ProfileValidation.h"

using namespace Game;

namespace {

class Validation : public testing::Test {
protected:
    Validation() {
        GlobalData::Configurations = Configurations::Load(R"({
            "Avatars": [{"name": "avatar_01", "group": "avatar"}, {"name": "KZ", "group": "flag"}],
            "Resources": [{"id": "silver"}, {"id": "league_rating_points"}]})");
        user.UserProfileData->LastGameClientVersion = rules.clientVersion = 20000;
        user.UserProfileData->NewCarsPerDayReceivedUpdated = rules.now = DateTime(2026, 1, 2, 12);
        rules.lastDayReset = DateTime(2026, 1, 2, 5);
        rules.setResource = [this](const std::string& id, int amount) { user.UserProfileData->Resources[id] = amount; };
        rules.createSpecialOffer = [](const std::string& id) {
            auto offer = New<BankSpecialOfferData>();
            offer->ItemId = id;
            return offer;
        };
        rules.validateCar = [this](const Ptr<CarData>& car) {
            return std::erase(user.Cars, car->Model == "gone" ? car : nullptr) > 0;
        };
    }
    ~Validation() override { GlobalData::Configurations = nullptr; }
    void Own(const char* model) {
        user.Cars.push_back(New<CarData>());
        user.Cars.back()->Model = model;
    }
    UserData user;
    ProfileValidation rules;
};

}  // namespace

TEST_F(Validation, ASoundProfileIsNotSavedAgain) {
    EXPECT_TRUE(rules.Validate(user).flag);
    EXPECT_EQ(user.UserProfileData->Flag, "KZ");
    auto again = rules.Validate(user);
    EXPECT_FALSE(again.save || again.flag);
    EXPECT_EQ(user.UserProfileData->Bank.SpecialOffers.size(), 1u);
}

TEST_F(Validation, CarsAndResourcesThatTheGameNoLongerHasGo) {
    for (const char* model : {"gone", "gone", "stays", "gone"}) Own(model);
    user.UserProfileData->ActiveCarModel = "gone";
    user.UserProfileData->Resources = {{"silver", 5}, {"wood", 1}};
    EXPECT_TRUE(rules.Validate(user).save);
    ASSERT_EQ(user.Cars.size(), 1u);
    EXPECT_EQ(user.UserProfileData->ActiveCarModel, "stays");
    EXPECT_EQ(user.UserProfileData->Resources, (std::map<std::string, int>{{"silver", 5}}));
}

TEST_F(Validation, ProfilesOfOlderClientsAreBroughtUpToDate) {
    struct {
        int version, points;
        size_t claims;
        bool save;
    } cases[] = {{10515, 0, 0, true}, {10516, 300, 0, true}, {10517, 300, 2, true}, {20000, 300, 2, false}};
    for (auto& [version, points, claims, save] : cases) {
        ProfileData& profile = *user.UserProfileData;
        profile.LastGameClientVersion = version;
        profile.Resources["league_rating_points"] = 300;
        profile.PathToGloryClaimed = {1, 2};
        EXPECT_EQ(rules.Validate(user).save, save) << version;
        EXPECT_EQ(profile.Resources["league_rating_points"], points) << version;
        EXPECT_EQ(profile.PathToGloryClaimed.size(), claims) << version;
        EXPECT_EQ(profile.LastGameClientVersion, 20000);
    }
}

TEST_F(Validation, NewCarsAreCountedAnewEachDay) {
    user.UserProfileData->NewCarsPerDayReceived = 3;
    EXPECT_FALSE(rules.Validate(user).save);
    EXPECT_EQ(user.UserProfileData->NewCarsPerDayReceived, 3);
    rules.lastDayReset = DateTime(2026, 1, 3, 5);
    EXPECT_TRUE(rules.Validate(user).save);
    EXPECT_EQ(user.UserProfileData->NewCarsPerDayReceived, 0);
}
