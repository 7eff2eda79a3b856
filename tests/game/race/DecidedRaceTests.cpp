#include <gtest/gtest.h>

#include "engine/core/Task.h"
#include "engine/draw/Window.h"
#include "engine/scene/Loop.h"
#include "game/competition/Competition.h"
#include "game/data/ProfileFiles.h"
#include "game/minigames/BrakeRaceCarControl.h"
#include "game/minigames/BrakeRaceController.h"
#include "game/race/RaceController.h"
#include "game/race/RaceStarter.h"
#include "game/rules/Championships.h"
#include "game/rules/MinigameData.h"
#include "game/rules/PvpUtils.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/TestDrives.h"
#include "game/rules/Tournaments.h"
#include "tests/support/Career.h"
#include "tests/support/GameRun.h"
#include "tests/support/Player.h"

using namespace Engine;
using namespace Game;

namespace {

bool Enter(const Ptr<Competition>& competition) {
    List<Ptr<CarData>> cars = competition->Cars();
    return !cars.empty() && competition->Start(cars[0], List<std::string>(Entry::Slots));
}
void EnterTournament() {
    Tournaments::UpdateTournamentsData(Profile());
    for (auto& run : Profile().SeriesTournaments) {
        Profile().CurrentTournamentID = run->TournamentID;
        if (Tournaments::Start(*run) && Enter(Competition::Of(Tournaments::ConfigOf(run->TournamentID), run))) return;
    }
}
void EnterChampionship() {
    for (auto& championship : Championships::Today())
        if (Enter(Competition::Of(championship))) return;
}

struct Kind {
    std::string name;
    std::function<void()> start;  // in the hub
};
std::vector<Kind> Kinds() {
    auto series = [](RaceOrigin kind) { return [=] { RaceStarter::Start(kind, RaceStarter::Rivals::Kept); }; };
    std::vector<Kind> kinds{
        {"the first race",
         [=] {
             Profile().TutorialProgress = TutorialStage::FIRST_RACE;
             series(RaceOrigin::CrowdRaces)();
         }},
        {"brake race",
         [] {
             UiController::Instance()->ShowScreen(ScreenType::BrakeMinigame,
                                                  New<BrakeRacesData>(BrakeRacesData{.toWin = 5}));
         }},
        {"test drive",
         [] {
             Profile().Resources[TestDrives::GetPrice().Id] = 1;
             RaceStarter::Start(TestDrives::MakeRace, SplashScreenType::RACE, TestDrives::TakeTicket);
         }},
        {"duel",
         [] {
             PvpUtils::MakeOffer();
             Enter(Competition::Of(Profile().PvpSlots[0]));
         }},
        {"tournament", EnterTournament},
        {"championship", EnterChampionship},
    };
    for (RaceOrigin kind : RaceKinds::Where(&RaceKind::isInSelection))
        kinds.push_back({EnumToText(kind), series(kind)});
    return kinds;
}

class DecidedRace : public testing::TestWithParam<bool> {
protected:
    static bool IsOpen() {
        auto* race = RaceRun::Current();
        return (GameRun::IsOn(ScreenType::Race) || GameRun::IsOn(ScreenType::BrakeMinigame)) && race && race->Player();
    }
    // Soon after the green light.
    static void Finish(bool isWon) {
        RaceRun& race = *RaceRun::Current();
        race.SetPhase(RacePhase::Go);
        GameRun::Wait(0.5f);
        if (auto* brake = dynamic_cast<BrakeRaceController*>(&race))
            brake->PlayerControl()->isInFinishCollider = isWon;
        else
            RaceController::Instance()->RaceData()->Goal = {RaceGoalType::TimeLimit, {{0, isWon ? 1000 : -1}}};
        race.Finish(*race.Player());
    }
    static const char* ShownResult() {  // null: none
        for (const char* next : {"RaceWin/Next", "RaceLoose/Next", "ChampionshipResult/Next", "RaceRewardsLeague/Next",
                                 "RaceRewardsTournament/Next"})
            if (Player::Sees(next)) return next;
        return nullptr;
    }
    static bool LeadsToTheHub() {
        return GameRun::Until([] {
            if (const char* next = ShownResult()) {
                GameRun::Wait(1);
                Player::Press(next);
                GameRun::Wait(1);
            }
            return GameRun::IsOn(ScreenType::Map);
        });
    }
    static std::string Progress(UserData& user) {
        user.UserProfileData->Updated = {};
        std::erase_if(user.UserProfileData->Resources, [](auto& held) { return held.second == 0; });
        return ProfileFiles::ToText(user);
    }
    static std::string Saved() {
        Tasks::FinishThreads();
        std::string faults;
        return Progress(*ProfileFiles::Read(faults));
    }
    GameRun run;
};

// Whoever closes the game behind the line finds what he would have found.
TEST_P(DecidedRace, IsOnTheDiskBeforeItsResultIsShown) {
    Window::Resize(320, 180);
    ASSERT_TRUE(GameRun::ToHub());
    Profile().TutorialProgress = TutorialStage::COMPLETED;
    Career::Reach(GlobalData::Configurations->Levels.back()->index);  // no race is closed to him
    for (const Kind& kind : Kinds()) {
        SCOPED_TRACE(kind.name);
        kind.start();
        ASSERT_TRUE(GameRun::Until(IsOpen));
        std::string before = Progress(User());
        Finish(GetParam());
        Loop::Advance(0.02f);
        std::string saved = Saved();
        EXPECT_NE(saved, before);
        ASSERT_TRUE(GameRun::Until(ShownResult));
        EXPECT_EQ(saved, Progress(User()));
        ASSERT_TRUE(LeadsToTheHub());
    }
}
INSTANTIATE_TEST_SUITE_P(Race, DecidedRace, testing::Bool(),
                         [](auto& test) { return std::string(test.param ? "Won" : "Lost"); });

}  // namespace
