#include "game/rules/ProfileRepair.h"
#include "tests/game/rules/RulesFixture.h"

namespace {

class Validation : public RulesTest {
protected:
    Validation() {
        Profile().LastGameClientVersion = GlobalData::ClientVersion = 20000;
        Profile().NewCarsPerDayReceivedUpdated = GameDateTime::UtcNow();
        EventManager::AddEventListener(EventTypeConstants::AVATAR_CHANGED, {this, &Validation::OnAvatar});
    }
    ~Validation() override {
        EventManager::RemoveEventListener(EventTypeConstants::AVATAR_CHANGED, {this, &Validation::OnAvatar});
        GlobalData::ClientVersion = before;
    }
    void OnAvatar(const Event& event) { Hear(event); }
    std::vector<std::string> Validate() {
        ProfileRepair::Validate(User());
        return Heard();
    }
    const std::vector<std::string> Saved = {EventTypeConstants::SAVE_GAME};

private:
    int before = GlobalData::ClientVersion;
};

}  // namespace

TEST_F(Validation, ASoundProfileIsNotSavedAgain) {
    EXPECT_THAT(Validate(), testing::ElementsAre(EventTypeConstants::AVATAR_CHANGED));
    EXPECT_EQ(Profile().Flag, "KZ");
    EXPECT_THAT(Validate(), testing::IsEmpty());
    EXPECT_EQ(Profile().Bank.SpecialOffers.size(), 1u);
}

TEST_F(Validation, CarsAndResourcesThatTheGameNoLongerHasGo) {
    for (const char* model : {"gone", "gone", "fox", "gone"}) Own(model);
    Profile().Flag = "KZ";
    Profile().ActiveCarModel = "gone";
    Profile().Resources = {{"silver", 5}, {"wood", 1}};
    EXPECT_EQ(Validate(), Saved);
    ASSERT_EQ(User().Cars.size(), 1u);
    EXPECT_EQ(Profile().ActiveCarModel, "fox");
    EXPECT_EQ(Profile().Resources, (std::map<std::string, int>{{"silver", 5}}));
}

TEST_F(Validation, ProfilesOfOlderClientsAreBroughtUpToDate) {
    struct {
        int version, points;
        size_t claims;
        bool save;
    } cases[] = {
        {10000, 0, 0, true}, {10515, 0, 0, true}, {10516, 300, 0, true}, {10517, 300, 2, true}, {20000, 300, 2, false}};
    Profile().Flag = "KZ";
    for (auto& [version, points, claims, save] : cases) {
        Profile().LastGameClientVersion = version;
        Profile().Resources["league_rating_points"] = 300;
        Profile().PathToGloryClaimed = {1, 2};
        EXPECT_EQ(Validate() == Saved, save) << version;
        EXPECT_EQ(Held("league_rating_points"), points) << version;
        EXPECT_EQ(Profile().PathToGloryClaimed.size(), claims) << version;
        EXPECT_EQ(Profile().LastGameClientVersion, 20000);
    }
}

TEST_F(Validation, NewCarsAreCountedAnewEachDay) {
    Profile().Flag = "KZ";
    Profile().NewCarsPerDayReceived = 3;
    EXPECT_THAT(Validate(), testing::IsEmpty());
    EXPECT_EQ(Profile().NewCarsPerDayReceived, 3);
    Pass(24 * 3600);
    EXPECT_EQ(Validate(), Saved);
    EXPECT_EQ(Profile().NewCarsPerDayReceived, 0);
}
