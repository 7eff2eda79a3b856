#pragma once

#include "game/ui/ResourceContainers.h"

// Tiles of the bank that need no store.
namespace Game {

// Gold for watching a video, a few times a day.
class AdsRewardBankItemController : public Component {
public:
    Ref<ResourceContainer> reward;
    void OnClick();
    void WatchAdsForReward();
    void CheckAvailability();
    void OnStart() override;
    TYPE_OF(AdsRewardBankItemController, Component)
};

// So much of one resource for so much of another.
class BankKeyForGoldController : public Component {
public:
    std::string idResource, idPrice = ResourceIdConstants::GOLD;
    int resAmount = 0, priceAmount = 0;
    Ref<ResourceContainer> mainItem;
    void OnClick();    // the price: buys at once
    void ShowOffer();  // the rest of the tile asks first
    void OnCreated() override;
    TYPE_OF(BankKeyForGoldController, Component)
};

}  // namespace Game
