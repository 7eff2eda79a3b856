#pragma once

#include <string>

#include "engine/core/DateTime.h"
#include "engine/core/Type.h"

// What the profile keeps about the bank, the market, crates and boosters. Dates are UTC; the zero date is "never".
namespace Game {

using namespace Engine;

struct BankSpecialOfferData {
    std::string ItemId;  // such as "bankitem_pack_3"
    bool IsClaimed = false;
    bool IsExpirable = false;
    DateTime Expires;
    bool IsChecked = false;  // seen by the player
    TYPE(BankSpecialOfferData)
};

struct BankData {
    DateTime SubscriptionActivated;  // start of the VIP status
    DateTime SubscriptionClaimed;    // last daily reward of the VIP status
    List<Ptr<BankSpecialOfferData>> SpecialOffers;
    List<std::string> Delivered;  // the store's ids of the last purchases: it may tell one again
    TYPE(BankData)
};

struct BoosterData {
    std::string Id;
    DateTime Started;
    DateTime LastUpdate;
    float UsedInDay = 0;  // on the day of LastUpdate
    TYPE(BoosterData)
};

struct MarketItem {
    std::string MarketType;
    std::string ResourceId;
    int ResourceAmount = 0;
    std::string PriceId;  // currency
    int PriceAmount = 0;
    float PriceDiscount = 0;  // fraction off, 0..1
    bool IsSold = false;
    int PriceFinal() const;  // halves round to the even number
    TYPE(MarketItem)
};

struct MarketData {
    int UpdatedByUser = 0;
    DateTime Updated;
    bool IsUpdatedChecked = false;  // the player has seen the new offer
    std::string NewCarBlueprintId;
    bool NewCarBlueprintSold = false;
    List<Ptr<MarketItem>> Items;
    int ItemsGenerationIndex = 0;
    TYPE(MarketData)
};

struct CrateCrownData {
    DateTime LastOpenTime;
    int LeagueRatingPoints = 0;
    bool IsConsumed = false;
    TYPE(CrateCrownData)
};

struct CrateSlotData {
    std::string Id;
    DateTime StartTime;
    bool IsProcess = false;  // being opened
    int slotIndex = 0;
    bool IsOpen() const { return isOpen; }
    void SetIsOpen(bool open);  // an open crate is no longer being opened
    TYPE(CrateSlotData)

private:
    bool isOpen = false;
};

struct CrateStaticSlotData {
    std::string crateType;
    int cups = 0;
    int cupsToOpen = 0;
    bool isDiscount = false;
    DateTime startDiscount;
    TYPE(CrateStaticSlotData)
};

struct DailyRewardData {
    int ReceivedCount = 0;
    DateTime ReceivedTime;
    TYPE(DailyRewardData)
};

// Told to the analytics with every change of a resource; not saved.
struct ResourceTelemetryData {
    std::string ResourceId;
    int Amount = 0;
    std::string Origin;
    Engine::DateTime DateTime;
    ResourceTelemetryData(std::string id, int amount, std::string origin, Engine::DateTime date)
        : ResourceId(std::move(id)), Amount(amount), Origin(std::move(origin)), DateTime(date) {}
};

}  // namespace Game
