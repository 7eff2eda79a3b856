#include <climits>

#include "engine/core/Errors.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/rules/CrateQuests.h"
#include "game/rules/RaceBooking.h"
#include "tests/game/rules/RulesFixture.h"

using namespace UserProfileExtensions;
using testing::ElementsAre;

namespace {

class UserProfileTest : public RulesTest {
protected:
    UserProfileTest() {
        EventManager::AddEventListener(ProfileResourcesChangedEvent::ID, {this, &UserProfileTest::PayInGold});
        EventManager::AddEventListener(ProfileResourcesChangedEvent::ID, {this, &UserProfileTest::Write});
    }
    ~UserProfileTest() override {
        EventManager::RemoveEventListener(ProfileResourcesChangedEvent::ID, {this, &UserProfileTest::PayInGold});
        EventManager::RemoveEventListener(ProfileResourcesChangedEvent::ID, {this, &UserProfileTest::Write});
    }
    void PayInGold(const ProfileResourcesChangedEvent& event) {
        if (event.ResourceId == "xp") AddResource(User(), "gold", 1);
    }
    void Write(const ProfileResourcesChangedEvent& event) {
        changes.push_back(event.ResourceId + " " + std::to_string(event.Previous) + ">" +
                          std::to_string(event.Current));
    }
    std::vector<std::string> changes;
    std::vector<int> QuestIds() {
        std::vector<int> ids;
        for (auto& quest : Profile().CrateQuest.Quests) ids.push_back(quest->Id);
        return ids;
    }
    void AddQuests(const List<int>& ids) {
        for (int id : ids) Profile().CrateQuest.Quests.push_back(New<CrateQuestData>(CrateQuestData{.Id = id}));
    }
    std::vector<float> QuestProgress() {
        std::vector<float> progress;
        for (auto& quest : Profile().CrateQuest.Quests) progress.push_back(quest->Progress);
        return progress;
    }
};

}  // namespace

TEST_F(UserProfileTest, AmountsStayInTheirRangeAndOnlyRealChangesAreTold) {
    struct {
        int held, change, left;
        const char* told;
    } cases[] = {{INT_MAX - 2, 5, INT_MAX, "silver 2147483645>2147483647"},
                 {3, -10, 0, "silver 3>0"},
                 {0, -1, 0, ""},
                 {INT_MAX, 1, INT_MAX, ""},
                 {5, INT_MIN, 0, "silver 5>0"}};
    for (auto& [held, change, left, told] : cases) {
        Profile().Resources["silver"] = held;
        AddResource(User(), "silver", change);
        EXPECT_EQ(Held("silver"), left);
        EXPECT_EQ(changes, std::vector<std::string>(*told ? 1 : 0, told));
        changes.clear();
    }
    SetResource(Profile(), "silver", -4);
    EXPECT_EQ(Held("silver"), 0);
}

TEST_F(UserProfileTest, AListenerThatChangesAnAmountHidesNothingFromTheNext) {
    AddResource(User(), "xp", 10);
    EXPECT_THAT(changes, ElementsAre("gold 0>1", "xp 0>10"));
}

TEST_F(UserProfileTest, PricesOfSeveralPacksAreCheckedWithoutOverflow) {
    AddResource(User(), "silver", 5);
    EXPECT_FALSE(IsEnoughResources(User(), ResourceItem("silver", 3), 2));
    EXPECT_TRUE(IsEnoughResources(User(), ResourceItem("silver", 5)));
    EXPECT_FALSE(IsEnoughResources(User(), ResourceItem("silver", 1 << 30), 4));
    EXPECT_TRUE(IsEnoughResources(User(), List<ResourceItem>()));
}

TEST_F(UserProfileTest, RacesOpenByLeaguePoints) {
    EXPECT_TRUE(IsRaceUnlocked(User(), RaceOrigin::CrowdRaces));
    EXPECT_FALSE(IsRaceUnlocked(User(), RaceOrigin::GhostRaces));
    AddResource(User(), "league_rating_points", 500);
    EXPECT_TRUE(IsRaceUnlocked(User(), RaceOrigin::GhostRaces));
    EXPECT_EQ(GetRaceUnlockLevel(RaceOrigin::Eight), 9);
    EXPECT_THROW(GetRaceUnlockLevel(RaceOrigin::Tournament), RangeError);
}

TEST_F(UserProfileTest, TheVipStatusLastsThirtyDays) {
    EXPECT_FALSE(IsSubscriptionActive(User()));
    Profile().Bank.SubscriptionActivated = GameDateTime::UtcNow();
    Pass(29.9 * 86400);
    EXPECT_TRUE(IsSubscriptionActive(User()));
    Pass(0.1 * 86400);
    EXPECT_FALSE(IsSubscriptionActive(User()));
}

TEST_F(UserProfileTest, LookingAtAnotherDaysTournamentKeepsNothing) {
    GetCurrentTournamentData(Profile(), "cup", 1);
    EXPECT_TRUE(Profile().SeriesTournaments.empty());
    auto kept = GetCurrentTournamentData(Profile(), "cup", 0);
    Profile().CurrentTournamentID = "cup";
    EXPECT_EQ(GetCurrentTournamentData(Profile(), "", 0), kept);
    EXPECT_NE(GetCurrentTournamentData(Profile(), "cup", 1), kept);
}

TEST_F(UserProfileTest, QuestsComeOneAnIntervalAndGoRound) {
    CrateQuests::ValidateQuests(User());
    EXPECT_THAT(QuestIds(), ElementsAre(1, 2, 3));
    Profile().CrateQuest.Quests.clear();
    Profile().CrateQuest.QuestNextIndex = 5;
    Profile().CrateQuest.QuestsLastFinished = GameDateTime::UtcNow();
    Heard();
    CrateQuests::ValidateQuests(User());
    EXPECT_TRUE(QuestIds().empty() && Heard().empty());
    Pass(9 * 3600);  // two intervals of four hours
    CrateQuests::ValidateQuests(User());
    EXPECT_THAT(QuestIds(), ElementsAre(5, 1));
    EXPECT_THAT(Heard(), ElementsAre("SAVE_GAME"));

    Profile().CrateQuest.Quests = {};
    Profile().CrateQuest.QuestNextIndex = 40;  // the game has fewer quests now
    Pass(8 * 3600);
    CrateQuests::ValidateQuests(User());
    EXPECT_THAT(QuestIds(), ElementsAre(1, 2));

    Profile().CrateQuest.Quests[0]->IsTimeQuest = true;
    Profile().CrateQuest.Quests[0]->Started = GameDateTime::UtcNow();
    Profile().CrateQuest.Quests[0]->TimeToDo = TimeSpan::FromMinutes(10);
    Pass(601);
    CrateQuests::ValidateQuests(User());
    EXPECT_THAT(QuestIds(), ElementsAre(2));
}

// One upgrade would do all of them at once, and one that can't be done yet would fill the list in the end.
TEST_F(UserProfileTest, AQuestStandsInTheListOnce) {
    for (auto& quest : GlobalData::Configurations->Quests) quest->counterMax = 1;
    AddQuests({2, 3, 2, 3});
    Profile().CrateQuest.Quests[3]->Progress = 1;  // its prize waits
    Profile().CrateQuest.QuestNextIndex = 2;
    Pass(8 * 3600);
    CrateQuests::ValidateQuests(User());
    EXPECT_THAT(QuestIds(), ElementsAre(2, 3, 3));
    Profile().CrateQuest.Quests.resize(1);
    CrateQuests::ValidateQuests(User());
    EXPECT_THAT(QuestIds(), ElementsAre(2, 3, 4));
}

// Who has nothing left to upgrade had his list full of such quests one day, and no new ones came.
TEST_F(UserProfileTest, QuestsForUpgradesGoWhenNoCardCanRise) {
    auto& quests = GlobalData::Configurations->Quests;
    quests[0]->action = quests[1]->action = "upgrade";
    quests[0]->subject = "brand:Volt", quests[1]->subject = "ucard:common";
    quests[0]->counterMax = quests[1]->counterMax = 1;
    Profile().CarUpgradeCards = {New<CarCardData>(CarCardDataBase{.Id = "piston", .Level = 3}),
                                 New<CarCardData>(CarCardDataBase{.Id = "valve", .Level = 2})};
    CrateQuests::ValidateQuests(User());
    EXPECT_THAT(QuestIds(), ElementsAre(1, 3, 4));
    Profile().CarUpgradeCards[1]->Level = 3;
    Profile().CrateQuest.Quests[0]->Progress = 1;
    CrateQuests::ValidateQuests(User());
    EXPECT_THAT(QuestIds(), ElementsAre(1, 3, 4));  // done by the last upgrade: its prize waits
    Profile().CrateQuest.Quests[0]->Progress = 0;
    CrateQuests::ValidateQuests(User());
    EXPECT_THAT(QuestIds(), ElementsAre(3, 4, 5));
}

TEST_F(UserProfileTest, ARaceCountsForTheClassAndTheRarityOfItsCar) {
    AddQuests({3, 4, 99});  // 99: no longer in the game
    RaceBooking::UpdateRaceResultQuestsAndMissions(true, true, Own("fox"), RaceOrigin::Career, 120.5f, 0);
    EXPECT_THAT(QuestProgress(), ElementsAre(120.5f, 1, 0));
    RaceBooking::UpdateRaceResultQuestsAndMissions(false, false, Own("fox"), RaceOrigin::Career, 0, 0);
    std::map<std::string, float> counted;
    for (auto& item : Profile().Achievements) counted[item->Id] = item->Progress;
    EXPECT_EQ(counted, (std::map<std::string, float>{{"win_total", 1}, {"loose_total", 1}, {"total_races", 2}}));
}

TEST_F(UserProfileTest, AchievementsTellOnlyWhatIsNew) {
    UpdateAchievementsDeltaProgress(Profile(), "win_total", 0);
    UpdateAchievementsDeltaProgress(Profile(), "unknown", 1);
    EXPECT_TRUE(Heard().empty() && Profile().Achievements.empty());
    UpdateAchievementsFinalProgress(Profile(), "xp_level", 4);
    EXPECT_THAT(Heard(), ElementsAre("ACHIEVEMENT_UPDATED", "SAVE_GAME"));
    UpdateAchievementsFinalProgress(Profile(), "xp_level", 4);
    EXPECT_TRUE(Heard().empty());
}

TEST_F(UserProfileTest, ACodePaysOnceAndUntilItsDay) {
    EXPECT_FALSE(CheckCode(User(), "abc"));
    EXPECT_FALSE(CheckCode(User(), "77"));  // that day has begun
    EXPECT_TRUE(CheckCode(User(), " 78 "));
    EXPECT_FALSE(CheckCode(User(), "78"));
    EXPECT_EQ(Held("silver"), 5);
    EXPECT_GT(ParseCodeDate(""), DateTime(9000, 1, 1));
    EXPECT_THROW(ParseCodeDate("31.12.2019"), FormatError);
}

TEST_F(UserProfileTest, SponsorsCountTheirOwnAction) {
    struct {
        const char* action;
        bool won;
        float delta, before, after;
    } cases[] = {{"finish", false, 1, 2, 3},       {"drift", true, 40.5f, 2, 42.5f}, {"no_collision", true, 0.4f, 2, 3},
                 {"no_collision", true, 1, 2, 2},  {"win", false, 1, 2, 2},          {"win", true, 7, 2, 3},
                 {"win_in_a_row", false, 1, 2, 0}, {"win_in_a_row", true, 1, 2, 3},  {"win_in_a_row", false, 1, 5, 5}};
    for (auto& [action, won, delta, before, after] : cases) {
        Profile().MissionsSponsored = {New<MissionSponsoredData>(
            MissionSponsoredData{.raceType = "drag", .action = action, .progress = before, .maxProgress = 5})};
        UpdateMissionSponsoredDeltaProgress(Profile(), RaceOrigin::DragRacers, won, action, delta);
        UpdateMissionSponsoredDeltaProgress(Profile(), RaceOrigin::DragRacers, won, "other", delta);
        UpdateMissionSponsoredDeltaProgress(Profile(), RaceOrigin::Career, won, action, delta);
        EXPECT_EQ(Profile().MissionsSponsored[0]->progress, after) << action;
    }
}
