#pragma once

#include "engine/scene/Context.h"
#include "engine/scene/Template.h"
#include "game/data/ResourceItem.h"
#include "game/ui/DialogController.h"

namespace Game {

class RewardsController;

class RewardsContext : public Context {
public:
    Ref<RewardsController> controller;
    Property<std::string> Reason;
    Property<bool> IsCareful;  // it comes unasked, under a finger that may be tapping on
    void Return();
    void Ok();
    TYPE_OF(RewardsContext, Context)
};

// Shows what the player was just given. When a blueprint among it completes a car, he can claim that next.
class RewardsController : public DialogController {
public:
    Ptr<Template> item;  // of a ResourceContainer
    Ref<SceneObject> itemParent;
    void Initialize(const List<ResourceItem>& prizes, const std::string& reason = "");
    void Close(bool result) override;
    TYPE_OF(RewardsController, DialogController)

private:
    List<std::string> prizesList;
};

}  // namespace Game
