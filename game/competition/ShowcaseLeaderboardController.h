#pragma once

#include "engine/scene/Context.h"
#include "game/competition/CompetitionCarPrepareController.h"
#include "game/competition/LeaderboardDialogController.h"
#include "game/ui/ScreenController.h"

namespace Game {

// What the screen is opened with.
struct ShowcaseLeaderboardData {
    Ref<LeaderboardDialogController> dialog;  // stays open on the hub, and tells about its entries
    std::string board;
    int curIndex = 0;
    bool showsCards = true;
    bool isTime = false;  // what the board counts
    Ptr<SeasonDefaultTopHeavyData> visualInfo;
};

class ShowcaseLeaderboardContext : public Context {
public:
    Property<std::string> CarName, DebugInfo;
    Collection<CompetitionCardSlot> Cards;  // in the car
    TYPE_OF(ShowcaseLeaderboardContext, Context)
};

// Another player's car, from a leaderboard. The next and the previous entry can be looked at from here.
class ShowcaseLeaderboardController : public ScreenController {
public:
    Ref<SceneObject> player;  // his row of the board
    void Initialize(const ScreenData& data) override;
    void OnClickPrevCar() { Step(-1); }
    void OnClickNextCar() { Step(1); }
    Task<> OnClickClose();
    TYPE_OF(ShowcaseLeaderboardController, ScreenController)

private:
    void Step(int by);
    Task<> Read(int entry);  // its car, then shows it
    Task<> Show();
    void ApplyPlayerInfo();
    void ApplyCarInfo(const CarData& car);

    Ptr<ShowcaseLeaderboardContext> context;
    Ptr<ShowcaseLeaderboardData> data;
    Started<> reading;
    bool isFirst = true;  // of the cars shown: then the player turns the camera
};

}  // namespace Game
