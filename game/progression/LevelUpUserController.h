#pragma once

#include "engine/scene/Context.h"
#include "engine/scene/Template.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Sprite.h"
#include "game/data/ConfigCars.h"
#include "game/data/ResourceItem.h"
#include "game/ui/DialogController.h"

namespace Game {

class LevelUpUserContext : public Context {
public:
    Property<std::string> Name;
    Property<Ptr<Sprite>> Avatar;
    Property<int> LevelCurrent;
    Property<std::string> LevelNext;  // "MAX" when there is none
    Property<float> ExpProgress;
    Property<bool> IsShowPrize;  // what the next level will bring
    Property<bool> IsLast;       // of the levels that he gained, and its prizes are there
    TYPE_OF(LevelUpUserContext, Context)
};

// Celebrates the levels that the player gained: the bar fills once for each, and each one shows what it brought. All of
// it was granted before.
class LevelUpUserController : public DialogController {
public:
    float animationTime = 0.5f;  // of one filling, game seconds
    float panelTime = 0.3f;      // in which a panel comes or goes
    Ref<SceneObject> btnNext;
    Ref<CanvasGroup> prizeIn, prizeList2Parent;  // what a level brought; what the next one will
    Ptr<Template> prize, prizeAhead;             // of a ResourceContainer each: for what was won, and for a look ahead

    // Until closed.
    static Task<> Open(List<ResourceItem> prizes, int oldLevel, int newLevel, int oldXp);
    void Initialize(const List<ResourceItem>& prizes, int experienceBefore);  // the rewards of the highest level first
    void OnClickNext();  // to the end of this level, then on to the next one

    void OnDisabled() override;
    TYPE_OF(LevelUpUserController, DialogController)

private:
    Task<> StartAnimation();
    void UpdateLevel();
    void UpdateProgress();
    void ShowPrizes();
    void UpdateNextPrize();
    Task<> ShowPanel(Ref<CanvasGroup> panel);
    Task<> HidePanel(Ref<CanvasGroup> panel);
    static void ShowPanelImmediately(CanvasGroup& panel);
    int NextExp() const;

    Ptr<LevelUpUserContext> context;
    List<ResourceItem> prizes;
    Ptr<PlayerLevelConfig> config, configNext, configNextPlus;  // the last two: none at the end
    Started<> animation;
    Ref<AudioSource> counting;
    bool skip = false;
    int newPlayerXP = 0;
    float playerXP = 0;  // as shown
};

}  // namespace Game
