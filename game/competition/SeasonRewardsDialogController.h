#pragma once

#include "engine/scene/Context.h"
#include "game/data/ResourceItem.h"
#include "game/ui/DialogController.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

// A season or a championship is over: the player's place and its prizes.
struct SeasonCompleteDialogData {
    std::string title;  // empty: the result of a championship
    std::string subTitle;
    int place = 0;  // 0: none
    Ptr<Sprite> resultIcon;
    std::string resultValue;
    List<ResourceItem> prizes;
    std::function<void()> take;  // marks them as taken, in the step that grants them
};

class SeasonRewardsContext : public Context {
public:
    Property<std::string> Title, SubTitle, Place, Result;
    Property<Ptr<Sprite>> ResultImage;
    Property<bool> HasPrizes;
    Collection<ResourceContext> Prizes;
    TYPE_OF(SeasonRewardsContext, Context)
};

// Closed otherwise than by its button, the prize waits for the next time.
class SeasonRewardsDialogController : public DialogController {
public:
    void Initialize(const SeasonCompleteDialogData& data);
    void OnClickOk();
    TYPE_OF(SeasonRewardsDialogController, DialogController)

private:
    SeasonCompleteDialogData data;
};

}  // namespace Game
