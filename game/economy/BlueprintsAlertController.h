#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/data/ResourceItem.h"
#include "game/economy/CardContainers.h"
#include "game/ui/DialogController.h"
#include "game/ui/PricedButton.h"

namespace Game {

// Sells the blueprints that are missing.
class BlueprintsAlertController : public DialogController {
public:
    Ref<CardBlueprintContainer> blueprintObject;
    Ref<Label> needCountText, priceAmount;
    Ref<Image> priceImage;
    Ref<PricedButton> buy;
    void Initialize(const std::string& resID, int need);
    void OnClickBuy();
    void OnEnabled() override;
    TYPE_OF(BlueprintsAlertController, DialogController)

private:
    void ShowButton();
    ResourceItem blueprint, price;
};

}  // namespace Game
