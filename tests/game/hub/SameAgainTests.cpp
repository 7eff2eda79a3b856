#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "engine/scene/Scene.h"
#include "engine/ui/Afterimage.h"
#include "engine/ui/Selectable.h"
#include "game/data/GlobalData.h"
#include "game/economy/MarketConfirmController.h"
#include "game/economy/NoFreeCrateSlotsAlertController.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/MarketOffers.h"
#include "game/rules/PathToGlory.h"
#include "game/rules/RankRules.h"
#include "game/rules/ReservedPrizes.h"
#include "game/rules/Seasons.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/SplashScreenController.h"
#include "tests/support/Career.h"
#include "tests/support/GameRun.h"
#include "tests/support/Player.h"

using namespace Game;

namespace {

using Presses = std::vector<const char*>;
constexpr const char* Close = nullptr;  // among them: all dialogs, and the prizes that may have come

// All that can be read, seen or pressed there; without what runs by itself: times, and what takes turns in the tabs.
using Seen = std::multiset<std::string>;
void ReadBelow(const SceneObject& object, const std::string& path, Seen& all) {
    for (const char* running : {"/Info", "/Timer", "/Left", "/Time", "/Day"})
        if (path.ends_with(running)) return;
    if (object.Find<Afterimage>()) return;
    std::string seen;
    if (auto* label = object.Find<Label>()) seen += " " + label->text;
    if (auto* image = object.Find<Image>(); image && image->sprite)
        seen += " " + image->sprite->name + " " + std::to_string(static_cast<int>(100 * image->fill));
    if (auto* button = object.Find<Selectable>()) seen += button->IsInteractable() ? " live" : " dead";
    if (!seen.empty()) all.insert(path + seen);
    for (SceneObject* child : object.Children())
        if (child->IsActive()) ReadBelow(*child, path + "/" + child->name, all);
}
Seen ReadScreen() {
    GameRun::Wait(2);  // amounts are counted to their new figure
    Seen all;
    ReadBelow(UiController::Instance()->GetCurrentScreen()->Object(), "", all);
    return all;
}

void CloseAllBut(size_t kept) {
    for (float calm = 0; calm < 1; calm += 0.5f) {
        std::vector<DialogController*> open = Scenes::FindAll<DialogController>();
        for (size_t i = kept; i < open.size(); ++i)
            if (open[i]->IsOpened()) open[i]->Close(false), calm = 0;
        GameRun::Wait(0.5f);
    }
}

void Go(const Presses& way) {
    for (const char* press : way) {
        if (press == Close) {
            CloseAllBut(0);
            continue;
        }
        EXPECT_TRUE(GameRun::Until([=] { return Player::Sees(press); }));
        GameRun::Wait(0.5f);
        Player::Press(press);
        GameRun::Wait(0.5f);
    }
}

// The hub is made anew, and he goes there once more.
Seen ReadAnew(const Presses& way) {
    UiController::Instance()->CloseAllScreens();
    UiController::Instance()->ShowScreen(ScreenType::Map);
    EXPECT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    CloseAllBut(0);
    Go(way);
    return ReadScreen();
}

void CheckAnew(const Presses& way) {
    const Seen stood = ReadScreen(), anew = ReadAnew(way);
    std::vector<std::string> wrong, missing;
    std::ranges::set_difference(stood, anew, std::back_inserter(wrong));
    std::ranges::set_difference(anew, stood, std::back_inserter(missing));
    EXPECT_EQ(wrong, missing);
}

void CheckAfterEach(const Presses& way, const std::vector<Presses>& deeds) {
    for (const Presses& deed : deeds) {
        SCOPED_TRACE(deed.front());
        Go(deed);
        EXPECT_TRUE(GameRun::Until([] { return !SplashScreenController::Instance()->IsActive(); }));
        CloseAllBut(0);
        CheckAnew(way);
    }
}

struct Veteran : GameRun {
    Veteran() {
        EXPECT_TRUE(ToHub());
        Career::Reach(40);
        for (auto& model : GlobalData::Configurations->Cars)  // or a crate may bring one, which leads away
            if (!UserProfileExtensions::GetCar(User(), model->id))
                User().Cars.push_back(CarBuilding::ToCarData(*model));
    }
    // Of milestones and ranks: they would lie out of sight.
    static void TakeEarlierPrizes() {
        for (int i = 0; i < PathToGlory::Next(LeagueUtils::Rating()) - 1; ++i)
            Profile().PathToGloryClaimed.push_back(i);
        Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
        auto ranks = First(Profile().SeriesCarRewards, [&](auto& record) { return record.CarModel == car->Model; });
        for (int i = 2; i < RankRules::Reached(car->FinishCount).index; ++i) ranks->ClaimedRewards.push_back(i);
    }
};

}  // namespace

// Two places may show the same thing, and only one of them hears that it has changed.
TEST(SameAgain, TheHubAfterWhateverWasDoneAboveIt) {
    Veteran run;
    Veteran::TakeEarlierPrizes();
    for (int i = 0; i < 4; ++i) ReservedPrizes::PlaceCrate("crate_silver_0");
    ReadAnew({});
    NoFreeCrateSlotsAlertController::Open("crate_gold_0");
    const std::vector<Presses> deeds = {
        {"NoFreeCrateSlotsAlert/Place0", "LeagueCrateInfo/Start"},
        {"Statics/Silver/Filling", "LeagueCrateStaticInfo/OpenNow"},
        {"Map/AllCards", "CardInfo/Upgrade"},
        {"ProfileAndLeaguePanel/League", "Milestone/Claim"},
        {"Sponsors/Open", "SponsoredReward/Take"},
        {"HubEvents/Chips", "ChipTile/Closed"},
        {"CrateSlots/Crown", "Present0/Now"},
        {"NavigationPanel/Profile", "Page/Flag", "Grid/Flag"},
        {"NavigationPanel/Missions", "TaskRow/Choose", "CarChoice", "CarPicker/Start"},
        {"CurrencyPanel/Silver", "Exchange/First", "MarketConfirmation/Buy"},
        {"CompeteButton/Open", "Compete/Duels", "PvPrivals/Refresh"},
        {"Rating/Upgrade", "Slots/Engine", "RaiseAndInstall", Close, "CarUpgradeCards/Home"},
        {"Map/Garage", "Arrows/NextCar", "Ways/Select"},
        {"Rating/Blueprints/Press", "CarStarsUpgradeInfoDialog/Upgrade"},
    };
    CheckAfterEach({}, deeds);
    MarketConfirmController::Open(MarketOffers::OfferBooster(*GlobalData::Configurations->Boosters[1]));
    CheckAfterEach({}, {{"MarketConfirmation/Buy"}});
}

TEST(SameAgain, TheGarageAfterWhateverWasDoneAboveIt) {
    Veteran run;
    Veteran::TakeEarlierPrizes();
    const std::vector<Presses> deeds = {
        {"GarageWithCarlist/Rank", "Ladder/Claim"},
        {"TopPanel/Tickets", "AutopilotTicketAlert/Pack"},
        {"TopPanel/Silver", "Exchange/First", "MarketConfirmation/Buy"},
        {"Own/Stars", "CarStarsUpgradeInfoDialog/Upgrade", "CarLevelUp/On/Return"},
    };
    ReadAnew({"Map/Garage"});
    CheckAfterEach({"Map/Garage"}, deeds);
}

TEST(SameAgain, ADialogAfterWhateverWasDoneAboveIt) {
    Veteran run;
    Veteran::TakeEarlierPrizes();
    const struct {
        Presses way, deed;
    } visits[] = {
        {{"NavigationPanel/Missions"}, {"QuestMissions/ToQuests", "Present0/Now"}},
        {{"NavigationPanel/Missions"}, {"QuestMissions/ToAchievements", "Achievements/Claim"}},
        {{"Map/Choose"}, {"SelectRace/Leagues", "Milestone/Claim"}},
        {{"Map/Choose"}, {"SelectRace/Tournaments", "TournamentCard", "Tournament/Start"}},
        {{"Rating/Upgrade"}, {"CarUpgradeCards/AllCards", "CardInfo/Upgrade"}},
    };
    for (auto& [way, deed] : visits) {
        SCOPED_TRACE(std::string(way.front()) + " > " + deed.front());
        ReadAnew(way);
        const size_t open = Scenes::FindAll<DialogController>().size();
        Go(deed);
        CloseAllBut(open);
        CheckAnew(way);
    }
}

TEST(SameAgain, WhatIsOpenWhileASeasonEnds) {
    Veteran run;
    const Presses ways[] = {{"Map/Choose"},
                            {"Start/Kind"},
                            {"ProfileAndLeaguePanel/League"},
                            {"Statics/Magic/Filling"},
                            {"CrateSlots/Crown"},
                            {"HubEvents/Wins"},
                            {"ChallengesButton/Open"},
                            {"NavigationPanel/Cars"},
                            {"NavigationPanel/Market"},
                            {"NavigationPanel/Missions"},
                            {"CompeteButton/Open"}};
    for (const Presses& way : ways) {
        SCOPED_TRACE(way.front());
        UserProfileExtensions::SetResource(Profile(), "league_rating_points", 4000);
        ReadAnew(way);
        GameDateTime::Initialize(Seasons::GetSeasonEndTime() + TimeSpan{2 * TimeSpan::PerSecond});
        EXPECT_TRUE(GameRun::Until([] { return Profile().GetResource("league_rating_points") < 4000; }));
        CheckAnew(way);
    }
}

// They add to prizes that a dialog may be telling.
TEST(SameAgain, WhatIsOpenWhileTheVipStatusAndBoostersEnd) {
    Veteran run;
    const Presses ways[] = {{"CompeteButton/Open", "Compete/Tournaments"},
                            {"CompeteButton/Open", "Compete/Tournaments", "TournamentCard"},
                            {"ProfileAndLeaguePanel/League", "Pages/ToLeagues"},
                            {"Map/Garage", "GarageWithCarlist/Rank"}};
    for (const Presses& way : ways) {
        SCOPED_TRACE(way.back());
        const DateTime now = GameDateTime::UtcNow();
        Profile().Bank.SubscriptionActivated = now;
        for (auto& booster : GlobalData::Configurations->Boosters)
            Profile().Boosters.push_back(
                New<BoosterData>(BoosterData{.Id = booster->id, .Started = now, .LastUpdate = now}));
        const Seen before = ReadAnew(way);
        Profile().Bank.SubscriptionActivated = {};
        Profile().Boosters.clear();
        EXPECT_NE(ReadScreen(), before);
        CheckAnew(way);
    }
}
