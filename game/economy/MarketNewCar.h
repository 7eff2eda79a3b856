#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/data/ProfileEconomy.h"

namespace Game {

// The first blueprint of a car that the player doesn't own; another one each day.
class MarketNewCar : public Component {
public:
    Ref<Image> image, priceImage, carClass;
    Ref<Label> priceText, priceOldText, timerText, bodyText, rarityText;
    Ref<SceneObject> soldOut, buy, newMarker;

    Task<> OnBuyHandler();
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(MarketNewCar, Component)

private:
    void Show();
    void ShowSold();
    void UpdateTimer();
};

}  // namespace Game
