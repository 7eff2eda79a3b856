#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/ScrollView.h"
#include "game/hub/LeagueInfoPanelController.h"
#include "game/ui/DialogController.h"
#include "game/ui/MilestoneContext.h"

namespace Game {

class LeaguesInfoDialogContext : public Context {
public:
    Property<bool> IsPath;  // which page is open
    Property<int> PathMarkerCount;
    Property<bool> IsPathMarker;
    Property<std::string> LeagueTitle, Rating;  // the player's, and his cups
    Property<std::string> PathHint;
    Property<bool> HasPrevious, HasNext;
    Collection<MilestoneContext> Path;
    TYPE_OF(LeaguesInfoDialogContext, Context)
};

// The ladder of the leagues, one at a time, and the path to glory with its prizes. It opens on the path when one waits.
class LeaguesInfoDialogController : public DialogController {
public:
    Ptr<Template> cardTemplate;
    Ref<SceneObject> cardParent;
    Ref<ScrollView> pathToGlory;

    void Initialize();  // at the player's league
    void OnClickPrevLegue() { Step(-1); }
    void OnClickNextLeague() { Step(1); }
    void ShowPath(bool isShown);

    void OnEnabled() override;
    TYPE_OF(LeaguesInfoDialogController, DialogController)

private:
    void Step(int by);
    void CreateCard(bool withAnimation, bool isNext);
    void FillPath();
    void Claim(int index);
    Task<> ScrollToNext();
    Ptr<LeaguesInfoDialogContext> context;
    Ref<LeagueInfoPanelController> card;
    int leagueN = 0;
};

}  // namespace Game
