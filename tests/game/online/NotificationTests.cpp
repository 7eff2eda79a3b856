#include <gmock/gmock.h>

#include "game/data/GlobalData.h"
#include "game/frame/GameDateTime.h"
#include "game/online/OutsideServices.h"
#include "game/online/ZORVNotificationManager.h"

using namespace Game;
using testing::ElementsAre;

namespace {

class Recorder : public LocalNotifications {
public:
    std::vector<LocalNotification> all;
    void Schedule(const LocalNotification& notification) override { all.push_back(notification); }
    void CancelAll() override { all.clear(); }
};

// With the shipped configuration: the day begins and the market changes at 5, a championship ends at 12, a quest comes
// every 4 hours.
class Notifications : public testing::Test {
protected:
    Notifications() {
        GlobalData::LoadConfigurations(true);
        GlobalData::UserProfile = New<UserData>();
        Profile().UtcOffset = {};
        OutsideServices::Notifications = recorder;
        SetTime(DateTime(2024, 3, 6, 12));
    }
    ~Notifications() override {
        OutsideServices::Notifications = New<LocalNotifications>();
        GlobalData::UserProfile = nullptr;
        GlobalData::Configurations = nullptr;
    }
    void SetTime(DateTime time) { GameDateTime::Initialize(now = time); }
    // Minutes until each one.
    std::vector<int> Send() {
        ZORVNotificationManager::SendAll();
        std::vector<int> minutes;
        for (auto& one : recorder->all) {
            EXPECT_THAT(one.title + one.message, testing::Not(testing::HasSubstr("notif_"))) << "text missing";
            minutes.push_back(static_cast<int>(std::lround(one.delay.TotalMinutes())));
        }
        return minutes;
    }

    Ptr<Recorder> recorder = New<Recorder>();
    DateTime now;
};

constexpr int Hour = 60, Day = 24 * Hour;

}  // namespace

TEST_F(Notifications, TellWhatBecomesReadyAndWhen) {
    std::vector<int> always = Send();
    ASSERT_EQ(always.size(), 3u);
    int season = always[0];
    EXPECT_THAT(season, testing::AllOf(testing::Gt(0), testing::Le(14 * Day)));
    EXPECT_THAT(always, ElementsAre(season, 17 * Hour, 17 * Hour));

    Profile().CrateQuest.VisitGameLastTimeCollected = now - TimeSpan::FromHours(1);
    Profile().CrateQuest.QuestsLastFinished = now - TimeSpan::FromHours(2);
    Profile().ChampionshipSave["1"].time = 61;
    EXPECT_THAT(Send(), ElementsAre(3 * Hour, 2 * Hour, Day, season, 17 * Hour, 17 * Hour));
    Profile().CrateQuest.VisitGameCollectedTimes = 3;
    EXPECT_EQ(Send().front(), 17 * Hour) << "today has no other present";
}

TEST_F(Notifications, ACrateOpensEarlierWithItsBooster) {
    auto crate = GlobalData::Configurations->LeagueCrates.front();
    crate->timeToUnlock = 3600;
    auto slot = Profile().CrateSlots.emplace_back(New<CrateSlotData>());
    slot->Id = crate->id;
    slot->IsProcess = true;
    slot->StartTime = now - TimeSpan::FromMinutes(10);
    EXPECT_EQ(Send().front(), 50);
    auto booster = Profile().Boosters.emplace_back(New<BoosterData>());
    booster->Id = "booster_crate_time";
    booster->Started = now;
    EXPECT_EQ(Send().front(), 20);
    slot->SetIsOpen(true);
    EXPECT_EQ(Send().size(), 3u);
}

TEST_F(Notifications, TheMarketChangesByThePlayersClock) {
    Profile().UtcOffset = TimeSpan::FromHours(3);
    SetTime(DateTime(2024, 3, 6, 1, 30));
    EXPECT_EQ(Send().back(), 30);
    SetTime(DateTime(2024, 3, 6, 2, 30));
    EXPECT_EQ(Send().back(), Day - 30);
}
