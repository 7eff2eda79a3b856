#pragma once

#include "engine/scene/Context.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/rules/SponsoredReward.h"
#include "game/ui/DialogController.h"

namespace Game {

// One car and its share.
class SponsoredRewardDialogItem : public Component {
public:
    Ref<RawImage> image;
    Ref<Label> rankText, rewardText;
    void Show(const SponsoredReward::Share& share);
    TYPE_OF(SponsoredRewardDialogItem, Component)
};

// Pays when it opens, then tells what for.
class SponsoredRewardDialog : public DialogController {
public:
    Ref<Label> tmpTimeText, prizeText;
    Ptr<Template> row;  // of SponsoredRewardDialogItem
    Ref<SceneObject> itemsParent;
    void ReceivePrize() { Close(true); }
    void OnCreated() override;
    TYPE_OF(SponsoredRewardDialog, DialogController)

private:
    void UpdateTimer();
};

class SponsoredRewardPanelContext : public Context {
public:
    Property<bool> IsWaiting;
    TYPE_OF(SponsoredRewardPanelContext, Context)
};

// The hub's way to it.
class SponsoredRewardPanel : public Component {
public:
    void OnClick();
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(SponsoredRewardPanel, Component)

private:
    void Refresh();
};

}  // namespace Game
