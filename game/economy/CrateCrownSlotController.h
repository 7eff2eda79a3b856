#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/Image.h"
#include "game/Game.h"

namespace Game {

class CrateCrownSlotContext : public Context {
public:
    CrateCrownSlotContext();
    Property<bool> IsDisable, IsActive, IsOpen;  // one at a time
    Property<int> LeagueRatingPoints;            // that the animation has come to
    Property<std::string> Timer;
    Property<Ptr<Sprite>> CrateImage;
    Property<float> Progress;  // of the quests
    Property<std::string> ProgressTitle;
    Property<int> MarkerNumber;  // quests on offer
    Property<bool> ShowMarker;
    TYPE_OF(CrateCrownSlotContext, Context)
};

// The fifth place of the hub: the crate that the quests of the day lead to.
class CrateCrownSlotController : public Component {
public:
    float animationTime = 1;         // game seconds
    Color commonColor, markerColor;  // the latter while a prize waits
    Ref<Image> progressImage;
    Ref<SceneObject> orangeBg;  // around it, then

    void UpdateContext();
    Task<> CrownCrateAnimation(int start, int end);  // counts league points; the crate becomes that of each league
    void OnClickIsActive();
    void OnClickDisabled() { OnClickIsActive(); }
    void OnClickIsOpen() { OnClickIsActive(); }
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(CrateCrownSlotController, Component)

private:
    void ShowProgress();
    Ptr<CrateCrownSlotContext> context;
};

}  // namespace Game
