#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/data/CarData.h"
#include "game/data/ResourceItem.h"
#include "game/economy/CardContainers.h"
#include "game/ui/DialogController.h"

namespace Game {

class CarStarsUpgradeInfoDialogContext : public Context {
public:
    Property<bool> CanUpgrade, IsNotMaxStars;
    Property<std::string> Description;  // what the next star brings
    Property<std::string> CarName;
    TYPE_OF(CarStarsUpgradeInfoDialogContext, Context)
};

// Sells the next star of a car for its blueprints and a price.
class CarStarsUpgradeInfoDialogController : public DialogController {
public:
    Ref<CardBlueprintContainer> blueprintObject;
    bool isCelebrated = false;                          // the new star, on a screen of its own
    void Initialize(const std::string& carModel = "");  // none: the active car
    void OnClickUpgrade();
    void OnEnabled() override;
    TYPE_OF(CarStarsUpgradeInfoDialogController, DialogController)

private:
    void Refresh();
    Ptr<CarStarsUpgradeInfoDialogContext> context;
    Ptr<CarData> data;
};

}  // namespace Game
