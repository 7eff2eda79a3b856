#include "game/data/ProfileEconomy.h"

#include "engine/core/Math.h"

namespace Game {

FIELDS(BankSpecialOfferData, ItemId, IsClaimed, IsExpirable, Expires, IsChecked)
FIELDS(BankData, SubscriptionActivated, SubscriptionClaimed, SpecialOffers)
FIELDS(BoosterData, Id, Started, LastUpdate, UsedInDay)
FIELDS(MarketData, UpdatedByUser, Updated, IsUpdatedChecked, NewCarBlueprintId, NewCarBlueprintSold, Items,
       ItemsGenerationIndex)
FIELDS(CrateCrownData, LastOpenTime, LeagueRatingPoints, IsConsumed)
FIELDS(CrateSlotData, Id, StartTime, IsProcess, (isOpen, Json("IsOpen")), slotIndex)
FIELDS(CrateStaticSlotData, crateType, cups, cupsToOpen, isDiscount, startDiscount)
FIELDS(DailyRewardData, ReceivedCount, ReceivedTime)

// The file also tells the final price; it is never read back.
const Record& MarketItem::StaticRecord() {
    using namespace Engine::Details;
    static constexpr Type finalPrice = {
        .kind = Kind::Value,
        .assign = [](void*, const void*) {},
        .toText = [](const void* item) { return std::to_string(static_cast<const MarketItem*>(item)->PriceFinal()); },
        .numeric = true,
        .name = "price"};
    static constexpr Field fields[] = {
        TYPE_EACH(TYPE_FIELD, MarketType, ResourceId, ResourceAmount, PriceId, PriceAmount, PriceDiscount, IsSold)
            Field{.name = "PriceFinal", .json = "PriceFinal", .offset = 0, .type = &finalPrice, .readOnly = true}};
    static_assert(ListsAllFields<MarketItem, std::size(fields) - 1>(), "a field isn't listed");
    static constexpr Record record = MakeRecord<MarketItem>(std::span(fields));
    return record;
}

int MarketItem::PriceFinal() const { return RoundToInt((1 - PriceDiscount) * static_cast<float>(PriceAmount)); }

void CrateSlotData::SetIsOpen(bool open) {
    isOpen = open;
    if (open) IsProcess = false;
}

}  // namespace Game
